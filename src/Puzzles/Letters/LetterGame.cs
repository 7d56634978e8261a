namespace Gridwise.Puzzles.Letters;

/// <summary>The base class of games with words. Typed letters press the keys on the screen, Backspace removes a letter, and Tab moves between words.
/// The board has the keyboard focus while a word is selected.
/// Escape moves the focus to the back button, and Tab from there to the others, until the player continues to type.</summary>
public abstract class LetterGame<TModel> : GridGame<TModel>, IKeyDown
    where TModel : PuzzleData
{
    protected WordTyping Typing { get; } = new();

    private bool atBoard = true;

    /// <summary>The cell of a letter that the player has clicked to change it, and what he has typed since.</summary>
    private int clicked = Nothing;
    private string typed = "";

    /// <summary>The keys for the letters.</summary>
    public LetterKeys Keys => field ??= Node.GetBelow<LetterKeys>()!;

    /// <summary>Whether a word is selected. If not, Escape leaves the game at once.</summary>
    protected abstract bool HasSelection { get; }

    /// <summary>Whether the next word was selected automatically after the last one was completed. Pressing Tab for that, too, then has no effect.</summary>
    protected bool HasMovedOn { get; set; }

    /// <summary>The right letter for the cell where typing continues; 0 if there is none.</summary>
    protected virtual char WantedNext => '\0';

    public void ChooseNext() => NextWord(false);

    /// <summary>Selects the next unsolved word, or the previous one.</summary>
    protected abstract void NextWord(bool backwards);

    /// <summary>Switches between the horizontal and the vertical word.</summary>
    protected virtual void Turn() { }

    /// <summary>Removes the last letter.</summary>
    protected abstract void TakeBack();

    /// <summary>Called when the player types a letter.</summary>
    protected virtual void LetterTyped(char letter)
    {
        if (Keys.FindFree(letter) is >= 0 and var key)
            Keys[key].Button.OnSubmit();
        else
            Refuse();
    }

    /// <summary>Whether the player has typed the last letter of a word so recently that he may not have seen yet that it is full.</summary>
    protected bool MayTypeOn => Clock.Now < Typing.FullSeen;

    /// <summary>Call this when the player has selected a word himself. What he types next belongs there.</summary>
    /// <param name="clicked">The cell of a letter that he has clicked to change it, if he has.</param>
    protected void WordBegins(int clicked = Nothing)
    {
        (HasMovedOn, this.clicked, typed) = (false, clicked, "");
        Typing.Begin();
    }

    /// <summary>Whether the player types a wrong word again after a click on one of its letters. If so, removes the letters that he replaces.</summary>
    protected virtual bool TypesAgain(string typed, int clicked) => false;

    /// <summary>Whether a letter could be in a word through this cell. Any other doesn't show what the player types.</summary>
    protected virtual bool MayBelong(char letter, int clicked) => Keys.Has(letter);

    public override void OnEntered()
    {
        base.OnEntered();
        atBoard = true;
    }

    public override void RedoUndoDone()
    {
        WordBegins();
        base.RedoUndoDone();
    }

    public void OnKeyDown(KeyEvent key)
    {
        key.Passed = !IsPlaying || World.Focus.Current != Node || !Take(key);
        // A helper's explanation closes by itself for all other keys.
        if (!key.Passed)
            Helpers.Select(static helper => helper.Get<HelpMessage>()).FirstOrDefault(static message => message?.IsExplaining == true)?.HideMessage();
    }

    /// <summary>Letters and words are also chosen by dragging.</summary>
    protected override bool TouchDraws => true;

    protected override void CellTapped(int cell, TouchData touch)
    {
        BackToBoard();
        // After a double click on a letter, the word can still be typed again.
        WordBegins(cell == clicked ? cell : Nothing);
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        if (atBoard && World.Focus.Current is null && IsPlaying && IsInFront)
            World.Focus.Current = Node;
    }

    protected override void TakeKeys(InputState input)
    {
        if (input.WithControl)
            return;
        foreach (var letter in input.Typed.Where(char.IsAsciiLetter).Select(char.ToUpperInvariant))
        {
            BackToBoard();
            if (clicked >= 0 && MayBelong(letter, clicked))
                TypedAfterClick(letter);
            if (Typing.RepeatsLastWord(letter, WantedNext, Clock.Now))
                continue;
            HasMovedOn = false;
            LetterTyped(letter);
        }
    }

    /// <summary>Only the second letter after a click shows whether the player types the word again. If so, the first one belongs there, too.</summary>
    private void TypedAfterClick(char letter)
    {
        typed += letter;
        if (typed.Length != 2 || !TypesAgain(typed, clicked))
            return;
        Typing.Begin();
        LetterTyped(typed[0]);
    }

    protected override void MoveCursor(int x, int y)
    {
        BackToBoard();
        WordBegins();
        base.MoveCursor(x, y);
    }

    /// <summary>Moves the keyboard focus back to the board.</summary>
    protected void BackToBoard()
    {
        atBoard = true;
        World.Focus.Current = Node;
    }

    /// <summary>Moves the keyboard focus to the buttons, starting with the back button.</summary>
    protected virtual void LeaveBoard()
    {
        atBoard = false;
        if (Node.Get<PuzzleScreen>()?.ScreenHeader?.backButton is { } wayOut)
            World.Focus.Show(wayOut.Node);
        else
            World.Focus.Current = null;
    }

    private bool IsPlaying => Model is not null && !RenderingForTexture && !announcedCompleted && World.Pointers.IsReachable(Node);

    private bool Take(KeyEvent key)
    {
        switch (key.Key)
        {
            case Key.Tab:
                if (!HasMovedOn || key.Shift)
                    NextWord(key.Shift);
                WordBegins();
                return true;
            case Key.Space when !key.Repeat:
                Turn();
                return true;
            case Key.Backspace or Key.Delete:
                if (Typing.TakeBack(Clock.Now))
                    TakeBack();
                (HasMovedOn, clicked, typed) = (false, Nothing, "");
                return true;
            case Key.Escape when HasSelection && IsInFront:
                LeaveBoard();
                return true;
            default:
                return false;
        }
    }
}
