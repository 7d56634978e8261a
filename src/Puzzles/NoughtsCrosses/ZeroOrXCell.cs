namespace Gridwise.Puzzles.NoughtsCrosses;

/// <summary>A cell of noughts and crosses as it is seen. The board paints it.</summary>
public sealed class ZeroOrXCell : IGridCell
{
    public const int Hole = -1, O = 0, X = 1, Blank = 2;

    /// <summary>Whose symbol it is: the player's, a printed one, or one that was revealed for coins.</summary>
    public const int Players = 0, Printed = 1, Revealed = 2;

    private const float Comes = 0.4f, Goes = 0.3f;

    private Glide highlight, error, shown, wave;
    private int leaving = Blank;

    /// <summary>What the player sees in it: <see cref="O"/>, <see cref="X"/>, <see cref="Blank"/> or <see cref="Hole"/>.</summary>
    public int playerX { get; private set; } = Hole;

    public int fixedCell { get; private set; }

    /// <summary>The symbol to paint: also one that is fading away.</summary>
    public int Symbol => playerX == Blank && shown.Value > 0 ? leaving : playerX;

    public float HighlightAlpha => highlight.Value;

    public float ErrorAlpha => error.Value;

    /// <summary>How far the symbol has come, 0 to 1.</summary>
    public float Shown => shown.Value;

    public float WaveGlow => MathF.Sin(MathF.PI * wave.Value);

    public bool IsShowingError => error.Goal > 0;

    /// <summary>Shows a cell as the model has it; false for a hole.</summary>
    public bool Setup(bool startLetter, int playerLetter, bool locked)
    {
        fixedCell = startLetter ? Printed : locked ? Revealed : Players;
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
        if (letter != Blank) shown.Set(0);
        shown.To(letter == Blank ? 0 : 1, animate ? Comes : 0);
    }

    public void Clicked(bool X) => UpdateUI(X ? ZeroOrXCell.X : O, false);

    public void Clear() => UpdateUI(Blank, false);

    /// <summary>A symbol bought from the helper comes in for good.</summary>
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

    /// <summary>Stands still, with nothing lit.</summary>
    public void Disable()
    {
        Setup(false, Hole, false);
        highlight.Set(0);
        wave.Set(0);
    }

    public bool Step(float frameTime) => highlight.Step(frameTime) | error.Step(frameTime) | shown.Step(frameTime) | wave.Step(frameTime);
}
