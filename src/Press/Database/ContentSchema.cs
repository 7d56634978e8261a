using System.Globalization;

namespace Gridwise.Press.Database;

/// <summary>The tables of the content database. As this is a file format, the names, columns and their order must never change.</summary>
public static class ContentSchema
{
    /// <summary>The format of dates with times.</summary>
    public const string DatePattern = "dd-MM-yyyy HH:mm:ss";

    /// <summary>The tables of every content database, in this order.</summary>
    public static IReadOnlyList<ContentTable> Tables { get; } =
    [
        Table("Codeword", "PuzzleID key, Width int, Height int, Solution blob, Grid blob"),
        Table("CrossSum", "PuzzleID key, PuzzleA int, PuzzleB int"),
        Table("Crossword", "PuzzleID key, Width int, Height int, Grid blob, Solution blob, Across text, Down text"),
        Table("Kakuro", "PuzzleID key, Width int, Height int, Difficulty int, Grid blob"),
        Table("PictureCross", "PuzzleID key, Title text, Width int, Height int, Pixels blob, Color blob, ColorPuzzle int"),
        Table("Sudoku", "PuzzleID key, Size int, Grid blob"),
        Table("Wordsearch", "PuzzleID key, Title text, Width int, Height int, Grid text, Words text, Solution blob"),
        Table("OneClue", "PuzzleID key, Image blob, Grid blob"),
        Table("PicturePath", "PuzzleID key, Title text, Width int, Height int, Background int, Puzzle blob"),
        Table("NoughtX", "PuzzleID key, Size int, Grid blob"),
        Table("Futoshiki", "PuzzleID key, Size int, Grid blob"),
        Table("PictureSweep", "PuzzleID key, Title text, Width int, Height int, Grid blob, Color blob"),
        Table("WordSlide", "PuzzleID key, Size int, Grid text"),
        Table("QuoteSlide", "PuzzleID key, Width int, Height int, Grid text"),
        Table("KillerSudoku", "PuzzleID key, Size int, Solution blob, Easy blob, Medium blob, Hard blob"),
        Table("WordsearchSnake", "PuzzleID key, Title text, Width int, Height int, Grid text, Words text, Solution blob"),
        Table("Armada", "PuzzleID key, Width int, Height int, Data blob"),
        Table("PictureBlock", "PuzzleID key, Title text, Width int, Height int, Data blob"),
        Table("Hashi", "PuzzleID key, Width int, Height int, Data blob"),
        Table("ChargeUp", "PuzzleID key, Width int, Height int, Data blob"),
        Table("CrossOut", "PuzzleID key, Width int, Height int, Data blob"),
        Table("Circuit", "PuzzleID key, Width int, Height int, Data blob"),
        Table("LinkWords", "PuzzleID key, Title text, Width int, Height int, Grid text"),
        Table("Snippet", "PuzzleID key, Type int, Image blob, Description text, Answer text"),
        Table("Issue", "IssueID key, PublishedDate text, Name text!, Description text, Date int, AllowDifficulties int, CoverImage blob, Reserved int"),
        Table("IssuePage", "IssuePageID key, IssueID int!, Date int, PageNumber int, Progress int, MoreGames int"),
        Table("IssuePagePuzzle", "IssuePageID int, Type int, Size int, Difficulty int, Position int, LayoutSize int, Tokens int, PuzzleID int"),
        Table("Config_real", "puzzle int, key text!, data real"),
        Table("Config_int", "puzzle int, key text!, data int"),
        Table("Config_text", "puzzle int, key text!, data text"),
        Table(
            "Events",
            "ID key, EventType int, Date_Start int, Date_End int, Title text, Welcome text, Instructions text, Entry_MinPuzzles int, Entry_MinXP int, Entry_PuzzlesAvailable int, Puzzles_Source int, Reward text, PuzzleData blob, RevealDescription text, RevealImage blob"
        ),
        Table("EventAwards", "ID key, EventType int, Graphic int, Title text, RevealDescription text, IconImage blob, RevealImage blob"),
    ];

    /// <summary>Additional tables in the working copy, which record what was merged.</summary>
    public static IReadOnlyList<ContentTable> Books { get; } =
    [Table("ReleaseVersions", "Version textkey, StartedDate text"), Table("DataUpdates", "DataName textkey, PublishedDate text")];

    /// <summary>Tables that are only read, if the content includes them.</summary>
    public static IReadOnlyList<ContentTable> WordLists { get; } = [Table("WordGuess", "PuzzleID key, Word text, Length int"), Table("RudeWords", "Word text")];

    public static ContentTable? Find(string name) =>
        Tables.Concat(WordLists).Concat(Books).FirstOrDefault(table => table.Name.Equals(name, StringComparison.OrdinalIgnoreCase));

    public static string WriteDate(DateTime date) => date.ToString(DatePattern, CultureInfo.InvariantCulture);

    public static bool TryReadDate(string? text, out DateTime date) =>
        DateTime.TryParseExact(text, [DatePattern, "dd-MM-yy HH:mm:ss"], CultureInfo.InvariantCulture, DateTimeStyles.None, out date);

    private static ContentTable Table(string name, string columns) => new(name, [.. columns.Split(", ").Select(Column)]);

    private static ContentColumn Column(string text)
    {
        var parts = text.Split(' ');
        return new ContentColumn(
            parts[0],
            parts[1] switch
            {
                "key" => "INTEGER PRIMARY KEY",
                "textkey" => "TEXT PRIMARY KEY",
                "int" => "INTEGER",
                "int!" => "INTEGER NOT NULL",
                "real" => "REAL",
                "text" => "TEXT",
                "text!" => "TEXT NOT NULL",
                "blob" => "BLOB",
                _ => throw new ArgumentException($"Unknown column type in \"{text}\"."),
            }
        );
    }
}
