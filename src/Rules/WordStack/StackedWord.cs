namespace Gridwise.Rules.WordStack;

/// <summary>A place where a word can be read in a stack: the position of its first letter, and the step to the next one.</summary>
public readonly record struct StackedWord(int Column, int Row, int StepX, int StepY, int Length)
{
    public IEnumerable<(int Column, int Row)> Cells
    {
        get
        {
            for (var i = 0; i < Length; i++)
                yield return (Column + i * StepX, Row + i * StepY);
        }
    }
}
