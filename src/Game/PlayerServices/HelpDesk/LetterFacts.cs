using System.Globalization;

namespace Gridwise.PlayerServices;

/// <summary>Collects the data that is sent along with a letter. It is about the game and not about the player, who can see all of it.</summary>
public static class LetterFacts
{
    private const long Megabyte = 1 << 20;

    public static List<(string Name, string Value)> Gather((PuzzleType Type, int SubType, int ID) puzzle)
    {
        var stats = GameSaveManager.Stats;
        var history = AppHistory.InstanceExists ? AppHistory.Instance : null;
        List<(string, string)> facts = [("AppVersion", App.version), ("Language", World.Current.Localisation.Language)];
        if (puzzle is { Type: not PuzzleType.Undefined, ID: not 0 })
        {
            facts.Add(("Puzzle Type", PuzzleDataManager.GetPuzzleName(puzzle.Type, puzzle.SubType)));
            facts.Add(("Puzzle ID", Text(puzzle.ID)));
        }
        facts.AddRange([("Coins", Text(GameSaveManager.Coins)), ("Tokens", Text(GameSaveManager.Tokens)), ("Puzzles Completed", Text(stats.PuzzlesCompleted))]);
        if (history is not null)
            facts.AddRange([
                ("Day count", Text(history.GetDay())),
                ("First launch", history.GetFirstLaunch().ToString("dd/MM/yyyy", CultureInfo.InvariantCulture)),
            ]);
        facts.AddRange([
            ("Issues Completed", Text(stats.IssuesCompleted)),
            ("Monthly Issues Completed", Text(stats.XP_Months)),
            ("Special Issues Completed", Text(stats.IssuesCompleted - stats.XP_Months)),
            (
                "Time Played",
                TimeSpan.FromSeconds(stats.TimePlayed) is var played
                    ? string.Create(CultureInfo.InvariantCulture, $"{(int)played.TotalHours}:{played:mm\\:ss}")
                    : ""
            ),
        ]);
        facts.AddRange([("Local time", ComputerClock.Now), ("Time zone", ComputerClock.Zone)]);
        if (HSX.Instance is { } log)
            facts.Add(("Launch", HSX.DateOf(log.Launched)));
        if (Firebase_App.Available)
            facts.Add(("Firebase.Anonymous", YesOrNo(Firebase_Auth.AnonymousAccount)));
        if (Firebase_App.Available)
            facts.Add(("Firebase.LoadingEnabled", YesOrNo(Firebase_FireStoreV2.IsLoadingEnabled)));
        return facts;
    }

    /// <summary>The event log, together with the versions played, the changed settings and the player's consents.</summary>
    public static Dictionary<string, IReadOnlyList<string>> GatherLog()
    {
        var log = new Dictionary<string, IReadOnlyList<string>>();
        if (HSX.Instance is { } history)
        {
            foreach (var (topic, lines) in history.Log)
                log[topic] = [.. lines];
            log["[Common] When last launched version"] = [.. history.Versions.Select(static version => $"{version.Key}: {version.Value}")];
            log["[Common] When first launched"] = [history.FirstLaunched];
        }
        log["[Common] Firebase RemoteConfig"] =
        [
            .. Settings
                .All.Where(static setting => GameConfigData.Instance.IsSet(setting.Name) && !setting.IsSecret)
                .Select(static setting => $"{setting.Name}: {GameConfigData.Instance.Format(setting.Name)}"),
        ];
        if (PrivacyFlow.Instance is { } privacy)
            log["[Common] PrivacyFlow"] =
            [
                $"Rules {privacy.Config.version}, country {(PrivacyFlow.CountryCode.Length > 0 ? PrivacyFlow.CountryCode : "not known")}",
                .. Enum.GetValues<Purpose>()
                    .Select(purpose =>
                        $"{purpose}: {(privacy.HasAgreed(purpose) ? "agreed" : "not agreed")}, {(privacy.IsOffered(purpose) ? "offered" : "not offered")}"
                    ),
            ];
        return log.Where(static topic => topic.Value.Any(static line => line.Length > 0)).ToDictionary();
    }

    /// <summary>Measures the size of a folder. May take a while.</summary>
    public static (string Name, string Value) Measure(string name, string folder)
    {
        var (size, count) = (0L, 0);
        try
        {
            foreach (var file in new DirectoryInfo(folder).EnumerateFiles("*", SearchOption.AllDirectories))
                (size, count) = (size + file.Length, count + 1);
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            (size, count) = (0, 0);
        }
        return (name, string.Create(CultureInfo.InvariantCulture, $"Size={size / Megabyte}MB, FileCount={count}"));
    }

    private static string YesOrNo(bool yes) => StringTable.Get(yes ? "button_yes" : "button_no");

    private static string Text(int number) => number.ToString(CultureInfo.InvariantCulture);
}
