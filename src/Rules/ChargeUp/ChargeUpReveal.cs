namespace Gridwise.Rules.ChargeUp;

/// <summary>Chooses the cells that are revealed at the easier difficulties: at medium, floor without a charger next to it; at easy,
/// also the outermost rows and columns.</summary>
public static class ChargeUpReveal
{
    /// <param name="solver">Has to contain the chargers and nothing else.</param>
    public static IEnumerable<int> Cells(CampsiteSolver solver, PuzzleDifficulty difficulty)
    {
        if (difficulty is not (PuzzleDifficulty.Easy or PuzzleDifficulty.Medium))
            return [];
        var easiest = solver.ComputeQuick();
        return Enumerable
            .Range(0, solver.Width * solver.Height)
            .Where(cell =>
                easiest?[cell] == (byte)CampsiteSolver.CellType.Grass
                || difficulty == PuzzleDifficulty.Easy && IsBorder(cell % solver.Width, cell / solver.Width)
            );

        bool IsBorder(int x, int y) => x == 0 || y == 0 || x == solver.Width - 1 || y == solver.Height - 1;
    }
}
