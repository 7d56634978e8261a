using Gridwise.Rules;

namespace Gridwise.Press.Kinds.Crossword;

/// <summary>The large one.</summary>
public sealed class PrintedChallenger() : CrosswordPress(2, 13)
{
    public override PuzzleType Type => PuzzleType.Crossword_Challenger;
}
