using System.Text.Json.Nodes;
using Gridwise.Rules;
using Gridwise.Rules.CrossSum;

namespace Gridwise.Press.Kinds.CrossSum;

/// <summary>Cross sums that can be solved without guessing. All intermediate results are whole numbers.</summary>
public sealed class PrintedCrossSum : PrintedKind
{
    /// <summary>How close a board's hardness has to be to the page's demand, and how many boards are generated to get there.</summary>
    private const double Near = 0.12;
    private const int Draws = 8;

    private const string Signs = "+-x/";

    public override PuzzleType Type => PuzzleType.CrossSum;

    public override IReadOnlyList<PrintedSize> Sizes { get; } = [new(0, CrossSumContent.Side)];

    public override PrintedPuzzle Print(PrintedSize size, PrintContext desk)
    {
        var (packed, hardness) = Draw(desk.Random);
        for (var draw = 1; draw < Draws && Math.Abs(hardness - desk.Demand) > Near; draw++)
        {
            var other = Draw(desk.Random);
            if (Math.Abs(other.Hardness - desk.Demand) < Math.Abs(hardness - desk.Demand))
                (packed, hardness) = other;
        }
        return new([new("PuzzleA", (long)(packed >> 32)), new("PuzzleB", (long)(packed & uint.MaxValue))], "", hardness)
        {
            Describe = () =>
            {
                CrossSumContent.TryRead(packed, out var digits);
                return new()
                {
                    ["size"] = size.Side,
                    ["solution"] = string.Concat(digits),
                    ["lines"] = new JsonArray([
                        .. CrossSumContent
                            .Lines(packed, digits)
                            .Select(static line => (JsonNode)$"{Signs[(int)line.FirstSign]}{Signs[(int)line.SecondSign]}={line.Total}"),
                    ]),
                };
            },
        };
    }

    private static (ulong Packed, double Hardness) Draw(SeededRandom random)
    {
        byte[] digits = [1, 2, 3, 4, 5, 6, 7, 8, 9];
        var signs = new Operator[CrossSumContent.Signs];
        while (true)
        {
            random.Mix<byte>(digits);
            for (var sign = 0; sign < signs.Length; sign++)
                signs[sign] = (Operator)random.Next(Signs.Length);
            if (!signs.AsSpan().ContainsAnyExcept(signs[0]) || signs.AsSpan().IndexOfAny(Operator.multiply, Operator.divide) < 0)
                continue;

            var packed = CrossSumContent.Write(digits, signs);
            var lines = CrossSumContent.Lines(packed, digits);
            if (
                !lines.All(line =>
                    line.Total > 0 && SumLine.IsWhole(digits[line.First], line.FirstSign, digits[line.Second], line.SecondSign, digits[line.Last])
                )
            )
                continue;

            var reader = new SumReader(lines);
            if (reader.Solve())
                return (packed, reader.Hardness);
        }
    }
}
