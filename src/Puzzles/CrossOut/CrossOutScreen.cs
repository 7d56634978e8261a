namespace Gridwise.Puzzles.CrossOut;

/// <summary>The screen of cross out.</summary>
public sealed class CrossOutScreen : GameScreen<PuzzleData_CrossOut>
{
    protected override PuzzleType Kind => PuzzleType.CrossOut;
}
