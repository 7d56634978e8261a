namespace Gridwise.Puzzles.WordSearch;

/// <summary>A letter of a word search or word snake. The board paints it.</summary>
public sealed class WordsearchLetter : IGridCell
{
    private const float Grays = 1.4f, PulseTime = 0.5f, Turns = 0.3f;

    private static readonly Color GrayLetter = Color.Bytes(204, 204, 204);

    private Glide gray, end, found, pulse;

    public char Letter { get; private set; }

    /// <summary>Nothing stands here, and no path leads over it.</summary>
    public bool Blank => Letter == Rules.WordSearch.WordSnakeContent.Blank;

    /// <summary>Marked as the first letter of a word.</summary>
    public bool IsStart { get; set; }

    /// <summary>It belongs to a word that has been traced.</summary>
    public bool Found => found.Goal > 0;

    public Color Color => Color.Lerp(Color.Lerp(Color.Lerp(IsStart ? Color.White : Theme.Ink, GrayLetter, gray.Value), Theme.Wrong, end.Value), Color.White, found.Value);

    public float Swelling => 0.5f * MathF.Sin(MathF.PI * pulse.Value);

    /// <summary>The letters of a worked board, without the signs before them.</summary>
    public static WordsearchLetter[] Read(IEnumerable<string> signs) => [.. signs.Select(static sign =>
    {
        var letter = new WordsearchLetter();
        letter.Setup(sign[^1]);
        return letter;
    })];

    /// <summary>Stands for another cell, with nothing on its way.</summary>
    public void Setup(char letter)
    {
        (Letter, IsStart) = (letter, false);
        gray.Set(0);
        end.Set(0);
        found.Set(0);
        pulse.Set(0);
    }

    /// <summary>No word needs it.</summary>
    public void GrayOut(bool animate) => gray.To(1, animate ? Grays : 0);

    /// <summary>Shows it as the last letter of a word, until that is found.</summary>
    public void ShowEnd(bool shown)
    {
        if (shown && end.Goal < 1) letterPulse(0);
        end.To(shown ? 1 : 0, Turns);
    }

    /// <summary>It lies on the line of a traced word from now on.</summary>
    public void SnakeFound(float delay, bool animate)
    {
        found.To(1, animate ? Turns : 0, animate ? delay : 0);
        if (animate) letterPulse(delay);
    }

    public void letterPulse(float delay)
    {
        pulse.Set(0);
        pulse.To(1, PulseTime, delay);
    }

    /// <summary>A letter can't be wrong.</summary>
    public void ShowError(float delay) { }

    public void Wave(float delay) => letterPulse(delay);

    public bool Step(float frameTime) => gray.Step(frameTime) | end.Step(frameTime) | found.Step(frameTime) | pulse.Step(frameTime);
}
