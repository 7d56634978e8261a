namespace Gridwise.PlayerServices;

/// <summary>Notes that a support desk would ask for; they stand in the game's log.</summary>
public static class HSX
{
    public static void LogEvent(string key, string info, int maxNumEvents) => World.Current.Log.Info($"{key}: {info}");
}
