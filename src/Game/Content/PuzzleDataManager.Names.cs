/*
 * Translates between a puzzle type and its names. Lookups by type go through Kinds, whose entry
 * holds the screen name, the category, the content table and, where it differs, the save name; a
 * type without an entry gets a fallback instead of an exception. Codes goes the other way, from a
 * short code to a type and sub type. Import takes the name of the table it queries from here. Both
 * tables are only read once they are built, so the methods can be called in any order.
 */
namespace Gridwise.Content;

/// <summary>What each kind of puzzle is called: on screen, in the content, in saves and in short codes.</summary>
public sealed partial class PuzzleDataManager
{
    /// <summary>
    /// The three crossword types share the content table Crossword, and with it the save name, so
    /// the same id under each of them means the same content row. A last name is given only where
    /// saves use another than the content does: Bridges reads from Hashi and saves as Bridges. A
    /// save name must stay as it is, or progress stored under the old one is no longer found.
    /// Entering a type twice doesn't throw: the later entry replaces the earlier.
    /// </summary>
    private static readonly Dictionary<PuzzleType, KindNames> Kinds = new()
    {
        [PuzzleType.Codeword] = new("Codeword", PuzzleCategory.Word, "Codeword"),
        [PuzzleType.Crossword] = new("Crossword", PuzzleCategory.Word, "Crossword"),
        [PuzzleType.Crossword_Challenger] = new("Challenger", PuzzleCategory.Word, "Crossword"),
        [PuzzleType.Crossword_Diamond] = new("Diamond", PuzzleCategory.Word, "Crossword"),
        [PuzzleType.Kakuro] = new("Kakuro", PuzzleCategory.Logic, "Kakuro"),
        [PuzzleType.OneClue] = new("One Clue", PuzzleCategory.Word, "OneClue"),
        [PuzzleType.PictureCross] = new("Picture Cross", PuzzleCategory.Picture, "PictureCross"),
        [PuzzleType.Sudoku] = new("Sudoku", PuzzleCategory.Logic, "Sudoku"),
        [PuzzleType.Wordsearch] = new("Word Search", PuzzleCategory.Word, "Wordsearch", "WordSearch"),
        [PuzzleType.PicturePath] = new("Picture Path", PuzzleCategory.Picture, "PicturePath"),
        [PuzzleType.CrossSum] = new("Cross Sum", PuzzleCategory.Logic, "CrossSum"),
        [PuzzleType.NoughtsCrosses] = new("Os and Xs", PuzzleCategory.Logic, "NoughtX"),
        [PuzzleType.Futoshiki] = new("Futoshiki", PuzzleCategory.Logic, "Futoshiki"),
        [PuzzleType.PictureSweep] = new("Picture Sweep", PuzzleCategory.Picture, "PictureSweep"),
        [PuzzleType.WordSlide] = new("Word Slide", PuzzleCategory.Word, "WordSlide"),
        [PuzzleType.QuoteSlide] = new("Quote Slide", PuzzleCategory.Word, "QuoteSlide"),
        [PuzzleType.KillerSudoku] = new("Killer Sudoku", PuzzleCategory.Logic, "KillerSudoku"),
        [PuzzleType.WordSearch_Snake] = new("Word Snake", PuzzleCategory.Word, "WordsearchSnake", "WordSearchSnake"),
        [PuzzleType.Armada] = new("Armada", PuzzleCategory.Logic, "Armada"),
        [PuzzleType.PictureBlock] = new("Picture Block", PuzzleCategory.Picture, "PictureBlock"),
        [PuzzleType.Bridges] = new("Bridges", PuzzleCategory.Logic, "Hashi", "Bridges"),
        [PuzzleType.ChargeUp] = new("Charge Up", PuzzleCategory.Logic, "ChargeUp"),
        [PuzzleType.CrossOut] = new("Cross Out", PuzzleCategory.Word, "CrossOut"),
        [PuzzleType.Circuit] = new("Circuits", PuzzleCategory.Logic, "Circuit"),
        [PuzzleType.LinkWords] = new("Link Words", PuzzleCategory.Word, "LinkWords"),
        [PuzzleType.WordGuess] = new("Word Guess", PuzzleCategory.Word, "WordGuess"),
    };

