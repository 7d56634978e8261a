namespace Gridwise.Puzzles.Sudoku;

/// <summary>The screen of Sudoku and of Killer Sudoku.</summary>
public sealed class SudokuScreen : GameScreen<PuzzleData_Sudoku>
{
    /// <summary>Whether the current puzzle is a Killer Sudoku.</summary>
    public bool Killer { get; private set; }

    protected override PuzzleType Kind => Killer ? PuzzleType.KillerSudoku : PuzzleType.Sudoku;

    protected override string RecordedName => "SUDOKU";

    public override void PrepareKind(PuzzleType type, int subType) => Killer = type == PuzzleType.KillerSudoku;
}
