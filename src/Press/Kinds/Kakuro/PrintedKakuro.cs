using Gridwise.Rules;
using Gridwise.Rules.Kakuro;

namespace Gridwise.Press.Kinds.Kakuro;

/// <summary>Kakuro from 6 to 15 cells wide, each solvable without guessing.</summary>
public sealed class PrintedKakuro : PrintedKind
{
    public override PuzzleType Type => PuzzleType.Kakuro;

    public override IReadOnlyList<PrintedSize> Sizes { get; } = [new(0, 6), new(0, 8), new(1, 10), new(2, 12), new(2, 15)];

    public override bool Graded => true;

    public override PrintedPuzzle Print(PrintedSize size, PrintContext desk)
    {
        // The smallest board has no room for long runs; the largest may have some very long ones.
        var (usual, longest) = size.Side switch
        {
            6 => (4, 4),
            8 or 10 => (5, 5),
            12 => (5, 7),
            _ => (5, KakuroShape.LongestRun),
        };
        KakuroShape shape;
        SumFiller filler;
        do
        {
            shape = KakuroLayout.Draw(size.Side, usual, longest, desk.Random);
            filler = new SumFiller(shape, desk.Random);
        } while (!filler.Fill());
        filler.Tune(desk.Demand);

        var (digits, hardness) = (filler.Digits, filler.Hardness);
        return new(
            [
                new("Width", (long)shape.Columns),
                new("Height", (long)shape.Rows),
                new("Difficulty", (long)Difficulties.Class(hardness)),
                new("Grid", KakuroContent.Write(shape, digits)),
            ],
            "",
            hardness
        )
        {
            Describe = () =>
                new() { ["size"] = size.Side, ["solution"] = string.Concat(digits.Select(static digit => digit == 0 ? '.' : (char)('0' + digit))) },
        };
    }
}
