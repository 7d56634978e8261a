using Gridwise.Rules.Circuit;

namespace Gridwise.Puzzles.Circuit;

public sealed class CircuitKind : GameKind<PuzzleData_Circuit>
{
    public override IReadOnlyList<PuzzleType> Types => [PuzzleType.Circuit];

    public override IEnumerable<Sample<PuzzleData_Circuit>> Samples =>
        [
            new("Circuits", PuzzleType.Circuit, CircuitSamples.UnderWay, static game => ((CircuitGame)game).Touched(0, 9, 10)),
            new("Circuits with errors", PuzzleType.Circuit, CircuitSamples.Mistaken, static game =>
                game.HandlePopupButton_Continue(PopupController.WhichPopup.PuzzleErrors)
            ),
            new("Circuits, large", PuzzleType.Circuit, () => Printed(PuzzleType.Circuit, 11)),
            new("Circuits solved", PuzzleType.Circuit, () => Printed(PuzzleType.Circuit, 7), static game => game._Solve(false)),
        ];

    public override bool BuildHelp(Node board, IReadOnlyList<string[]> rows)
    {
        var columns = rows[0].Length;
        var paths = rows.SelectMany(static row => row).Select(static sign => sign[^1]).ToArray();
        var cells = paths.Select(static _ => new CircuitCell()).ToArray();
        for (var cell = 0; cell < cells.Length; cell++)
        {
            if (paths[cell] == '.')
                continue;
            var sides = Directions
                .All.Where(side =>
                    side.From(cell, columns, rows.Count) is >= 0 and var near && char.ToUpperInvariant(paths[near]) == char.ToUpperInvariant(paths[cell])
                )
                .ToArray();
            cells[cell]
                .Setup(
                    new CellData(char.ToUpperInvariant(paths[cell]) - 'A' + 1, char.IsUpper(paths[cell]), false)
                    {
                        InDir = sides.FirstOrDefault(),
                        OutDir = sides.LastOrDefault(),
                    }
                );
            cells[cell].HilightBackground(sides.Length > 0, false);
        }
        board.Add<CircuitBoard>().Show(cells, columns, rows.Count);
        return true;
    }

    protected override bool Read(PuzzleData_Circuit model, PuzzleType type, ContentRow row, byte[]? save, int completion) =>
        model.Create(row.Int("Width"), row.Int("Height"), row.Bytes("Data"), save, completion);

    protected override GameScreen<PuzzleData_Circuit> BuildScreen(Node games) => CircuitScene.Build(games);

    protected override GameView<PuzzleData_Circuit> BuildMiniature(Node games) => CircuitScene.BuildMiniature(games);
}
