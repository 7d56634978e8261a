using Gridwise.Puzzles.Digits;
using Gridwise.Rules.Futoshiki;

namespace Gridwise.Puzzles.Futoshiki;

public sealed class FutoshikiKind : GameKind<PuzzleData_Futoshiki>
{
    public override IReadOnlyList<PuzzleType> Types => [PuzzleType.Futoshiki];

    public override IEnumerable<Sample<PuzzleData_Futoshiki>> Samples =>
        [
            new("Futoshiki", PuzzleType.Futoshiki, () => Begun(6), static game => ((FutoshikiGame)game).Clicked_Cell(11)),
            new("Small Futoshiki", PuzzleType.Futoshiki, () => Begun(4), static game => ((FutoshikiGame)game).Clicked_Cell(5)),
            new("Large Futoshiki", PuzzleType.Futoshiki, () => Begun(7), static game => ((FutoshikiGame)game).Clicked_Cell(24)),
        ];

    protected override bool Read(PuzzleData_Futoshiki model, PuzzleType type, ContentRow row, byte[]? save, int completion) =>
        model.Create(row.Int("Size"), row.Bytes("Grid"), save, completion);

    protected override GameScreen<PuzzleData_Futoshiki> BuildScreen(Node games) => FutoshikiScene.Build(games);

    protected override GameView<PuzzleData_Futoshiki> BuildMiniature(Node games) => FutoshikiScene.BuildMiniature(games);

    /// <summary>The signs between the cells are &lt; and > in a row, and ^ and v below it. Each points to the smaller digit.</summary>
    public override bool BuildHelp(Node board, IReadOnlyList<string[]> rows)
    {
        var side = (rows.Count + 1) / 2;
        var cells = new FutoshikiCell_hand[side * side];
        for (var cell = 0; cell < cells.Length; cell++)
        {
            var (x, y) = (cell % side * 2, cell / side * 2);
            cells[cell] = DigitDesk.ReadCell<FutoshikiCell_hand>(rows[y][x]);
            if (x + 1 < rows[y].Length)
                cells[cell].Signs |= rows[y][x + 1] switch
                {
                    "<" => Symbol.LessThan_Right,
                    ">" => Symbol.GreaterThan_Right,
                    _ => 0,
                };
            if (y + 1 < rows.Count)
                cells[cell].Signs |= rows[y + 1][x] switch
                {
                    "^" => Symbol.LessThan_Below,
                    "v" => Symbol.GreaterThan_Below,
                    _ => 0,
                };
        }
        DigitDesk.BuildHelp(board, new FutoshikiBoard(), cells, side);
        return true;
    }

    private PuzzleData_Futoshiki Begun(int side) => Printed(PuzzleType.Futoshiki, side, PuzzleDifficulty.Medium).Begun(2);
}
