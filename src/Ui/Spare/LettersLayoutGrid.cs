namespace Gridwise.Ui.Spare;

/// <summary>A grid of letters. An incomplete last row is aligned like the others.</summary>
public sealed class LettersLayoutGrid : GridGroup
{
    public LettersLayoutGrid() => AlignsEachRow = true;
}
