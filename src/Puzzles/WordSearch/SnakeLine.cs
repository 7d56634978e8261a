namespace Gridwise.Puzzles.WordSearch;

/// <summary>The line over the cells of a traced word.</summary>
public sealed class SnakeLine(PuzzleData_Wordsearch.Solution word, Color color) : IBoardPart
{
    private const float Comes = 0.5f;

    private Glide shown = new(1);

    public PuzzleData_Wordsearch.Solution Word => word;

    public Color Color => color;

    /// <summary>The first cell of the next word, once that is found too: the line runs on below it.</summary>
    public int? Next { get; set; }

    public float Alpha => WordSnakeBoard.TracedAlpha + (1 - WordSnakeBoard.TracedAlpha) * shown.Value;

    /// <summary>Comes up out of the line that the hand has drawn.</summary>
    public void Come()
    {
        shown.Set(0);
        shown.To(1, Comes);
    }

    public bool Step(float frameTime) => shown.Step(frameTime);
}
