namespace Gridwise.Puzzles.WordSearch;

/// <summary>The visible state of a letter in a word search or word snake. The board paints it.</summary>
public sealed class WordsearchLetter : IGridCell
{
    private const float Grays = 1.4f;
    private const float PulseTime = 0.5f;
    private const float EndTime = 0.4f;
    private const float FoundDelay = 0.2f;

    private static readonly Color GrayLetter = Color.Bytes(204, 204, 204);

    private Glide gray;
    private Glide endSize;
    private bool isEnd;
    private Glide found;
    private Glide pulse;

    public char Letter { get; private set; }

    /// <summary>Whether the cell has no letter, so that no path goes through it.</summary>
    public bool Blank => Letter == Rules.WordSearch.WordSnakeContent.Blank;

    /// <summary>Whether it is marked as the first letter of a word.</summary>
    public bool IsStart { get; set; }

    /// <summary>Whether it belongs to a word that has been traced.</summary>
    public bool Found => found.Goal > 0;

    public Color Color => Color.Lerp(isEnd ? Theme.Wrong : Color.Lerp(IsStart ? Color.White : Theme.Ink, GrayLetter, gray.Value), Color.White, found.Value);

    public float Swelling => endSize.Value + 0.5f * MathF.Sin(MathF.PI * pulse.Value);

    /// <summary>Reads the letters of an example board, without the signs before them.</summary>
    public static WordsearchLetter[] Read(IEnumerable<string> signs) =>
        [
            .. signs.Select(static sign =>
            {
                var letter = new WordsearchLetter();
                letter.Setup(sign[^1]);
                return letter;
            }),
        ];

    /// <summary>Starts to represent another cell, and stops all animations.</summary>
    public void Setup(char letter)
    {
        (Letter, IsStart, isEnd) = (letter, false, false);
        gray.Set(0);
        endSize.Set(0);
        found.Set(0);
        pulse.Set(0);
    }

    /// <summary>Makes the letter grey, because no word needs it.</summary>
    public void GrayOut(bool animate) => gray.To(1, animate ? Grays : 0);

    /// <summary>Shows or hides the mark for the last letter of a word.</summary>
    public void ShowEnd(bool shown, bool animate = false)
    {
        isEnd = shown;
        if (!animate)
            return;
        endSize.Set(1);
        endSize.To(0, EndTime);
    }

    /// <summary>Shows that the letter belongs to a traced word.</summary>
    /// <param name="time">The time that the letter needs to change its colour. 0 to show it at once.</param>
    public void SnakeFound(float time = 0)
    {
        found.To(1, time, time > 0 ? FoundDelay : 0);
        if (time > 0)
            letterPulse(time);
    }

    public void letterPulse(float delay)
    {
        pulse.Set(0);
        pulse.To(1, PulseTime, delay);
    }

    public bool ShowsError => false;

    /// <summary>Does nothing, as letters can't be wrong.</summary>
    public void ShowError(float delay) { }

    public void Wave(float delay) => letterPulse(delay);

    public bool Step(float frameTime) => gray.Step(frameTime) | endSize.Step(frameTime) | found.Step(frameTime) | pulse.Step(frameTime);
}
