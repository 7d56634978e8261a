using System.Collections;

namespace Gridwise.AppFrame;

/// <summary>The splash, which says what the start-up is doing.</summary>
public sealed class Boot : Component
{
    // Set by the scene.
    public Text Words { get; set; } = null!;
    public Text usingRemoteConfigMessage { get; set; } = null!;
    public Tween Leaving { get; set; } = null!;
    public CanvasGroup Sign { get; set; } = null!;

    public void Say(string text) => Words.Value = text;

    /// <summary>Says that some switches are a tester's, and what he calls them.</summary>
    public void ShowUsingRemoteConfig(string message) => usingRemoteConfigMessage.Value = $"{StringTable.Get("boot_remote")}\n{Text.Escape(message)}".TrimEnd();

    /// <summary>Covers all that is loaded from now on, save the popups of the start.</summary>
    public void StandBelow(Node? popups)
    {
        if (popups?.Parent is not { } parent) return;
        Node.SetParent(parent);
        Node.Rect.Fill();
        Node.Index = popups.Index;
    }

    /// <summary>Slides the splash away and ends its scene. What lies below can be pressed from now on.</summary>
    public void Remove()
    {
        Get<CanvasGroup>()!.BlocksHits = false;
        Sfx.Play("SelectPuzzle");
        Run(Leave());
    }

    /// <summary>On the wide sheet a popup of the start would cut the sign in half, so that gives way.</summary>
    protected override void OnFrame() =>
        Sign.Alpha = WideSheet.IsShown && PopupController.Instance2?.Backdrop.Node is { Active: true } backdrop ? 1 - backdrop.Get<CanvasGroup>()!.Alpha : 1;

    private IEnumerator Leave()
    {
        Leaving.Close();
        yield return Wait.While(() => Leaving.IsPlaying);
        Node.Destroy();
    }
}
