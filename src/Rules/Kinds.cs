/*
 * Holds the fixed table of puzzle kinds and looks them up by type. All is the only place where a
 * kind is described, and ByType is an index built from it when the class is first used. Find is
 * for types that may be unknown and returns null for them, while Of expects a listed type.
 * CountsAs goes through Find and falls back to the type itself, so it also works for types that
 * aren't listed. The static members are initialised from top to bottom, so their order in the
 * class matters.
 */
namespace Gridwise.Rules;

/// <summary>All kinds of puzzles, in the order in which the player sees them.</summary>
public static class Kinds
{
    /// <summary>
    /// The names for Sudoku and Killer Sudoku, where the position is the size number: size 0 is 4 x
    /// 4 and size 2 is 9 x 9. It has to stay above All, which reads it during initialisation and
    /// would otherwise store null as the sizes of both kinds.
    /// </summary>
    private static readonly string[] Squares = ["4 x 4", "6 x 6", "9 x 9"];

    /// <summary>
    /// An entry that leaves out a property gets the default from KindFacts, and some defaults
    /// depend on others. Bridges sets SaveName because it would otherwise be saved under its table
    /// name, Hashi. Killer Sudoku changes only its Sign, so its PriceName is still killersudoku.
    /// Leaving out Sizes gives three sizes, so a kind with a single size needs an explicit empty
    /// list. InPrint is false unless it is set. Picture Cross sets FirstSize to 1, so its smallest
    /// puzzles are Regular although the list begins with Small.
    /// </summary>
    public static IReadOnlyList<KindFacts> All { get; } =
    [
        new(PuzzleType.Crossword, "Crossword", PuzzleCategory.Word, "Crossword")
        {
            // A kind can have several codes, and both of these mean the plain crossword.
            // Challenger and Diamond have their own codes but the same table, and they point back
            // here through CountsAs. They leave SaveName unset, so it falls back to the shared
            // table name, Crossword.
            Codes = ["xwrd", "cros"],
            InPrint = true,
            Miniatures = TileShapes.All,
            Pay = PayClass.Long,
            PaysForWords = true,
        },
        new(PuzzleType.Crossword_Challenger, "Challenger", PuzzleCategory.Word, "Crossword")
        {
            Codes = ["xwch"],
            InPrint = true,
            CountsAs = PuzzleType.Crossword,
            Sign = "challenger",
            PriceName = "challenger",
            Miniatures = TileShapes.All,
            ShortLadder = true,
        },
        new(PuzzleType.Crossword_Diamond, "Diamond", PuzzleCategory.Word, "Crossword")
        {
            Codes = ["xwdi"],
            InPrint = true,
            CountsAs = PuzzleType.Crossword,
            Sign = "diamond",
            PriceName = "diamond",
            Miniatures = TileShapes.All,
        },
        new(PuzzleType.Codeword, "Codeword", PuzzleCategory.Word, "Codeword")
        {
            Codes = ["code"],
            InPrint = true,
            Pay = PayClass.Long,
            ShortLadder = true,
        },
        new(PuzzleType.Sudoku, "Sudoku", PuzzleCategory.Logic, "Sudoku")
        {
            Codes = ["sudo"],
            InPrint = true,
            Sizes = Squares,
            Pay = PayClass.Long,
        },
        new(PuzzleType.Wordsearch, "Word Search", PuzzleCategory.Word, "Wordsearch")
        {
            Codes = ["wsch"],
            InPrint = true,
            SaveName = "WordSearch",
            Miniatures = TileShapes.All,
            PaysForWords = true,
        },
        new(PuzzleType.PictureCross, "Picture Cross", PuzzleCategory.Picture, "PictureCross")
        {
            Codes = ["picx", "pcxc"],
            InPrint = true,
            Sizes = ["Small", "Regular", "Large", "Color"],
            FirstSize = 1,
            Pay = PayClass.Long,
        },
        new(PuzzleType.Kakuro, "Kakuro", PuzzleCategory.Logic, "Kakuro")
        {
            Codes = ["kaku"],
            InPrint = true,
            Pay = PayClass.Long,
        },
        new(PuzzleType.KillerSudoku, "Killer Sudoku", PuzzleCategory.Logic, "KillerSudoku")
        {
            Codes = ["ksud"],
            InPrint = true,
            Sign = "killer",
            Sizes = Squares,
            Pay = PayClass.Long,
            ShortLadder = true,
        },
        new(PuzzleType.Futoshiki, "Futoshiki", PuzzleCategory.Logic, "Futoshiki")
        {
            Codes = ["futo"],
            InPrint = true,
            ShortLadder = true,
        },
        new(PuzzleType.Bridges, "Bridges", PuzzleCategory.Logic, "Hashi")
        {
            Codes = ["brid"],
            InPrint = true,
            SaveName = "Bridges",
        },
        new(PuzzleType.Armada, "Armada", PuzzleCategory.Logic, "Armada")
        {
            Codes = ["arma"],
            InPrint = true,
            ShortLadder = true,
        },
        new(PuzzleType.PicturePath, "Picture Path", PuzzleCategory.Picture, "PicturePath")
        {
            Codes = ["picp", "lpix"],
            InPrint = true,
            ShortLadder = true,
        },
        new(PuzzleType.PictureSweep, "Picture Sweep", PuzzleCategory.Picture, "PictureSweep")
        {
            Codes = ["pics"],
            InPrint = true,
            ShortLadder = true,
        },
        new(PuzzleType.PictureBlock, "Picture Block", PuzzleCategory.Picture, "PictureBlock") { Codes = ["picb"], InPrint = true },
        new(PuzzleType.NoughtsCrosses, "Os and Xs", PuzzleCategory.Logic, "NoughtX")
        {
            Codes = ["noux"],
            InPrint = true,
            Sign = "noughts",
            PriceName = "osandxs",
            Pay = PayClass.Quick,
            ShortLadder = true,
        },
        new(PuzzleType.WordSearch_Snake, "Word Snake", PuzzleCategory.Word, "WordsearchSnake")
        {
            Codes = ["wsnk"],
            InPrint = true,
            SaveName = "WordSearchSnake",
            Sign = "wordsnake",
            PriceName = "wordsnake",
        },
        new(PuzzleType.WordSlide, "Word Slide", PuzzleCategory.Word, "WordSlide")
        {
            Codes = ["wsli"],
            InPrint = true,
            Sizes = [],
            Pay = PayClass.Quick,
            ShortLadder = true,
        },
        new(PuzzleType.QuoteSlide, "Quote Slide", PuzzleCategory.Word, "QuoteSlide")
        {
            Codes = ["quot"],
            InPrint = true,
            Miniatures = TileShapes.Single | TileShapes.Wide | TileShapes.Big,
            Sizes = [],
            Pay = PayClass.Quick,
            ShortLadder = true,
        },
        new(PuzzleType.WordGuess, "Word Guess", PuzzleCategory.Word, "WordGuess")
        {
            Codes = ["wgue"],
            InPrint = true,
            Miniatures = TileShapes.Single,
            Pay = PayClass.Quick,
        },
        new(PuzzleType.LinkWords, "Link Words", PuzzleCategory.Word, "LinkWords")
        {
            Codes = ["lnkw"],
            InPrint = true,
            Sizes = [],
            Pay = PayClass.Quick,
        },
        new(PuzzleType.OneClue, "One Clue", PuzzleCategory.Word, "OneClue")
        {
            Codes = ["onec"],
            InPrint = true,
            Miniatures = TileShapes.All,
            Sizes = [],
            Pay = PayClass.Quick,
            PaysForWords = true,
        },
        new(PuzzleType.CrossSum, "Cross Sum", PuzzleCategory.Logic, "CrossSum")
        {
            Codes = ["crss", "xsum"],
            InPrint = true,
            Sizes = [],
            Pay = PayClass.Quick,
        },
        new(PuzzleType.CrossOut, "Cross Out", PuzzleCategory.Word, "CrossOut") { Codes = ["xout"], InPrint = true },
        new(PuzzleType.ChargeUp, "Charge Up", PuzzleCategory.Logic, "ChargeUp") { Codes = ["char"], InPrint = true },
        new(PuzzleType.Circuit, "Circuits", PuzzleCategory.Logic, "Circuit")
        {
            Codes = ["circ"],
            InPrint = true,
            Sign = "circuits",
        },
    ];

    /// <summary>
    /// Must stay below All, which has to be filled before it is read here. Two entries with the
    /// same type would make ToDictionary throw, and then the whole class couldn't be used, not just
    /// the duplicate kind. Entries may share a table or a CountsAs value, because only Type is the
    /// key.
    /// </summary>
    private static readonly Dictionary<PuzzleType, KindFacts> ByType = All.ToDictionary(kind => kind.Type);

    /// <summary>Null if the number isn't a kind that players can meet.</summary>
    public static KindFacts? Find(PuzzleType type) => ByType.GetValueOrDefault(type);

    /// <summary>
    /// Throws KeyNotFoundException if the type isn't in All. Use Find for numbers that come from
    /// outside, such as saves or content, where a missing kind has to be handled.
    /// </summary>
    public static KindFacts Of(PuzzleType type) => ByType[type];

    /// <summary>The kind whose models, saves, words and prices a type shares. For example, all three crosswords count as one.</summary>
    public static PuzzleType CountsAs(PuzzleType type) => Find(type)?.CountsAs ?? type;
}
