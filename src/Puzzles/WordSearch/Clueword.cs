namespace Gridwise.Puzzles.WordSearch;

/// <summary>A word of the list. It is struck out with an animation when it is found.</summary>
public sealed class Clueword(string word) : IBoardPart
{
    private const float Strikes = 0.35f;

    private Glide strike;

    public string Word => word;

    /// <summary>The length of the strike-through line, from 0 to 1.</summary>
    public float Struck => strike.Value;

    public void SetFound(bool found, bool animate) => strike.To(found ? 1 : 0, animate ? Strikes : 0);

    public bool Step(float frameTime) => strike.Step(frameTime);
}
