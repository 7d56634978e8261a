namespace Gridwise.Puzzles.NoughtsCrosses;

/// <summary>The visible state of a cell, with its animations. The board paints it.</summary>
public sealed class ZeroOrXCell : IGridCell
{
    public const int Hole = -1;
    public const int O = 0;
    public const int X = 1;
    public const int Blank = 2;

    /// <summary>Where the symbol comes from: the player, a given one, or one that was revealed for coins.</summary>
    public const int Players = 0;
    public const int Printed = 1;
    public const int Revealed = 2;

    private const float Comes = 0.4f;
    private const float Goes = 0.3f;

    private Glide highlight;
    private Glide error;
    private Glide shown;
    private Glide wave;
    private int leaving = Blank;

    /// <summary>The cell's content: <see cref="O"/>, <see cref="X"/>, <see cref="Blank"/> or <see cref="Hole"/>.</summary>
    public int playerX { get; private set; } = Hole;

    public int fixedCell { get; private set; }

    /// <summary>The symbol to paint. This includes one that is fading out.</summary>
    public int Symbol => playerX == Blank && shown.Value > 0 ? leaving : playerX;

    public float HighlightAlpha => highlight.Value;

    public float ErrorAlpha => error.Value;

    /// <summary>The progress from 0 to 1 with which the symbol appears.</summary>
    public float Shown => shown.Value;

    public float WaveGlow => MathF.Sin(MathF.PI * wave.Value);

    public bool ShowsError => error.Goal > 0;

    /// <summary>Updates the cell from the puzzle. False for a hole.</summary>
    public bool Setup(bool startLetter, int playerLetter, bool locked)
    {
        fixedCell =
            startLetter ? Printed
            : locked ? Revealed
            : Players;
        playerX = playerLetter;
        error.Set(0);
        shown.Set(playerLetter is O or X ? 1 : 0);
        return playerLetter != Hole;
    }

    public void UpdateUI(int letter, bool animate)
    {
        HideError();
        leaving = playerX;
        playerX = letter;
        if (letter != Blank)
            shown.Set(0);
        shown.To(letter == Blank ? 0 : 1, animate ? Comes : 0);
    }

    public void Clicked(bool X) => UpdateUI(X ? ZeroOrXCell.X : O, false);

    public void Clear() => UpdateUI(Blank, false);

    /// <summary>Shows a symbol that the paid helper has revealed permanently.</summary>
    public void Reveal(bool X)
    {
        fixedCell = Revealed;
        UpdateUI(X ? ZeroOrXCell.X : O, true);
    }

    public void Highlight(bool show) => highlight.To(show ? 1 : 0, Comes);

    public void ShowError(float delay) => error.To(1, Comes, delay);

    public void HideError() => error.To(0, Goes);

    public void Wave(float delay)
    {
        wave.Set(0);
        wave.To(1, 0.5f, delay);
    }

    /// <summary>Makes this a hole, without highlights or animations.</summary>
    public void Disable()
    {
        Setup(false, Hole, false);
        highlight.Set(0);
        wave.Set(0);
    }

    public bool Step(float frameTime) => highlight.Step(frameTime) | error.Step(frameTime) | shown.Step(frameTime) | wave.Step(frameTime);
}
