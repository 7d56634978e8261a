namespace Gridwise.Ui.Spare;

/// <summary>Rows of letters: a short last one stands as the others do.</summary>
public sealed class LettersLayoutGrid : GridGroup
{
    public LettersLayoutGrid() => AlignsEachRow = true;
}
