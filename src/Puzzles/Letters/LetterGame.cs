namespace Gridwise.Puzzles.Letters;

/// <summary>What games of words share: letters typed on a keyboard press the keys on the screen, Backspace takes one back, Tab leads from word to word. While a word is chosen the board has the keyboard; Escape points at the way out, from where Tab reaches the other buttons, until the player goes on writing.</summary>
public abstract class LetterGame<TModel> : GridGame<TModel>, IKeyDown where TModel : PuzzleData
{
    /// <summary>Whoever writes whole words goes on at once with what stands behind the letter that finished one.</summary>
    private const double WritesOn = 1;

    private bool atBoard = true;
    private string rest = "";
    private double restEnds;

    /// <summary>The letters that can be pressed. They lie on the desk of a game that is played.</summary>
    public LetterKeys Keys => field ??= Node.GetBelow<LetterKeys>()!;

    /// <summary>Whether the player is at a word. If not, Escape leaves the game at once.</summary>
    protected abstract bool HasSelection { get; }

    /// <summary>The end of a word has just led the player to the next one. Whoever presses Tab for that as well stays there.</summary>
    protected bool HasMovedOn { get; set; }

    public void ChooseNext() => NextWord(false);

    /// <summary>Chooses the next word that isn't solved, or the one before.</summary>
    protected abstract void NextWord(bool backwards);

    /// <summary>Turns from the word across to the one down, or back.</summary>
    protected virtual void Turn() { }

    /// <summary>Takes the last letter back.</summary>
    protected abstract void TakeBack();

    /// <summary>A letter was typed.</summary>
    protected virtual void LetterTyped(char letter)
    {
        if (Keys.FindFree(letter) is >= 0 and var key) Keys[key].Button.OnSubmit();
        else Refuse();
    }

    /// <summary>A typed letter has finished a word in which these stood already, behind it.</summary>
    protected void WordEnds(string rest) => (this.rest, restEnds) = (rest, Clock.Now + WritesOn);

    public override void OnEntered()
    {
        base.OnEntered();
        atBoard = true;
    }

    public void OnKeyDown(KeyEvent key)
    {
        key.Passed = !IsPlaying || World.Focus.Current != Node || !Take(key);
    }

    protected override void CellTapped(int cell, TouchData touch)
    {
        BackToBoard();
        HasMovedOn = false;
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        if (atBoard && World.Focus.Current is null && IsPlaying && IsInFront) World.Focus.Current = Node;
    }

    protected override void TakeKeys(InputState input)
    {
        if (input.WithControl) return;
        foreach (var letter in input.Typed)
        {
            if (!char.IsAsciiLetter(letter)) continue;
            BackToBoard();
            HasMovedOn = false;
            if (!IsRest(char.ToUpperInvariant(letter))) LetterTyped(char.ToUpperInvariant(letter));
        }
    }

    private bool IsRest(char letter)
    {
        var isRest = rest.StartsWith(letter) && Clock.Now < restEnds;
        rest = isRest ? rest[1..] : "";
        return isRest;
    }

    protected override void MoveCursor(int x, int y)
    {
        BackToBoard();
        HasMovedOn = false;
        base.MoveCursor(x, y);
    }

    /// <summary>The keys are meant for the board again, not for a button.</summary>
    protected void BackToBoard()
    {
        atBoard = true;
        World.Focus.Current = Node;
    }

    /// <summary>The keyboard is for the buttons, first of all the one that leads out.</summary>
    protected virtual void LeaveBoard()
    {
        atBoard = false;
        if (Node.Get<PuzzleScreen>()?.ScreenHeader?.backButton is { } wayOut) World.Focus.Show(wayOut.Node);
        else World.Focus.Current = null;
    }

    private bool IsPlaying => Model is not null && !RenderingForTexture && !announcedCompleted && World.Pointers.IsReachable(Node);

    /// <summary>No page is read beside the board.</summary>
    private static bool IsInFront => Layers.Top is null or { Kind: LayerKind.Screen };

    private bool Take(KeyEvent key)
    {
        switch (key.Key)
        {
            case Key.Tab:
                if (!HasMovedOn || key.Shift) NextWord(key.Shift);
                HasMovedOn = false;
                return true;
            case Key.Space when !key.Repeat:
                Turn();
                return true;
            case Key.Backspace or Key.Delete:
                TakeBack();
                HasMovedOn = false;
                return true;
            case Key.Escape when HasSelection && IsInFront:
                LeaveBoard();
                return true;
            default:
                return false;
        }
    }
}
