using System.Collections;
using System.Numerics;

namespace Gridwise.AppFrame;

/// <summary>The splash screen, which shows the progress of the start.</summary>
public sealed class Boot : Component
{
    /// <summary>Starts at full speed and slows down when the splash is out of sight, so that the page appears at once.</summary>
    private static readonly Curve Off = new(new(0, 0), new(1, 1, 2, 2));

    public required Text Words { get; init; }
    public required Text usingRemoteConfigMessage { get; init; }
    public required Tween Leaving { get; init; }
    public required CanvasGroup Head { get; init; }

    private float risen;
    private float room;

    public void Say(string text) => Words.Value = text;

    /// <summary>Shows that a tester's switches are in use, with the name of the test.</summary>
    public void ShowUsingRemoteConfig(string message) => usingRemoteConfigMessage.Value = $"{StringTable.Get("boot_remote")}\n{Text.Escape(message)}".TrimEnd();

    /// <summary>Covers everything that is loaded from now on, except for popups.</summary>
    public void StandBelow(Node? popups)
    {
        if (popups?.Parent is not { } parent)
            return;
        Node.SetParent(parent);
        Node.Rect.Fill();
        Node.Index = popups.Index;
    }

    /// <summary>Slides the splash off to the left and removes its scene. The screen below can be clicked from now on.</summary>
    public void Remove()
    {
        Get<CanvasGroup>()!.BlocksHits = false;
        Sfx.Play("SelectPuzzle");
        Run(Leave());
    }

    /// <summary>If a popup is shown during the start, the logo and the name move up to make room for it, or disappear if it is too high.</summary>
    protected override void OnFrame()
    {
        const float air = 60;
        const float smallest = 0.6f;
        if (Leaving.IsPlaying)
            return;
        var popups = PopupController.Instance2;
        var (risenBefore, roomBefore) = (risen, room);
        if (popups?.GetActive() is { } panel)
            room = (World.Height + (WideSheet.IsShown ? 0 : Theme.HeaderHeight) + World.Longer - panel.Rect.Height * WideSheet.Scale) / 2;
        risen = popups?.Backdrop.Node is { Active: true } backdrop ? backdrop.Get<CanvasGroup>()!.Alpha : 0;
        if (risen == risenBefore && room == roomBefore)
            return;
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
