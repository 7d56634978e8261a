using System.Text.Json.Nodes;
using Gridwise.Press.Words;
using Gridwise.Rules;
using Gridwise.Rules.Slides;
using Gridwise.Rules.Words;

namespace Gridwise.Press.Kinds.QuoteSlide;

/// <summary>Quotes whose letters are listed above their columns. The longer the quote, the harder it is.</summary>
public sealed class PrintedQuoteSlide : CardKind<Saying>
{
    /// <summary>The number of letters in an easy and in a hard quote.</summary>
    private const int Short = 26;
    private const int Long = 46;

    /// <summary>How close a quote's hardness has to be to the page's demand.</summary>
    private const double Near = 0.25;

    private const int PerMonth = 25;

    /// <summary>How often a quote is laid out before another one is used.</summary>
    private const int Layouts = 200;

    private static readonly CachedData<Deck<Saying>> sayings = new(() =>
        new("sayings", WordStock.Sayings, static saying => Saying.LettersOf(saying.Text), PerMonth)
    );

    public override PuzzleType Type => PuzzleType.QuoteSlide;

    public override IReadOnlyList<PrintedSize> Sizes { get; } = [new(0, QuoteSlideContent.Columns)];

    public override string Stock => "sayings";

    protected override Deck<Saying> DeckOf(PrintedSize size) => sayings.Value;

    protected override bool Suits(Saying saying, PrintedSize size, double demand) => Math.Abs(HardnessOf(saying) - demand) < Near;

    protected override PrintedPuzzle? Print(Saying saying, PrintedSize size, PrintContext desk)
    {
        for (var tries = 0; tries < Layouts; tries++)
        {
            if (
                QuoteLayout.Lay(saying.Text, desk.Random) is { } rows
                && QuoteSlideContent.Write(saying.Title, rows) is var grid
                && !ShowsRude(grid, rows.Length)
            )
                return Set(saying, rows, grid);
        }
        return null;
    }

    private PrintedPuzzle Set(Saying saying, string[] rows, string grid)
    {
        var hardness = HardnessOf(saying);
        return new([new("Width", (long)QuoteSlideContent.Columns), new("Height", (long)rows.Length), new("Grid", grid)], saying.Title, hardness)
        {
            Describe = () =>
                new()
                {
                    ["size"] = QuoteSlideContent.Columns,
                    ["solution"] = new JsonArray([.. rows.Select(static row => (JsonNode)row)]),
                    ["author"] = saying.Title,
                },
        };
    }

    /// <summary>Whether a rude word appears in the listed letters, along a row or a column.</summary>
    private static bool ShowsRude(string grid, int rows)
    {
        const int Columns = QuoteSlideContent.Columns;
        // All rows, followed by all columns, separated by spaces.
        var waiting = grid.AsSpan(grid.IndexOf('\n') + 1, rows * (Columns + 1));
        Span<char> lines = stackalloc char[waiting.Length + Columns * (rows + 1)];
        lines.Fill(' ');
        waiting.CopyTo(lines);
        for (var column = 0; column < Columns; column++)
        for (var row = 0; row < rows; row++)
            lines[waiting.Length + column * (rows + 1) + row] = waiting[row * (Columns + 1) + column];
        return RudeWords.AreInEither(lines);
    }

    private static double HardnessOf(Saying saying) => Math.Clamp((double)(saying.Letters - Short) / (Long - Short), 0, 1);
}
