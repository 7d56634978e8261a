using System.Diagnostics;

namespace Gridwise.PlayerServices;

/// <summary>Notes for whoever looks into a failure. Where the player is stands in the game's own log; what went wrong is measured too.</summary>
public static class Firebase_Crashlytics
{
    public static void SetCustomKey(string key, string value) => World.Current.Log.Info($"{key}: {value}");

    /// <summary>Tells what failed and where in the game. The error's own words stay here: they may name the player's folders.</summary>
    public static void LogCaughtException(string message, Exception error)
    {
        var place = new StackTrace(error).GetFrame(0)?.GetMethod();
        Analytics.Log("app_exception", ("LOG_CAUGHT_EXCEPTION", message), ("type", error.GetType().Name), ("place", $"{place?.DeclaringType?.Name}.{place?.Name}"));
    }
}
