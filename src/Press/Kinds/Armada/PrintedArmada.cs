using System.Text.Json.Nodes;
using Gridwise.Rules;
using Gridwise.Rules.Armada;

namespace Gridwise.Press.Kinds.Armada;

/// <summary>Battleships in three sizes. Easy boards can be solved from the numbers and the visible boats; harder ones also require counting the
/// fleet.</summary>
public sealed class PrintedArmada : PrintedKind
{
    /// <summary>How many boards are generated. The one closest to the page's demand is printed.</summary>
    private const int Choice = 2;

    /// <summary>How many cells are compared for each one that is revealed.</summary>
    private const int Candidates = 6;

    public override PuzzleType Type => PuzzleType.Armada;

    public override IReadOnlyList<PrintedSize> Sizes { get; } = [new(0, 7), new(1, 8), new(2, 10)];

    public override PrintedPuzzle Print(PrintedSize size, PrintContext desk) =>
        Enumerable.Range(0, Choice).Select(_ => Draw(size.Side, desk)).ToArray().MinBy(drawn => Math.Abs(drawn.Hardness - desk.Demand))!;

    private PrintedPuzzle Draw(int side, PrintContext desk)
    {
        var cells = FleetPlacer.Place(side, desk.Random);
        var countsFleet = desk.Demand >= 0.5;
        var given = new bool[cells.Length];
        foreach (var cell in ChooseGiven(new(side, side, cells, given), countsFleet, desk.Random))
            given[cell] = true;

        var sea = new ArmadaSolution(side, side, cells, given);
        var reader = new SeaReader(new(sea), countsFleet);
        reader.Read();
        var hardness = Math.Clamp((reader.Rounds - 2 + 2.0 * reader.FleetSteps) / side, 0, 1);
        return new([new("Width", (long)side), new("Height", (long)side), new("Data", ArmadaContent.Write(sea))], "", hardness)
        {
            Describe = () =>
                new()
                {
                    ["size"] = side,
                    ["rows"] = Numbers(sea.Numbers.Take(side)),
                    ["columns"] = Numbers(sea.Numbers.Skip(side)),
                    ["fleet"] = Numbers(sea.Boats.Select(boat => boat.Length).OrderDescending()),
                    ["solution"] = string.Concat(cells.Select(Letter)),
                    ["given"] = string.Concat(cells.Select((state, cell) => given[cell] ? Letter(state) : '.')),
                },
        };
    }

    /// <summary>Reveals a cell whenever the solver gets stuck, and then hides those that later ones have made unnecessary.</summary>
    private static List<int> ChooseGiven(ArmadaSolution sea, bool countsFleet, SeededRandom random)
    {
        var given = new List<int>();
        var chart = new ArmadaMarks(sea);
        while (new SeaReader(chart, countsFleet).Read() > 0)
        {
            var open = Enumerable.Range(0, sea.Count).Where(cell => chart[cell] == aCellState.Blank).ToArray();
            var best = Enumerable.Range(0, Candidates).Select(_ => open[random.Next(open.Length)]).ToArray().MinBy(cell => OpenAfter(chart, [cell]));
            chart.Reveal(best);
            given.Add(best);
        }
        var blank = new ArmadaMarks(sea);
        foreach (var cell in given.ToArray())
            if (OpenAfter(blank, given.Where(other => other != cell)) == 0)
                given.Remove(cell);
        return given;

        int OpenAfter(ArmadaMarks from, IEnumerable<int> shown)
        {
            var copy = new ArmadaMarks(from);
            foreach (var cell in shown)
                copy.Reveal(cell);
            return new SeaReader(copy, countsFleet).Read();
        }
    }

    private static JsonArray Numbers(IEnumerable<int> numbers) => [.. numbers.Select(number => (JsonNode)number)];

    private static char Letter(aCellState state) =>
        state switch
        {
            aCellState.Water => '~',
            aCellState.Buoy_Single => 'O',
            aCellState.Boat_Left => 'L',
            aCellState.Boat_Right => 'R',
            aCellState.Boat_Top => 'T',
            aCellState.Boat_Bottom => 'B',
            _ => 'M',
        };
}
