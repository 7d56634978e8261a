using Gridwise.Rules;

namespace Gridwise.Press.Kinds.Crossword;

/// <summary>The large crossword.</summary>
public sealed class PrintedChallenger() : CrosswordPress(2, 13)
{
    public override PuzzleType Type => PuzzleType.Crossword_Challenger;
}
