using System.Text.Json.Nodes;
using Gridwise.Press.Words;
using Gridwise.Rules;
using Gridwise.Rules.Slides;
using Gridwise.Rules.Words;

namespace Gridwise.Press.Kinds.QuoteSlide;

/// <summary>Sayings whose letters wait above their columns. The longer one is, the deeper its columns.</summary>
public sealed class PrintedQuoteSlide : CardKind<Saying>
{
    /// <summary>Sayings of so many letters are gentle, and demanding.</summary>
    private const int Short = 26, Long = 46;

    /// <summary>How far a saying's hardness may be from what the page wants.</summary>
    private const double Near = 0.25;

    private const int PerMonth = 25;

    /// <summary>A saying is laid out so often before another one comes.</summary>
    private const int Layouts = 200;

    private static readonly LaidOut<Deck<Saying>> sayings = new(() => new("sayings", WordStock.Sayings, static saying => Saying.LettersOf(saying.Text), PerMonth));

    public override PuzzleType Type => PuzzleType.QuoteSlide;

    public override IReadOnlyList<PrintedSize> Sizes { get; } = [new(0, QuoteSlideContent.Columns)];

    public override string Stock => "sayings";

    protected override Deck<Saying> DeckOf(PrintedSize size) => sayings.Value;

    protected override bool Suits(Saying saying, PrintedSize size, double demand) => Math.Abs(HardnessOf(saying) - demand) < Near;

    protected override PrintedPuzzle? Print(Saying saying, PrintedSize size, PrintDesk desk)
    {
        if (Enumerable.Range(0, Layouts).Select(_ => QuoteLayout.Lay(saying.Text, desk.Random)).FirstOrDefault(static rows => rows is not null && !ShowsRude(rows)) is not { } rows) return null;
        var hardness = HardnessOf(saying);
        return new([new("Width", (long)QuoteSlideContent.Columns), new("Height", (long)rows.Length), new("Grid", QuoteSlideContent.Write(saying.Title, rows))], saying.Title, hardness)
        {
            Describe = () => new()
            {
                ["kind"] = Facts.Sign,
                ["size"] = QuoteSlideContent.Columns,
                ["difficulty"] = Difficulties.Name(hardness),
                ["solution"] = new JsonArray([.. rows.Select(static row => (JsonNode)row)]),
                ["author"] = saying.Title,
            },
        };
    }

    /// <summary>Whether a rude word can be read in the letters that wait, along a row or a column.</summary>
    private static bool ShowsRude(string[] rows)
    {
        string[] waiting = [.. QuoteSlideContent.Write("", rows).Split('\n').Skip(1).Take(rows.Length)];
        return waiting.Any(RudeWords.AreInEither) || Enumerable.Range(0, QuoteSlideContent.Columns).Any(column => RudeWords.AreInEither(string.Concat(waiting.Select(row => row[column]))));
    }

    private static double HardnessOf(Saying saying) => Math.Clamp((double)(saying.Letters - Short) / (Long - Short), 0, 1);
}
