namespace Gridwise.Engagement;

/// <summary>The badge that counts unread notices; hidden while there is no notice centre.</summary>
public sealed class NewNoticeIcon : Component
{
    public void Initialize() => Node.Active = false;
}
