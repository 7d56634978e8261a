namespace Gridwise.Puzzles.Crossword;

/// <summary>The screen of the crossword in all its sizes.</summary>
public sealed class Crossword : GameScreen<PuzzleData_Crossword>
{
    private PuzzleType kind = PuzzleType.Crossword;

    protected override PuzzleType Kind => kind;

    public override void PrepareKind(PuzzleType type, int subType) => kind = type;
}
