namespace Gridwise.Player.Content;

/// <summary>The names of each kind of puzzle: on screen, in the content, in saves, and as short codes.</summary>
public sealed partial class PuzzleDataManager
{
    private static readonly string[] AchievementLevels =
    [
        "Beginner",
        "Beginner",
        "Novice",
        "Candidate",
        "Apprentice",
        "Adept",
        "Expert",
        "Professor",
        "Master",
        "Virtuoso",
    ];

    /// <summary>Types that aren't playable puzzles, such as placeholders and reserved numbers.</summary>
    public static IReadOnlyList<PuzzleType> UnreleasedPuzzleTypes { get; } =
    [.. Enum.GetValues<PuzzleType>().Where(static type => type != PuzzleType.PictureCrossColor && Kinds.Find(type) is null)];

    public static IReadOnlyList<PuzzleType> ReleasedPuzzleTypes { get; } = [.. Enum.GetValues<PuzzleType>().Except(UnreleasedPuzzleTypes)];

    /// <summary>The name on screen, in the player's language.</summary>
    public static string GetPuzzleName(PuzzleType type) => StringTable.FindString($"kind_{type}") ?? StringTable.Get("kind_Undefined");

    public static string GetPuzzleName(PuzzleType type, int subType) =>
        type == PuzzleType.PictureCross ? StringTable.Get(subType == 3 ? "kind_PictureCross.color" : "kind_PictureCross.mono") : GetPuzzleName(type);

    /// <summary>The name of the kind's icon.</summary>
    public static string GetPuzzleIcon(PuzzleType type) =>
        type switch
        {
            PuzzleType.Custom => "snippet",
            PuzzleType.PictureCrossColor => GetPuzzleIcon(PuzzleType.PictureCross),
            _ => Kinds.Find(type)?.Sign ?? "",
        };

    public static PuzzleCategory GetPuzzleCategory(PuzzleType type) => Kinds.Find(type)?.Category ?? PuzzleCategory.All;

    public static string GetCategoryName(PuzzleCategory category) => StringTable.Get($"kind_category.{category}");

    public static string GetCategoryName(PuzzleType type) => GetCategoryName(GetPuzzleCategory(type));

    /// <summary>The key of a level's name.</summary>
    public static string GetAchievementLevelKey(int level) => level >= 0 && level < AchievementLevels.Length ? AchievementLevels[level] : "GrandMaster";

    public static string GetAchievementLevelName(int level) => StringTable.Get($"level_rank.{GetAchievementLevelKey(level)}", level - 9);

    /// <summary>The kind for a four-letter code. "pcxc" stands for colored picture-crosses.</summary>
    public static PuzzleType GetPuzzleType(string code, out int subType)
    {
        subType = code == "pcxc" ? 3 : 0;
        return Kinds.All.FirstOrDefault(kind => kind.Codes.Contains(code))?.Type ?? PuzzleType.Undefined;
    }

    /// <summary>The content table with the kind's puzzles, or null.</summary>
    public static string? getLoadTableName(PuzzleType type) => Kinds.Find(type)?.Table;

    /// <summary>The name under which the kind's progress is saved.</summary>
    public static string getTableName(PuzzleType type) => Kinds.Find(type)?.SaveName ?? "unknown";
}
