using Gridwise.Rules;

namespace Gridwise.Press.Kinds.Crossword;

/// <summary>The small, diamond-shaped crossword.</summary>
public sealed class PrintedDiamond() : CrosswordPress(0, 9)
{
    public override PuzzleType Type => PuzzleType.Crossword_Diamond;
}
