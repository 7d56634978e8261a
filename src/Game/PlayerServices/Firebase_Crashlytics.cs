namespace Gridwise.PlayerServices;

/// <summary>Notes where the player is, for whoever looks into a failure. They stand in the game's own log.</summary>
public static class Firebase_Crashlytics
{
    public static void SetCustomKey(string key, string value) => World.Current.Log.Info($"{key}: {value}");
}
