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
        Measure(message, error.GetType().Name, $"{place?.DeclaringType?.Name}.{place?.Name}", Known.Value);
    }

    /// <summary>If the run before died without a word, tells where the player was then. The log knows it.</summary>
    public static void LookBack()
    {
        var world = World.Current;
        Task.Run(() =>
        {
            var known = new Dictionary<string, string>();
            foreach (var line in world.Log.ReadEarlier())
            {
                if (line.EndsWith(Log.Closed, StringComparison.Ordinal)) known.Clear();
                foreach (var key in Places)
                    if (line.IndexOf($" {key}: ", StringComparison.Ordinal) is > 0 and var at) known[key] = line[(at + key.Length + 3)..];
            }
            if (known.Count == 0) return;
            world.Log.Warn($"The game wasn't closed last time: it died, or its computer went off. {string.Join(", ", known.Select(static place => $"{place.Key}: {place.Value}"))}");
            world.Post(() => Measure("DIED", "Died", "", known));
        });
    }

    private static void Measure(string message, string type, string place, Dictionary<string, string> known) =>
        Analytics.Log("app_exception", [("LOG_CAUGHT_EXCEPTION", message), ("type", type), ("place", place), .. Places.Where(known.ContainsKey).Select(key => (key, (object)known[key]))]);
}
