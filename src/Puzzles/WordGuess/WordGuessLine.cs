using Gridwise.Rules.WordGuess;

namespace Gridwise.Puzzles.WordGuess;

/// <summary>A line of squares: a guess, or the word that is being typed.</summary>
public sealed class WordGuessLine : IBoardPart
{
    /// <summary>The seconds from one square to the next when a guess turns over.</summary>
    public const float FlipStep = 0.3f;

    private const float FadeTime = 0.1f;
    private const float ShakeTime = 0.5f;

    private readonly WordGuessCell[] cells = [.. Enumerable.Range(0, Guess.Longest).Select(static _ => new WordGuessCell())];
    private Glide alpha = new(1);
    private Glide shake;

    public int Length { get; private set; }

    public float Alpha => alpha.Value;

    /// <summary>How far the line has moved to the side while it shakes, in canvas units.</summary>
    public float Offset => 20 * MathF.Sin(6 * MathF.PI * shake.Value) * (1 - shake.Value);

    public WordGuessCell this[int place] => cells[place];

    private IEnumerable<int> Places => Enumerable.Range(0, Length);

    /// <summary>Shows a text. Its lower-case letters are locked.</summary>
    public void BuildLine(int length, string? text, float opacity)
    {
        Length = length;
        shake.Set(0);
        alpha.Set(opacity);
        foreach (var place in Places)
        {
            cells[place].Setup();
            if (text is null || text[place] == ' ')
                continue;
            cells[place].EnteredLetter(text[place], false);
            cells[place].Locked = char.IsAsciiLetterLower(text[place]);
        }
    }

    /// <summary>Shows the marks of a guess, one square after the other.</summary>
    public void colorLine(string guess, string solution, bool animate)
    {
        HideCursor();
        var marks = Guess.Mark(guess, solution);
        foreach (var place in Places)
            cells[place].Show(marks[place], animate, animate ? place * FlipStep : 0);
    }

    public void SetAlpha(float opacity, float delay) => alpha.To(opacity, FadeTime, delay);

    public void ShakeLine()
    {
        shake.Set(0);
        shake.To(1, ShakeTime);
    }

    /// <summary>Moves the cursor to the first open square from a position on. After the end of the line, continues at its start.</summary>
    public void ShowCursor(bool animate, int from = 0)
    {
        var next = Places.Cast<int?>().OrderBy(place => place < from).FirstOrDefault(place => cells[place!.Value].IsBlank);
        foreach (var place in Places)
            cells[place].ShowCursor(place == next, animate);
    }

    public void HideCursor(int ignore = -1)
    {
        foreach (var place in Places)
            cells[place].ShowCursor(place == ignore, true);
    }

    public int GetCursorPosition() => Array.FindIndex(cells, 0, Length, static cell => cell.Selected);

    /// <summary>Whether every square has a letter.</summary>
    public bool CanSubmit() => Places.All(place => !cells[place].IsBlank);

    public bool AllRevealed() => Places.All(place => cells[place].Locked);

    public void Blank()
    {
        foreach (var place in Places)
            cells[place].SetBlank();
        ShowCursor(true);
    }

    public bool Step(float frameTime)
    {
        var changed = alpha.Step(frameTime) | shake.Step(frameTime);
        foreach (var cell in cells)
            changed |= cell.Step(frameTime);
        return changed;
    }
}
