using System.Text.Json.Nodes;
using Gridwise.Press.Words;
using Gridwise.Rules;
using Gridwise.Rules.Slides;

namespace Gridwise.Press.Kinds.QuoteSlide;

/// <summary>Sayings whose letters wait above their columns. The longer one is, the deeper its columns.</summary>
public sealed class PrintedQuoteSlide : PrintedKind
{
    /// <summary>Sayings of so many letters are gentle, and demanding.</summary>
    private const int Short = 26, Long = 46;

    /// <summary>How far a saying's hardness may be from what the page wants.</summary>
    private const double Near = 0.25;

    private const int PerMonth = 25, Specials = 4;

    private static readonly Lazy<Deck<Saying>> sayings = new(() => new(WordStock.Sayings, static saying => saying.Text, PerMonth, Specials));

    public override PuzzleType Type => PuzzleType.QuoteSlide;

    public override IReadOnlyList<PrintedSize> Sizes { get; } = [new(0, QuoteSlideContent.Columns)];

    public override string Stock => "sayings";

    public override PrintedPuzzle Print(PrintedSize size, PrintDesk desk) =>
        desk.Make(sayings.Value, saying => Print(saying, desk), saying => Math.Abs(HardnessOf(saying) - desk.Demand) < Near);

    private PrintedPuzzle? Print(Saying saying, PrintDesk desk)
    {
        if (QuoteLayout.Lay(saying.Text, desk.Random) is not { } rows) return null;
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

    private static double HardnessOf(Saying saying) => Math.Clamp((double)(saying.Letters - Short) / (Long - Short), 0, 1);
}
