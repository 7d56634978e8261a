namespace Gridwise.Rules.WordStack;

/// <summary>Where a word can be read in a stack: from its first letter on, each letter one step further.</summary>
public readonly record struct StackedWord(int Column, int Row, int StepX, int StepY, int Length)
{
    public IEnumerable<(int Column, int Row)> Cells
    {
        get
        {
            for (var i = 0; i < Length; i++) yield return (Column + i * StepX, Row + i * StepY);
        }
    }
}
