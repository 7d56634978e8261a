namespace Gridwise.Games.Letters;

/// <summary>What games of words share: letters typed on a keyboard press the keys on the screen, Backspace takes one back, Tab leads from word to word. While a word is chosen the board has the keyboard; after Escape, Tab reaches the buttons, until the player goes on writing.</summary>
public abstract class LetterGame<TModel> : GridGame<TModel>, IKeyDown where TModel : PuzzleData
{
    private bool atBoard = true;

    /// <summary>The letters that can be pressed; set by the scene.</summary>
    public LetterKeys Keys { get; set; } = null!;

    /// <summary>Whether the player is at a word. If not, Escape leaves the game at once.</summary>
    protected abstract bool HasSelection { get; }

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
    }

    public override void OnEntered()
    {
        base.OnEntered();
        atBoard = true;
    }

    public void OnKeyDown(KeyEvent key)
    {
        key.Passed = !IsPlaying || World.Focus.Current != Node || !Take(key);
    }

    protected override void CellTapped(int cell, TouchData touch) => atBoard = true;

    protected override void OnFrame()
    {
        base.OnFrame();
        if (atBoard && World.Focus.Current is null && IsPlaying) World.Focus.Current = Node;
    }

    protected override void TakeKeys(InputState input)
    {
        if (input.WithControl) return;
        foreach (var letter in input.Typed)
        {
            if (!char.IsAsciiLetter(letter)) continue;
            BackToBoard();
            LetterTyped(char.ToUpperInvariant(letter));
        }
    }

    protected override void MoveCursor(int x, int y)
    {
        BackToBoard();
        base.MoveCursor(x, y);
    }

    /// <summary>The keys are meant for the board again, not for a button.</summary>
    protected void BackToBoard()
    {
        atBoard = true;
        World.Focus.Current = Node;
    }

    private bool IsPlaying => Model is not null && !RenderingForTexture && !announcedCompleted && World.Pointers.IsReachable(Node);

    private bool Take(KeyEvent key)
    {
        switch (key.Key)
        {
            case Key.Tab:
                NextWord(key.Shift);
                return true;
            case Key.Space when !key.Repeat:
                Turn();
                return true;
            case Key.Backspace or Key.Delete:
                TakeBack();
                return true;
            case Key.Escape when HasSelection:
                atBoard = false;
                World.Focus.Current = null;
                return true;
            default:
                return false;
        }
    }
}
