using Gridwise.Rules;
using Gridwise.Rules.Kakuro;

namespace Gridwise.Press.Kinds.Kakuro;

/// <summary>Kakuro from 6 to 15 places wide, each solved without guessing.</summary>
public sealed class PrintedKakuro : PrintedKind
{
    public override PuzzleType Type => PuzzleType.Kakuro;

    public override IReadOnlyList<PrintedSize> Sizes { get; } = [new(0, 6), new(0, 8), new(1, 10), new(2, 12), new(2, 15)];

    public override bool Graded => true;

    public override PrintedPuzzle Print(PrintedSize size, PrintDesk desk)
    {
        // The smallest board has no room for long runs, and gentle ones no need of them; the largest is hard to cut without.
        var longest = size.Side == 6 || desk.Demand < 0.34 && size.Side < 15 ? 4 : 5;
        KakuroShape shape;
        SumFiller filler;
        do
        {
            shape = KakuroLayout.Draw(size.Side, longest, desk.Random);
            filler = new SumFiller(shape, desk.Random);
        }
        while (!filler.Fill());
        filler.Tune(desk.Demand);

        var (digits, hardness) = (filler.Digits, filler.Hardness);
        return new([new("Width", (long)shape.Columns), new("Height", (long)shape.Rows), new("Difficulty", (long)Difficulties.Class(hardness)), new("Grid", KakuroContent.Write(shape, digits))], "", hardness)
        {
            Describe = () => new()
            {
                ["kind"] = Facts.Sign,
                ["size"] = size.Side,
                ["difficulty"] = Difficulties.Name(hardness),
                ["solution"] = string.Concat(digits.Select(static digit => digit == 0 ? '.' : (char)('0' + digit))),
            },
        };
    }
}
