namespace Gridwise.PlayerServices;

/// <summary>Other games by the same house. There are none to show.</summary>
public static class MoreGamesAssistant
{
    public static bool InstanceExists => false;

    public static bool NotificationAvailable => false;

    public static bool isLoaded => false;

    public static void Show() { }
}
