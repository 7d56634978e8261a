namespace Gridwise.Puzzles.Sudoku;

public sealed class SudokuKind : GameKind<PuzzleData_Sudoku>
{
    public override IReadOnlyList<PuzzleType> Types => [PuzzleType.Sudoku, PuzzleType.KillerSudoku];

    public override IEnumerable<Sample<PuzzleData_Sudoku>> Samples =>
        [
            new("Sudoku", PuzzleType.Sudoku, SudokuSamples.Sudoku, static game => ((SudokuGame)game).Clicked_Cell(43)),
            new("Killer Sudoku", PuzzleType.KillerSudoku, SudokuSamples.KillerSudoku, static game => ((SudokuGame)game).Clicked_Cell(38)),
        ];

    protected override bool Read(PuzzleData_Sudoku model, PuzzleType type, ContentRow row, byte[]? save, int completion) =>
        type == PuzzleType.Sudoku
            ? model.Create(row.Bytes("Grid"), row.Int("Size"), save, completion)
            : model.CreateKiller(row.Bytes("Solution"), row.Int("Size"), row.Bytes("Easy"), row.Bytes("Medium"), row.Bytes("Hard"), save, completion);

    protected override GameScreen<PuzzleData_Sudoku> BuildScreen(Node games) => SudokuScene.Build(games);

    protected override GameView<PuzzleData_Sudoku> BuildMiniature(Node games) => SudokuScene.BuildMiniature(games);
}
