using System.Diagnostics;

namespace Gridwise.Player.PlayerServices;

/// <summary>Notes for whoever looks into a failure. What went wrong is measured, and where the player was.</summary>
public static class Firebase_Crashlytics
{
    /// <summary>Where the player is; nothing here tells who he is.</summary>
    private static readonly string[] Places = ["SCREEN", "LAST_POPUP", "BUILDING_PAGE", "LAST_PUZZLE", "LAST_BOOTLOG"];

    private static readonly WorldLocal<Dictionary<string, string>> Known = new(static () => []);

    public static void SetCustomKey(string key, string value)
    {
        Known.Value[key] = value;
        World.Current.Log.Info($"{key}: {value}");
    }

    /// <summary>Tells what failed and where in the game. The error's own words stay here: they may name the player's folders.</summary>
    public static void LogCaughtException(string message, Exception error)
    {
        var place = new StackTrace(error).GetFrame(0)?.GetMethod();
        Analytics.Log("app_exception", [("LOG_CAUGHT_EXCEPTION", message), ("type", error.GetType().Name), ("place", $"{place?.DeclaringType?.Name}.{place?.Name}"),
            .. Places.Where(Known.Value.ContainsKey).Select(static key => (key, (object)Known.Value[key]))]);
    }
}
