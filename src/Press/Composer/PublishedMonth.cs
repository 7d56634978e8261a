using System.Globalization;
using System.IO.Compression;
using Gridwise.Press.Database;
using Gridwise.Press.Kinds;
using Gridwise.Press.Words;
using Gridwise.Rules;
using Gridwise.Rules.Slides;
using Microsoft.Data.Sqlite;

namespace Gridwise.Press.Composer;

/// <summary>The stored issue of a month that was published before the press changed. It is copied as it was, so that pages in use don't change.</summary>
public sealed class PublishedMonth
{
    private const string Folder = "issues/";
    private const string Ending = ".br";

    private static readonly CachedData<IReadOnlyList<PublishedMonth>> all = new(static () =>
        [
            .. typeof(PublishedMonth)
                .Assembly.GetManifestResourceNames()
                .Where(static name => name.StartsWith(Folder, StringComparison.Ordinal))
                .Order(StringComparer.Ordinal)
                .Select(static name =>
                    Read(
                        DateOnly.ParseExact(name[Folder.Length..^Ending.Length], "yyyy-MM", CultureInfo.InvariantCulture),
                        typeof(PublishedMonth).Assembly.GetManifestResourceStream(name)!
                    )
                ),
        ]
    );

    private enum Sign : byte
    {
        Nothing,
        Number,
        Text,
        Bytes,
        Scene,
    }

    private readonly List<(string Table, object?[] Values)> rows = [];
    private readonly HashSet<string> titles = new(StringComparer.Ordinal);

    private PublishedMonth(DateOnly month) => Month = month;

    /// <summary>All stored months in chronological order.</summary>
    public static IReadOnlyList<PublishedMonth> All => all.Value;

    /// <summary>The first day of the month.</summary>
    public DateOnly Month { get; }

    /// <summary>Whether the issue shows a card of a stock.</summary>
    public bool Has(Deck deck, int card) => titles.Contains(deck.TitleOf(card));

    /// <summary>The kinds of puzzle on each page, day by day.</summary>
    public IEnumerable<PuzzleType[]> Pages =>
        Rows("IssuePagePuzzle")
            .GroupBy(static slot => (long)slot[0]!)
            .OrderBy(static page => page.Key)
            .Select(static page => page.Select(static slot => (PuzzleType)(long)slot[1]!).ToArray());

    public static PublishedMonth? Find(DateOnly month) => All.FirstOrDefault(kept => kept.Month == month);

    /// <summary>Reads the month's issue from a database.</summary>
    public static PublishedMonth Take(DateOnly month, SqliteConnection database)
    {
        var kept = new PublishedMonth(month);
        var issue = IssueNumber.OfMonth(month);
        kept.Add(database, "Issue", "IssueID=?", issue);
        kept.Add(database, "IssuePage", "IssueID=?", issue);
        kept.Add(database, "IssuePagePuzzle", "IssuePageID/100=?", issue);
        foreach (
            var puzzles in kept.Rows("IssuePagePuzzle")
                .Where(static slot => (long)slot[1]! != IssuePrinter.SnippetSlot)
                .GroupBy(static slot => Rules.Kinds.Of((PuzzleType)(long)slot[1]!).Table)
                .OrderBy(static table => table.Key, StringComparer.Ordinal)
                .ToArray()
        )
        foreach (var id in puzzles.Select(static slot => (long)slot[^1]!).Order())
            kept.Add(database, puzzles.Key, "PuzzleID=?", id);
        return kept;
    }

    public IEnumerable<object?[]> Rows(string table) => rows.Where(row => row.Table == table).Select(static row => row.Values);

    public void Print(ContentWriter writer)
    {
        foreach (var (table, values) in rows)
            writer.Add(table, values);
    }

    public void Write(Stream stream)
    {
        var scenes = WordStock.Scenes.ToDictionary(static scene => Convert.ToBase64String(scene.ReadPicture()), static scene => scene.Number);
        using var writer = new BinaryWriter(new BrotliStream(stream, CompressionLevel.SmallestSize));
        writer.Write(rows.Count);
        foreach (var (table, values) in rows)
        {
            writer.Write(table);
            writer.Write((byte)values.Length);
            foreach (var value in values)
            {
                switch (value)
                {
                    case null:
                        writer.Write((byte)Sign.Nothing);
                        break;
                    case long number:
                        writer.Write((byte)Sign.Number);
                        writer.Write(number);
                        break;
                    case string text:
                        writer.Write((byte)Sign.Text);
                        writer.Write(text);
                        break;
                    // Large pictures aren't stored again, as they are in the stock.
                    case byte[] bytes when scenes.TryGetValue(Convert.ToBase64String(bytes), out var scene):
                        writer.Write((byte)Sign.Scene);
                        writer.Write((long)scene);
                        break;
                    case byte[] bytes:
                        writer.Write((byte)Sign.Bytes);
                        writer.Write(bytes.Length);
                        writer.Write(bytes);
                        break;
                    default:
                        throw new InvalidOperationException($"A row of {table} holds a {value.GetType().Name}.");
                }
            }
        }
    }

    private static PublishedMonth Read(DateOnly month, Stream stream)
    {
        using var reader = new BinaryReader(new BrotliStream(stream, CompressionMode.Decompress));
        var kept = new PublishedMonth(month);
        for (var rows = reader.ReadInt32(); rows > 0; rows--)
        {
            var table = reader.ReadString();
            var values = new object?[reader.ReadByte()];
            for (var place = 0; place < values.Length; place++)
            {
                values[place] = (Sign)reader.ReadByte() switch
                {
                    Sign.Number => reader.ReadInt64(),
                    Sign.Text => reader.ReadString(),
                    Sign.Bytes => reader.ReadBytes(reader.ReadInt32()),
                    Sign.Scene => kept.SceneOf(reader.ReadInt64()),
                    _ => null,
                };
            }
            kept.rows.Add((table, values));
            if (ContentSchema.Find(table)!.Columns.Index().FirstOrDefault(static column => column.Item.Name == "Title") is { Item.Name: not null } title)
                kept.titles.Add((string)values[title.Index]!);
            if (table == "QuoteSlide" && QuoteSlideContent.TryRead((string)values[3]!, (int)(long)values[1]!, (int)(long)values[2]!, out _, out var saying))
                kept.titles.Add(Saying.LettersOf(saying.Solution));
        }
        return kept;
    }

    private byte[] SceneOf(long number)
    {
        var scene = WordStock.Scenes.First(known => known.Number == number);
        titles.Add(scene.Title);
        return scene.ReadPicture();
    }

    private void Add(SqliteConnection database, string table, string where, long value)
    {
        using var command = database.Prepare($"SELECT * FROM {table} WHERE {where} ORDER BY rowid", value);
        using var reader = command.ExecuteReader();
        while (reader.Read())
            rows.Add((table, [.. Enumerable.Range(0, reader.FieldCount).Select(column => reader.IsDBNull(column) ? null : reader.GetValue(column))]));
    }
}