    /// <summary>
    /// Two codes can lead to one type, as xwrd and cros both give Crossword, so a type can't be
    /// turned back into a single code. Only pcxc carries a sub type other than 0. Case matters:
    /// XWRD isn't found.
    /// </summary>
    private static readonly Dictionary<string, (PuzzleType Type, int SubType)> Codes = new()
    {
        ["code"] = (PuzzleType.Codeword, 0),
        ["xwrd"] = (PuzzleType.Crossword, 0),
        ["cros"] = (PuzzleType.Crossword, 0),
        ["xwch"] = (PuzzleType.Crossword_Challenger, 0),
        ["xwdi"] = (PuzzleType.Crossword_Diamond, 0),
        ["kaku"] = (PuzzleType.Kakuro, 0),
        ["onec"] = (PuzzleType.OneClue, 0),
        ["picx"] = (PuzzleType.PictureCross, 0),
        ["pcxc"] = (PuzzleType.PictureCross, 3),
        ["sudo"] = (PuzzleType.Sudoku, 0),
        ["wsch"] = (PuzzleType.Wordsearch, 0),
        ["picp"] = (PuzzleType.PicturePath, 0),
        ["lpix"] = (PuzzleType.PicturePath, 0),
        ["crss"] = (PuzzleType.CrossSum, 0),
        ["xsum"] = (PuzzleType.CrossSum, 0),
        ["noux"] = (PuzzleType.NoughtsCrosses, 0),
        ["futo"] = (PuzzleType.Futoshiki, 0),
        ["pics"] = (PuzzleType.PictureSweep, 0),
        ["wsli"] = (PuzzleType.WordSlide, 0),
        ["quot"] = (PuzzleType.QuoteSlide, 0),
        ["ksud"] = (PuzzleType.KillerSudoku, 0),
        ["wsnk"] = (PuzzleType.WordSearch_Snake, 0),
        ["arma"] = (PuzzleType.Armada, 0),
        ["picb"] = (PuzzleType.PictureBlock, 0),
        ["brid"] = (PuzzleType.Bridges, 0),
        ["char"] = (PuzzleType.ChargeUp, 0),
        ["xout"] = (PuzzleType.CrossOut, 0),
        ["circ"] = (PuzzleType.Circuit, 0),
        ["lnkw"] = (PuzzleType.LinkWords, 0),
        ["wgue"] = (PuzzleType.WordGuess, 0),
    };

    /// <summary>
    /// The index is the level. Beginner stands twice, so levels 0 and 1 read the same and level 2
    /// is Novice.
    /// </summary>
    private static readonly string[] AchievementLevels =
        ["Beginner", "Beginner", "Novice", "Candidate", "Apprentice", "Adept", "Expert", "Professor", "Master", "Virtuoso"];

    /// <summary>Numbers that stand for no puzzle a player could meet.</summary>
    public static IReadOnlyList<PuzzleType> UnreleasedPuzzleTypes { get; } =
    [
        PuzzleType.Undefined, PuzzleType.Custom, PuzzleType.TBD15, PuzzleType.TBD16, PuzzleType.TBD17, PuzzleType.TBD18, PuzzleType.TBD19, PuzzleType.Total,
    ];

    /// <summary>
    /// The types named here have no entry in Kinds, so without their own cases they would read as
    /// Undefined.
    /// </summary>
    public static string GetPuzzleName(PuzzleType type) => type switch
    {
        PuzzleType.Custom => "Custom",
        PuzzleType.PictureCrossColor => "Picture Cross Color",
        PuzzleType.Total => "All Puzzles",
        _ => Kinds.TryGetValue(type, out var kind) ? kind.Name : "Undefined",
    };

