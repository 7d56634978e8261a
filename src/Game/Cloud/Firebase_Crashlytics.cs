namespace Gridwise.Cloud;

/// <summary>Notes for whoever looks into a failure. They go to the game's own log.</summary>
public static class Firebase_Crashlytics
{
    private static readonly WorldLocal<Dictionary<string, string>> Keys = new(() => []);

    /// <summary>What was last noted under each key.</summary>
    public static IReadOnlyDictionary<string, string> CustomKeys => Keys.Value;

    public static void SetCustomKey(string key, string value) => Keys.Value[key] = value;

    public static void WriteCustomLog(string text) => World.Current.Log.Info(text.TrimEnd('\n'));

    public static void LogCaughtException(string message, Exception error)
    {
        SetCustomKey("LOG_CAUGHT_EXCEPTION", message);
        World.Current.Log.Error(message, error);
    }
}
