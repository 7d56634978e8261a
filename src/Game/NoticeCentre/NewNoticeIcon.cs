using System.Globalization;

namespace Gridwise.NoticeCentre;

/// <summary>The badge with the number of unread notices.</summary>
public sealed class NewNoticeIcon : Component
{
    public required Text discText { get; init; }
    public required Node Disc { get; init; }

    public void ShowNoticeCount(int notices)
    {
        Disc.Active = notices > 0;
        discText.Value = notices.ToString(CultureInfo.InvariantCulture);
    }

    protected override void OnStarted()
    {
        Disc.Active = false;
        ScreenTransitions.instance?.notices?.AddNoticeCount(this);
    }
}
