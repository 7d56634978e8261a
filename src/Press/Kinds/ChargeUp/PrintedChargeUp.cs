using Gridwise.Rules;
using Gridwise.Rules.ChargeUp;

namespace Gridwise.Press.Kinds.ChargeUp;

/// <summary>Charge Up in three sizes. Each board can be solved without guessing, by the same solver that the game's helper uses.</summary>
public sealed class PrintedChargeUp : PrintedKind
{
    /// <summary>How many solvable boards are generated at most to find one that is as hard as the page demands.</summary>
    private const int MostTries = 5;

    /// <summary>Limits for rows and columns without a car: they are obvious, and leave less to think about.</summary>
    private const int MostEmptyLines = 2;
    private const int MostInLarge = 3;

    private const double NearEnough = 0.1;

    public override PuzzleType Type => PuzzleType.ChargeUp;

    public override IReadOnlyList<PrintedSize> Sizes { get; } = [new(0, 8), new(1, 11), new(2, 14)];

    public override PrintedPuzzle Print(PrintedSize size, PrintContext desk)
    {
        var (columns, rows) = (Columns(size.Side), size.Side);
        var park = new CarPark(columns, rows);
        var (cells, hardness) = (Array.Empty<CellType>(), double.MaxValue);
        for (var tries = 0; tries < MostTries && Math.Abs(hardness - desk.Demand) > NearEnough; tries++)
        {
            var drawn = Hardness(Draw(park, desk.Random), rows);
            if (Math.Abs(drawn - desk.Demand) >= Math.Abs(hardness - desk.Demand))
                continue;
            // Skip boards that are almost solved at the easiest difficulty.
            if (park.OpenAtEasy() * 4 > park.Cells.Length)
                (cells, hardness) = ([.. park.Cells], drawn);
            else
                tries--;
        }
        return new([new("Width", (long)columns), new("Height", (long)rows), new("Data", ChargeUpContent.Write(cells))], "", hardness)
        {
            Describe = () =>
                new()
                {
                    ["size"] = size.Side,
                    ["columns"] = columns,
                    ["solution"] = string.Concat(
                        cells.Select(static type =>
                            type switch
                            {
                                CellType.Car => 'C',
                                CellType.Charger => '+',
                                _ => '.',
                            }
                        )
                    ),
                },
        };
    }

    private static int Columns(int rows) =>
        rows switch
        {
            8 => 6,
            11 => 8,
            _ => 10,
        };

    /// <summary>Generates boards until one can be solved, and returns its score.</summary>
    private static int Draw(CarPark park, SeededRandom random)
    {
        var cells = park.Cells.Length;
        while (true)
        {
            // Cars fill about every fifth or sixth cell.
            park.Fill(random.Next(cells * 17 / 100, cells / 5 + 1), random);
            if (park.EmptyLines <= (park.InRows.Length == 8 ? MostEmptyLines : MostInLarge) && park.CanBeSolved(out var score))
                return score;
        }
    }

    /// <summary>Converts a score to 0 (easy) to 1 (hard). The bounds are those that a tenth of all boards stay below and above.</summary>
    private static double Hardness(int score, int rows)
    {
        var (gentle, demanding) = rows switch
        {
            8 => (26, 74),
            11 => (48, 147),
            _ => (98, 236),
        };
        return Math.Clamp((double)(score - gentle) / (demanding - gentle), 0, 1);
    }
}
