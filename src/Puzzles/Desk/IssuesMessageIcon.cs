namespace Gridwise.Puzzles.Desk;

/// <summary>A badge on the page's home button that shows that there is a new special issue. It pulses from time to time.</summary>
public sealed class IssuesMessageIcon : Component
{
    private const float scrollOffset = 8;
    private const float FirstPulse = 10;
    private const float NextPulse = 7.5f;
    private const float PulseTime = 0.5f;

    public required Icon Icon { get; init; }

    public required Panel MessageAlert { get; init; }

    public void ShowMessageAlert()
    {
        if (MessageAlert.Node.Active)
            return;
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
        // Don't pulse while another screen is in front.
        if (MessageAlert.Running)
            MessageAlert.Run(Animations.PulseObject(MessageAlert.Node, 0, PulseTime));
    }
}
