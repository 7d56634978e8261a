/*
 * Connects Kakuro to the program: it reads puzzles from content rows, has KakuroScene build the
 * screen and the miniature, and offers samples and help boards. A help board needs no puzzle
 * model, as its shape and sums are worked out from the text signs and given straight to a
 * KakuroBoard.
 */
using Gridwise.Puzzles.Digits;
using Gridwise.Rules.Kakuro;

namespace Gridwise.Puzzles.Kakuro;

public sealed class KakuroKind : GameKind<PuzzleData_Kakuro>
{
    public override IReadOnlyList<PuzzleType> Types => [PuzzleType.Kakuro];

    public override IEnumerable<Sample<PuzzleData_Kakuro>> Samples => [Begun("Kakuro", 10), Begun("Small Kakuro", 6), Begun("Large Kakuro", 15)];

    protected override bool Read(PuzzleData_Kakuro model, PuzzleType type, ContentRow row, byte[]? save, int completion) =>
        model.Create(row.Int("Width"), row.Int("Height"), row.Bytes("Grid"), save, completion);

    protected override GameScreen<PuzzleData_Kakuro> BuildScreen(Node games) => KakuroScene.Build(games);

    protected override GameView<PuzzleData_Kakuro> BuildMiniature(Node games) => KakuroScene.BuildMiniature(games);

    /// <summary>A clue is the sum to the right, a backslash, and the sum below. One of the sums can be missing. # is an unused cell.</summary>
    public override bool BuildHelp(Node board, IReadOnlyList<string[]> rows)
    {
        var signs = rows.SelectMany(static row => row).ToArray();
        // The signs are joined row by row, so the length of the first row must hold for all rows.
        var shape = new KakuroShape(rows[0].Length, [.. signs.Select(static sign => sign != "#" && !sign.Contains('\\'))]);
        var shown = new KakuroBoard();
        // Only the side of a clue that has a run is parsed, so a missing sum does no harm. In
        // "16\7", 16 is for the run across and 7 for the one down.
        shown.ShowRuns(
            shape,
            [.. Enumerable.Range(0, shape.Runs.Length).Select(run => int.Parse(signs[shape.ClueOf(run)].Split('\\')[shape.IsAcross(run) ? 0 : 1]))]
        );
        DigitDesk.BuildHelp(
            board,
            shown,
            [.. signs.Select((sign, place) => shape.Types[place] == CellType.Value ? DigitDesk.ReadCell<DigitSquare>(sign) : new())],
            shape.Columns
        );
        return true;
    }

    /// <summary>A started puzzle, with a third of the digits written and an open cell selected.</summary>
    private Sample<PuzzleData_Kakuro> Begun(string name, int side)
    {
        // Filled by the first function below and read by the second, which therefore has to run
        // later. Its search starts at half the grid, such as index 50 for side 10.
        PuzzleData_Kakuro? model = null;
        return new(
            name,
            PuzzleType.Kakuro,
            () => model = Printed(PuzzleType.Kakuro, side, PuzzleDifficulty.Medium).Begun(3),
            game => ((KakuroGame)game).Clicked_Cell(Array.FindIndex(model!.Shape.Types, side * side / 2, static type => type == CellType.Value))
        );
    }
}
