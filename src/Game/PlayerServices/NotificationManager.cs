namespace Gridwise.PlayerServices;

/// <summary>Reminders outside the game. A desktop game gives none.</summary>
public static class NotificationManager
{
    public static void Initialize() { }

    public static bool AskUserToAllowNotifications(bool force) => false;
}
