namespace Gridwise.Puzzles.Desk;

/// <summary>Marks the page's way home while a special issue is new there. The mark stirs now and then.</summary>
public sealed class IssuesMessageIcon : Component
{
    private const float scrollOffset = 8, FirstPulse = 10, NextPulse = 7.5f, PulseTime = 0.5f;

    public required Icon Icon { get; init; }

    public required Panel MessageAlert { get; init; }

    public void ShowMessageAlert()
    {
        if (MessageAlert.Node.Active) return;
        MessageAlert.Node.Active = true;
        Icon.Rect.Shift = new(0, scrollOffset);
        StartTimer(pulseIcon, FirstPulse, NextPulse);
    }

    public void HideMessageAlert()
    {
        StopTimer(pulseIcon);
        MessageAlert.Node.Active = false;
        Icon.Rect.Shift = default;
    }

    private void pulseIcon()
    {
        // It rests while another screen is in front.
        if (MessageAlert.Running) MessageAlert.Run(Animations.PulseObject(MessageAlert.Node, 0, PulseTime));
    }
}
