namespace Gridwise.Player.PlayerServices;

/// <summary>Events about puzzles, from unlocking to the reward.</summary>
public static partial class Analytics
{
    private const string Todays = "today";
    private const string Previous = "previous";
    private const string Special = "special";
    private const string Intro = "intro";

    /// <summary>Which kind of page the open puzzle was started from; null if it wasn't started from a page.</summary>
    private static string? ActiveOrigin =>
        PlayerActivity.Current.Origin switch
        {
            TileRecord.PuzType.Todays => Todays,
            TileRecord.PuzType.PreviousDays => Previous,
            TileRecord.PuzType.Special => Special,
            _ => null,
        };

    public static void Record_PuzzleUnlocked_Todays(PuzzleType type, int puzzleID, bool sponsored, int tokens) =>
        Unlocked(Todays, type, puzzleID, tokens, sponsored);

    public static void Record_PuzzleUnlocked_Previous(PuzzleType type, int puzzleID, bool sponsored, int tokens) =>
        Unlocked(Previous, type, puzzleID, tokens, sponsored);

    public static void Record_PuzzleUnlocked_Special(PuzzleType type, int puzzleID, int tokens) => Unlocked(Special, type, puzzleID, tokens);

    public static void Record_PuzzleUnlocked_Intro(PuzzleType type, int puzzleID, int tokens) => Unlocked(Intro, type, puzzleID, tokens);

    public static void Record_PuzzleStart_Todays(bool replay, PuzzleType type, int puzzleID, PuzzleDifficulty difficulty, int difficultyCost) =>
        Start(Todays, replay, type, puzzleID, difficulty, difficultyCost);

    public static void Record_PuzzleStart_Previous(bool replay, PuzzleType type, int puzzleID, PuzzleDifficulty difficulty, int difficultyCost) =>
        Start(Previous, replay, type, puzzleID, difficulty, difficultyCost);

    public static void Record_PuzzleStart_Special(bool replay, PuzzleType type, int puzzleID, PuzzleDifficulty difficulty, int difficultyCost) =>
        Start(Special, replay, type, puzzleID, difficulty, difficultyCost);

    public static void Record_PuzzleResume_Todays(PuzzleType type, int puzzleID, PuzzleDifficulty difficulty) => Resume(Todays, type, puzzleID, difficulty);

    public static void Record_PuzzleResume_Previous(PuzzleType type, int puzzleID, PuzzleDifficulty difficulty) => Resume(Previous, type, puzzleID, difficulty);

    public static void Record_PuzzleResume_Special(PuzzleType type, int puzzleID, PuzzleDifficulty difficulty) => Resume(Special, type, puzzleID, difficulty);

    public static void Record_PuzzleCompleted(PuzzleType type, int puzzleID)
    {
        if (ActiveOrigin is { } origin)
            Log("puzzle_completed", ("origin", origin), ("puzzle_type", NameOf(type)), ("puzzle_id", puzzleID));
    }

    public static void Record_PuzzleRewardCollected(PuzzleType type, int puzzleID, int tokens, int coins, IReadOnlyCollection<string> achievements)
    {
        if (ActiveOrigin is not { } origin)
            return;
        List<(string, object?)> told = [("origin", origin), ("puzzle_type", NameOf(type)), ("puzzle_id", puzzleID), ("coins", coins), ("tokens", tokens)];
        if (achievements.Count > 0)
            told.Add(("achievements", string.Join(',', achievements)));
        Log("puzzle_rewarded", [.. told]);
    }

    public static void Record_PuzzleQuit(PuzzleType type, int puzzleID, PuzzleDifficulty difficulty, bool completed, float filled, float errors)
    {
        if (ActiveOrigin is { } origin)
            Quit(
                origin,
                type,
                puzzleID,
                difficulty == PuzzleDifficulty.Hard ? "standard"
                    : difficulty is PuzzleDifficulty.Easy or PuzzleDifficulty.Medium ? NameOf(difficulty)
                    : "not_used",
                filled,
                errors
            );
    }

    /// <summary>The same during the tutorial.</summary>
    public static void Record_PuzzleQuit_Intro(PuzzleType type, int puzzleID, bool completed, float filled, float errors) =>
        Quit(Intro, type, puzzleID, "not_used", filled, errors);

    public static void Record_PuzzleHelperUsed(PuzzleType type, int puzzleID, string helperName, int coinCost)
    {
        Log("puzzle_helper", ("name", helperName), ("puzzle_type", NameOf(type)), ("puzzle_id", puzzleID), ("cost_coins", coinCost));
        Record_SpendCurrency($"HELPER-{MemberNameOf(type)}", coinCost, 0);
    }

    /// <summary>Called when a solved puzzle is played again, but not when one is restarted.</summary>
    public static void Record_PuzzleRestarted(PuzzleType type) => Log(MemberNameOf(type), ("action", "restarted"), ("data", null));

    private static void Unlocked(string origin, PuzzleType type, int id, int tokens, bool? sponsored = null)
    {
        var told = Puzzle(origin, type, id);
        if (tokens > 0)
            told.Add(("cost_tokens", tokens));
        if (sponsored is { } given)
            told.Add(("is_sponsored", given ? "true" : "false"));
        Log("puzzle_unlock", [.. told]);
    }

    private static void Start(string origin, bool replay, PuzzleType type, int id, PuzzleDifficulty difficulty, int cost) =>
        Log(
            replay ? "puzzle_replay" : "puzzle_start",
            [.. Puzzle(origin, type, id), ("difficulty", NameOf(difficulty)), ("price_difficulty", $"{Numbers.Text(cost)} coins")]
        );

    private static void Resume(string origin, PuzzleType type, int id, PuzzleDifficulty difficulty) =>
        Log("puzzle_resume", [.. Puzzle(origin, type, id), ("difficulty", NameOf(difficulty))]);

    private static void Quit(string origin, PuzzleType type, int id, string difficulty, float filled, float errors) =>
        Log("puzzle_quit", [.. Puzzle(origin, type, id), ("difficulty", difficulty), ("filled", filled), ("errors", errors)]);

    private static List<(string, object?)> Puzzle(string origin, PuzzleType type, int id) =>
        [("origin", origin), ("puzzle_type", NameOf(type)), ("puzzle_id", id)];

    /// <summary>The English name, whatever the game's language.</summary>
    private static string NameOf(PuzzleType type) =>
        type switch
        {
            PuzzleType.Custom => "custom",
            PuzzleType.PictureCrossColor => "picture cross color",
            _ => Kinds.Find(type)?.Name.ToLowerInvariant() ?? "undefined",
        };

    private static string MemberNameOf(PuzzleType type) => type.ToString().ToUpperInvariant();

    private static string NameOf(PuzzleDifficulty difficulty) =>
        difficulty switch
        {
            PuzzleDifficulty.Easy => "super_quick",
            PuzzleDifficulty.Medium => "quick",
            _ => "standard",
        };
}