    /// <summary>
    /// Sub type 3 is what the code pcxc gives, so that code leads to Picture Cross (Color), while
    /// picx, with sub type 0, leads to Picture Cross (Mono). For other types the sub type is
    /// ignored.
    /// </summary>
    public static string GetPuzzleName(PuzzleType type, int subType) =>
        type == PuzzleType.PictureCross ? subType == 3 ? "Picture Cross (Color)" : "Picture Cross (Mono)" : GetPuzzleName(type);

    /// <summary>The name of a kind's sign.</summary>
    public static string GetPuzzleIcon(PuzzleType type) => type switch
    {
        PuzzleType.Custom => "snippet",
        PuzzleType.PictureCrossColor => "picturecross",
        PuzzleType.NoughtsCrosses => "noughts",
        PuzzleType.KillerSudoku => "killer",
        PuzzleType.Crossword_Challenger => "challenger",
        PuzzleType.Crossword_Diamond => "diamond",
        PuzzleType.WordSearch_Snake => "wordsnake",
        PuzzleType.Circuit => "circuits",
        _ => Kinds.ContainsKey(type) ? type.ToString().ToLowerInvariant() : "",
    };

    /// <summary>
    /// All doubles as the answer for a type without an entry, such as Custom.
    /// </summary>
    public static PuzzleCategory GetPuzzleCategory(PuzzleType type) => Kinds.TryGetValue(type, out var kind) ? kind.Category : PuzzleCategory.All;

    public static string GetCategoryName(PuzzleCategory category) => category switch
    {
        PuzzleCategory.All => "All Categories",
        PuzzleCategory.Logic => "Logic Puzzles",
        PuzzleCategory.Picture => "Picture Puzzles",
        PuzzleCategory.Word => "Word Puzzles",
        PuzzleCategory.Event => "Event Puzzles",
        _ => "Unknown",
    };

    /// <summary>
    /// Entries in Kinds use only Word, Logic and Picture, so a type never gives Event Puzzles here,
    /// and one without an entry gives All Categories.
    /// </summary>
    public static string GetCategoryName(PuzzleType type) => GetCategoryName(GetPuzzleCategory(type));

    /// <summary>
    /// The list ends at index 9, and numbering starts anew after it: level 9 is Virtuoso, level 10
    /// is Grand Master (1) and level 12 is Grand Master (3). If a name is added to the list, the 9
    /// has to grow with it, or the first Grand Master would be number 2.
    /// </summary>
    public static string GetAchievementLevelName(int level) =>
        level >= 0 && level < AchievementLevels.Length ? AchievementLevels[level] : $"Grand Master ({level - 9})";

    /// <summary>The kind a four-letter code stands for.</summary>
    public static PuzzleType GetPuzzleType(string code, out int subType)
    {
        // An unknown code gives the default pair, the type numbered 0 with sub type 0, so the
        // caller has to check the type; a null code throws.
        var found = Codes.GetValueOrDefault(code);
        subType = found.SubType;
        return found.Type;
    }

    /// <summary>The content table that holds a kind's puzzles, or null.</summary>
    public static string? getLoadTableName(PuzzleType type) => Kinds.GetValueOrDefault(type)?.ContentTable;

    /// <summary>The name a kind's progress is saved under.</summary>
    public static string getTableName(PuzzleType type) => Kinds.GetValueOrDefault(type)?.SaveName ?? "unknown";

    /// <summary>
    /// Being a class, a missing entry comes out of the dictionary as null, which the lookups turn
    /// into a null table or the save name unknown.
    /// </summary>
    private sealed record KindNames(string Name, PuzzleCategory Category, string ContentTable, string? OtherSaveName = null)
    {
        /// <summary>
        /// For Wordsearch this gives WordSearch; Sudoku names no other, so its content table serves
        /// for both.
        /// </summary>
        public string SaveName => OtherSaveName ?? ContentTable;
    }
}
