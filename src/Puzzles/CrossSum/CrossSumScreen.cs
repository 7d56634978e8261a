namespace Gridwise.Puzzles.CrossSum;

/// <summary>The screen of cross sums.</summary>
public sealed class CrossSumScreen : GameScreen<PuzzleData_CrossSum>
{
    protected override PuzzleType Kind => PuzzleType.CrossSum;
}
