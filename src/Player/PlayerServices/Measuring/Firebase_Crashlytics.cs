using System.Diagnostics;

namespace Gridwise.Player.PlayerServices;

/// <summary>Records what helps to investigate a crash or an error: what failed, and where in the game the player was.</summary>
public static class Firebase_Crashlytics
{
    /// <summary>The keys that say where in the game the player is, including surveys (TR) and offers (TJ). None of them identifies the player.</summary>
    private static readonly string[] Places = ["SCREEN", "LAST_POPUP", "BUILDING_PAGE", "LAST_PUZZLE", "LAST_BOOTLOG", "TR", "TJ"];

    private static readonly WorldLocal<Dictionary<string, string>> Known = new(static () => []);

    public static void SetCustomKey(string key, string value)
    {
        Known.Value[key] = value;
        World.Current.Log.Info($"{key}: {value}");
    }

    /// <summary>Reports an error with its type and place. The error's message stays on this computer,
    /// as it may contain the names of the player's folders.</summary>
    public static void LogCaughtException(string message, Exception error)
    {
        var place = new StackTrace(error).GetFrame(0)?.GetMethod();
        Measure(message, error.GetType().Name, $"{place?.DeclaringType?.Name}.{place?.Name}", Known.Value);
    }

    /// <summary>If the last run crashed without reporting it, reports where the player was then, according to the log.</summary>
    public static void ReportLastCrash()
    {
        var world = World.Current;
        Task.Run(() =>
        {
            const string exception = $" error {Log.Died}: ";
            var (known, type) = (new Dictionary<string, string>(), "Died");
            foreach (var line in world.Log.ReadEarlier())
            {
                // Only the last run counts. The report about an earlier death names places, too, but as a warning.
                if (line.EndsWith(Log.Closed, StringComparison.Ordinal) || line.EndsWith("LAST_BOOTLOG: STATE is Booting", StringComparison.Ordinal))
                    (known, type) = ([], "Died");
                // Leave out the exception's message, which may contain the names of the player's folders.
                if (line.IndexOf(exception, StringComparison.Ordinal) is > 0 and var found)
                    type = line[(found + exception.Length)..].Split(':')[0].Split('.')[^1];
                foreach (var key in Places)
                    if (line.IndexOf($" info  {key}: ", StringComparison.Ordinal) is > 0 and var at)
                        known[key] = line[(at + key.Length + 9)..];
            }
            if (known.Count == 0)
                return;
            var places = string.Join(", ", known.Select(static place => $"{place.Key}: {place.Value}"));
            world.Log.Warn($"The game wasn't closed last time: it died, or its computer went off. {places}");
            world.Post(() => Measure("DIED", type, "", known));
        });
    }

    private static void Measure(string message, string type, string place, Dictionary<string, string> known) =>
        Analytics.Log(
            "app_exception",
            [("LOG_CAUGHT_EXCEPTION", message), ("type", type), ("place", place), .. Places.Where(known.ContainsKey).Select(key => (key, (object)known[key]))]
        );
}
