using Gridwise.Rules;

namespace Gridwise.Press.Kinds.Crossword;

/// <summary>The regular crossword.</summary>
public sealed class PrintedCrossword() : CrosswordPress(1, 11)
{
    public override PuzzleType Type => PuzzleType.Crossword;
}
