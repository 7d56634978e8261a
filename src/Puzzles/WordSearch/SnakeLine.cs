namespace Gridwise.Puzzles.WordSearch;

/// <summary>The line over the cells of a found word.</summary>
public sealed class SnakeLine(PuzzleData_Wordsearch.Solution word, Color color) : IBoardPart
{
    private const float Comes = 0.5f;

    private Glide shown = new(1);

    public PuzzleData_Wordsearch.Solution Word => word;

    public Color Color => color;

    /// <summary>The first cell of the next word if that has been found, too. The line then continues to it.</summary>
    public int? Next { get; set; }

    public float Alpha => WordSnakeBoard.TracedAlpha + (1 - WordSnakeBoard.TracedAlpha) * shown.Value;

    /// <summary>Fades in from the look of the line that the player has drawn.</summary>
    public void Come()
    {
        shown.Set(0);
        shown.To(1, Comes);
    }

    public bool Step(float frameTime) => shown.Step(frameTime);
}
