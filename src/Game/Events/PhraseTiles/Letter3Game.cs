using System.Collections;

namespace Gridwise.Events.PhraseTiles;

/// <summary>The screen on which the tiles of a fact are put in order, by dragging them or by typing the fact.</summary>
public sealed class Letter3Game(EventScreenParts parts) : EventScreen(parts)
{
    // Set by the scene.
    public Letter3Board Board { get; set; } = null!;
    public Text Question { get; set; } = null!;
    public Text tilesAppearHere { get; set; } = null!;
    public Text tilesCorrect { get; set; } = null!;

    /// <summary>The button for the reward. It slides in once the fact is complete, so that the player has time to read it.</summary>
    public Tween claimReward { get; set; } = null!;

    private PhraseWordsPlayableEvent Held => (PhraseWordsPlayableEvent)ActiveEvent!;

    public void SheetTurned()
    {
        Board.SheetTurned();
        if (ActiveEvent is not null && Board.IsLaid)
            ShowMessages();
    }

    /// <summary>Puts a released tile into a slot, from where typing and Backspace go on, or back into the tray if there is none.</summary>
    public void Drop(string letters, int slot)
    {
        var lands = Held.IsDropPermitted(letters, slot);
        if (lands)
        {
            Held.PutLettersOnBoard(letters, slot);
            Choose(slot);
        }
        Sfx.Play(lands ? "SelectWord" : "SelectLetter");
        Refresh();
    }

    /// <summary>Takes a tile out of its slot.</summary>
    public void Lift(int slot)
    {
        Held.RemoveLettersFromBoard(slot);
        Sfx.Play("SelectLetter");
        Refresh();
    }

    /// <summary>Selects the slot for typed letters. Letters that were typed for another one, but aren't a whole tile yet, are dropped.</summary>
    public void Choose(int slot) => (Board.Cursor, Board.Written) = (slot, "");

    public void Clicked_ClaimReward() => ShowReward();

    protected override bool MayClose
    {
        get
        {
            if (!Board.IsDragging)
                return true;
            Board.PutBack();
            return false;
        }
    }

    protected override void OnShow()
    {
        claimReward.Set(false);
        claimReward.Node.Active = false;
        Held.MergedWithCloud = false;
        Board.Show(Held);
        Refresh();
    }

    protected override void OnFrame()
    {
        if (ActiveEvent is null || !closeButton.Interactable)
            return;
        if (!Board.IsDragging && (Held.MergedWithCloud || Held.Completed))
        {
            Clicked_Close();
            return;
        }
        foreach (var letter in World.Input.Typed)
            Write(char.ToUpperInvariant(letter));
        var input = World.Input;
        if (input.WasPressed(Key.Tab))
            MoveCursor(1);
        if (ArrowKeys.Pressed(input, out var x, out var y))
            MoveCursor(x != 0 ? x : Board.SlotsToNextLine(y));
        if (input.WasPressed(Key.Backspace) || input.WasPressed(Key.Delete))
            TakeBack();
    }

    private void MoveCursor(int by) => Choose(Math.Clamp(Board.Cursor + by, 0, Held.TileLetters.Count - 1));

    /// <summary>Adds a typed letter. Once the slot's length is reached, the tile with these letters is placed, if the player has it.</summary>
    private void Write(char letter)
    {
        if (!char.IsAsciiLetterOrDigit(letter))
            return;
        if (Board.Cursor < 0 || Held.Placed[Board.Cursor] is not null)
        {
            var next = Array.FindIndex(Held.Placed, Math.Max(0, Board.Cursor), static letters => letters is null);
            Choose(next < 0 ? Array.IndexOf(Held.Placed, null) : next);
        }
        if (Board.Cursor < 0)
            return;
        Board.Written += letter;
        var (letters, slot) = (Board.Written, Board.Cursor);
        if (letters.Length < Held.TileLetters[slot].Length)
            return;
        Board.Written = "";
        var isHere = Held.TilesWaitingToBePlaced.Contains(letters);
        if (isHere)
            Drop(letters, slot);
        else
            Sfx.Play("PuzzleIncorrectWord");
        // A tile that isn't won yet leaves its slot open, so that the rest of the sentence doesn't move up.
        if ((isHere || Held.CanBeWon(letters)) && slot + 1 < Held.TileLetters.Count)
            Board.Cursor = slot + 1;
    }

    private void TakeBack()
    {
        if (Board.Written.Length > 0)
            Board.Written = Board.Written[..^1];
        else if (Board.Cursor >= 0)
        {
            if (Held.Placed[Board.Cursor] is null && Board.Cursor > 0)
                Board.Cursor--;
            Lift(Board.Cursor);
        }
    }

    /// <summary>Shows the progress, and in an empty tray a text about it.</summary>
    public void ShowMessages()
    {
        var (held, total) = (Held, Held.TileLetters.Count);
        var placed = held.Placed.Count(static letters => letters is not null);
        var found = placed + held.TilesWaitingToBePlaced.Count;
        tilesCorrect.Value = found == total ? StringTable.Get("event_correct", held.CorrectTiles) : "";
        // On the wide sheet, the two texts share one place.
        Question.Node.Active = !WideSheet.IsShown || tilesCorrect.Value.Length == 0;
        tilesAppearHere.Value =
            Board.TilesInTray > 0 ? ""
            : found < total ? StringTable.Get(total - found == 1 ? "event_tray.one" : "event_tray.more", total - found)
            : StringTable.Get(
                placed < total ? "event_tray.empty"
                : held.Completed ? "event_tray.right"
                : "event_tray.wrong"
            );
    }

    private void Refresh()
    {
        Board.Repaint();
        ShowMessages();
        if (Held.Completed && closeButton.Interactable)
            Run(Reveal());
    }

    private IEnumerator Reveal()
    {
        EndPlay();
        Sfx.Play("PuzzleCompleteJingle");
        yield return Wait.Seconds(1);
        yield return Animations.Steps(0.04f * Held.TileLetters.Count, share => Board.Solved = share);
        yield return Wait.Seconds(0.5f);
        claimReward.Node.Active = true;
        claimReward.Open();
    }
}
