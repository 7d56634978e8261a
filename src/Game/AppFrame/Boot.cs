using System.Collections;
using System.Numerics;

namespace Gridwise.AppFrame;

/// <summary>The splash, which says what the start-up is doing.</summary>
public sealed class Boot : Component
{
    /// <summary>Leaves at full speed, and slows down where nobody sees it: so the page is there at once.</summary>
    private static readonly Curve Off = new(new(0, 0), new(1, 1, 2, 2));

    // Set by the scene.
    public Text Words { get; set; } = null!;
    public Text usingRemoteConfigMessage { get; set; } = null!;
    public Tween Leaving { get; set; } = null!;
    public CanvasGroup Head { get; set; } = null!;

    private float risen, room;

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

    /// <summary>Slides the splash away to the left, all of it, and ends its scene. What lies below can be pressed from now on.</summary>
    public void Remove()
    {
        Get<CanvasGroup>()!.BlocksHits = false;
        Sfx.Play("SelectPuzzle");
        Run(Leave());
    }

    /// <summary>A popup of the start stands in the middle: the sign and the name rise above it, or give way to a high one.</summary>
    protected override void OnFrame()
    {
        const float air = 60, smallest = 0.6f;
        if (Leaving.IsPlaying) return;
        var popups = PopupController.Instance2;
        var (risenBefore, roomBefore) = (risen, room);
        if (popups?.GetActive() is { } panel)
            room = (World.Height + (WideSheet.IsShown ? 0 : Theme.HeaderHeight) + World.Longer - panel.Rect.Height * WideSheet.Scale) / 2;
        risen = popups?.Backdrop.Node is { Active: true } backdrop ? backdrop.Get<CanvasGroup>()!.Alpha : 0;
        if (risen == risenBefore && room == roomBefore) return;
        var size = Math.Min(1, (room - 2 * air) / TitleScene.HeadHeight);
        Head.Alpha = size < smallest ? 1 - risen : 1;
        size = float.Lerp(1, Math.Max(size, smallest), risen);
        var top = float.Lerp(TitleScene.HeadTop, (room - TitleScene.HeadHeight * size - World.Longer) / 2, risen);
        Lay.Scaled(Head.Rect, World.Width * (1 - size) / 2, top, World.Width, TitleScene.HeadHeight, size);
    }

    private IEnumerator Leave()
    {
        Leaving.ClosedPosition = new Vector2(-World.View.Width, 0);
        Leaving.Curve = Off;
        Leaving.Close();
        yield return Wait.While(() => Leaving.IsPlaying);
        Node.Destroy();
    }
}
