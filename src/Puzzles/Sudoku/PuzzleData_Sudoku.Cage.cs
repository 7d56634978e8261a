using Gridwise.Rules.KillerSudoku;
using Gridwise.Rules.Sudoku;

namespace Gridwise.Puzzles.Sudoku;

public sealed partial class PuzzleData_Sudoku
{
    /// <summary>A cage on the board, with its position and state.</summary>
    public sealed class Cage
    {
        private readonly SudokuShape shape;

        public Cage(Gridwise.Rules.KillerSudoku.Cage printed, SudokuShape shape)
        {
            this.shape = shape;
            (Total, Cells) = (printed.Sum, printed.Cells);
            // The sum is in the first cell, as the cells are sorted row by row.
            (TotalPosX, TotalPosY) = (shape.ColumnOf(Cells[0]), shape.RowOf(Cells[0]));
            ContainedInBlock = Cells.All(cell => shape.BlockOf(cell) == shape.BlockOf(Cells[0]));
            AxisAligned =
                Cells.All(cell => shape.RowOf(cell) == TotalPosY) ? axis.Row
                : Cells.All(cell => shape.ColumnOf(cell) == TotalPosX) ? axis.Column
                : axis.None;
        }

        public enum @axis
        {
            None = 0,
            Row = 1,
            Column = 2,
        }

        public int Total { get; }

        public IReadOnlyList<int> Cells { get; }

        /// <summary>Whether every cell has a digit.</summary>
        public bool Full { get; internal set; }

        /// <summary>Whether the cage is full and its digits give the sum.</summary>
        public bool Correct { get; internal set; }

        public axis AxisAligned { get; }

        public bool ContainedInBlock { get; }

        /// <summary>The cell that shows the sum.</summary>
        public int TotalPosX { get; }

        public int TotalPosY { get; }

        public bool ContainsCell(int x, int y) => x >= 0 && x < shape.Side && y >= 0 && y < shape.Side && Cells.Contains(y * shape.Side + x);

        /// <summary>Finds the outline picture of a cell and its rotation, and the sum to show there, or 0.</summary>
        public void ComputeCageCell(int x, int y, out int style, out int rotation, out int total)
        {
            var code = CageOutline.Code(x, y, ContainsCell);
            if (!CageOutline.TryFind(code, out style, out rotation))
                World.CurrentOrNull?.Log.Info($"Didn't find setup for cell[{x},{y}] - Code = {code}");
            total = (x, y) == (TotalPosX, TotalPosY) ? Total : 0;
        }
    }
}
