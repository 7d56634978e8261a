using System.Collections;
using Gridwise.Rules.Words;
using Gridwise.Rules.WordStack;

namespace Gridwise.Events.WordStack;

/// <summary>The screen on which the words of a stack are found, by dragging over them or by typing them.</summary>
public sealed class WordStackGame(EventScreenParts parts) : EventScreen(parts)
{
    private const float RoomForHelp = 200;
    private const float HelpAfter = 35;
    private const float ReadingTime = 3;
    private const float LettersLand = 2.2f;
    private const float FadeTime = 0.3f;

    private WordStackPuzzle activePuzzle = null!;
    private string written = "";
    private string refused = "";

    /// <summary>Whether the first typed letters were dropped, as the whole text isn't in the stack.</summary>
    private bool hasRest;

    private Routine? offerHelp;

    // Set by the scene.
    public StackBoard Board { get; set; } = null!;
    public CanvasGroup fadePuzzleCG { get; set; } = null!;
    public Text Instructions { get; set; } = null!;
    public Tween animateNeedHelp { get; set; } = null!;
    public Button needHelpButton { get; set; } = null!;
    public Button restartButton { get; set; } = null!;
    public CanvasGroup fadePuzzleCompletedCG { get; set; } = null!;
    public Text CompletedMedal { get; set; } = null!;
    public Text CompletedTitle { get; set; } = null!;
    public Text CompletedWords { get; set; } = null!;
    public Button ContinueButton { get; set; } = null!;

    public bool CanDraw => ActiveEvent is not null && !activePuzzle.Completed;

    private WordStackEvent Held => (WordStackEvent)ActiveEvent!;

    public void PlayPuzzle(WordStackEvent held, WordStackPuzzle puzzle)
    {
        if (!puzzle.CanPlay)
            return;
        activePuzzle = puzzle;
        Show(held);
    }

    /// <summary>Closes the screen if another computer has continued this stack.</summary>
    public void PuzzleRemotelyAltered(IReadOnlyCollection<WordStackPuzzle> altered)
    {
        if (ActiveEvent is not null && altered.Contains(activePuzzle))
            Clicked_Close();
    }

    /// <summary>Called when the player has selected letters. True if they are one of the words.</summary>
    public bool Drawn(StackedWord place)
    {
        if (!CanDraw)
            return false;
        var word = activePuzzle.FindWord(place);
        if (word < 0)
        {
            Refuse(string.Concat(place.Cells.Select(cell => activePuzzle.PlayerGrid.Columns[cell.Column][cell.Row])));
            return false;
        }
        written = "";
        Board.Take(word, place);
        Sfx.Play("SelectWord");
        Held.Changed();
        OfferHelp();
        if (activePuzzle.Completed)
            Run(ShowCompleted());
        return true;
    }

    /// <summary>Called when the player selects letters by pointer, or the stack begins again. Letters typed before that no longer count.</summary>
    public void DropWritten() => written = "";

    /// <summary>Shows the selected letters in place of the instructions, which disappear for good after the first word.</summary>
    public void ChosenChanged()
    {
        if (Board.AnyChosen)
            ShowInstructions();
        else
            CallLater(ShowInstructions, StackBoard.VanishTime);
    }

    public void Clicked_Info() => HelpPages.instance?.Show("WordStack");

    /// <summary>Marks the first letter of one of the words that can be found now.</summary>
    public void Clicked_NeedHelp()
    {
        // The second click of a double click would meet the button on its way out.
        needHelpButton.Interactable = false;
        animateNeedHelp.Close();
        Stop(offerHelp);
        if (activePuzzle.FindWords() is not { Count: > 0 } words)
            return;
        Board.HilightFirstLetter(words[Random.Shared.Next(words.Count)]);
        Sfx.Play("HintAdd");
    }

    /// <summary>Restarts the stack if no word can be found any more.</summary>
    public void Clicked_Restart()
    {
        Sfx.Play("SelectPuzzle");
        activePuzzle.Restart();
        Held.Changed();
        DropWritten();
        Board.Show(activePuzzle);
        OfferHelp();
    }

    public void Clicked_CompletedContinue()
    {
        if (Held.Completed)
        {
            titleT.Value = Text.Escape(Held.Title);
            ShowReward();
            return;
        }
        closeButton.Interactable = true;
        Clicked_Close();
    }

    protected override void OnShow()
    {
        written = refused = "";
        titleT.Value = Text.Escape(activePuzzle.Title);
        (fadePuzzleCG.Alpha, fadePuzzleCG.Node.Active, fadePuzzleCompletedCG.Node.Active) = (1, true, false);
        Board.Show(activePuzzle);
        ShowInstructions();
        OfferHelp();
    }

    protected override void OnHide() => Stop(offerHelp);

    protected override void OnFrame()
    {
        if (!CanDraw)
            return;
        Instructions.Rect.Shift = new(-RoomForHelp * Curve.Ease(animateNeedHelp.Progress), 0);
        // In a tall window, the help covers the stack.
        if (!World.Input.HasKeys || !World.Pointers.IsReachable(gameView))
            return;
        foreach (var letter in World.Input.Typed)
            Write(char.ToUpperInvariant(letter));
        if (written.Length > 0 && World.Input.WasPressed(Key.Backspace))
            SetWritten(written[..^1]);
        if (written.Length > 1 && World.Input.WasPressed(Key.Enter))
            TakeWritten();
    }

    /// <summary>Adds a typed letter if the text is in the stack, and takes the word once it is complete.</summary>
    private void Write(char letter)
    {
        if (!char.IsAsciiLetterUpper(letter))
            return;
        var next = written + letter;
        while (next.Length > 0 && !activePuzzle.PlayerGrid.Find(next).Any())
            next = next[1..];
        hasRest = next.Length <= written.Length || hasRest && written.Length > 0;
        if (next.Length == 0)
        {
            Sfx.Play("PuzzleIncorrectWord");
            return;
        }
        Sfx.Play("SelectLetter");
        SetWritten(next);
        if (
            !activePuzzle
                .Words.Where((word, index) => !activePuzzle.HasFoundWord(index) && word != written && word.StartsWith(written, StringComparison.Ordinal))
                .Any()
        )
            TakeWritten();
    }

    private void ShowInstructions()
    {
        Instructions.Value = refused.Length > 0 ? StringTable.Get("stack_other", refused) : StringTable.Get("stack_how");
        Instructions.Node.Active = (WideSheet.IsShown || !Board.AnyChosen) && (refused.Length > 0 || activePuzzle.WordsFound == 0);
    }

    /// <summary>Tells the player that a real word isn't one of those to find. The stack can contain such words by chance.</summary>
    private void Refuse(string letters)
    {
        if (letters.Length < activePuzzle.Words.Min(static word => word.Length) || !Lexicon.Contains(letters))
            return;
        refused = letters;
        StopTimer(Forget);
        CallLater(Forget, ReadingTime);
    }

    private void Forget()
    {
        refused = "";
        ShowInstructions();
    }

    private void SetWritten(string letters)
    {
        written = letters;
        Board.Choose(letters.Length == 0 ? null : activePuzzle.PlayerGrid.Find(letters).First());
    }

    private void TakeWritten()
    {
        var ends = Enumerable.Range(0, hasRest ? written.Length : 0).Select(start => written[start..]);
        var word = ends.FirstOrDefault(end => activePuzzle.Words.Where((word, index) => !activePuzzle.HasFoundWord(index) && word == end).Any(), written);
        Drawn(activePuzzle.PlayerGrid.Find(word).First());
    }

    private void OfferHelp()
    {
        Stop(offerHelp);
        animateNeedHelp.Close();
        var isStuck = !activePuzzle.Completed && activePuzzle.FindWords().Count == 0;
        restartButton.Node.Active = isStuck;
        if (!isStuck && !activePuzzle.Completed)
            offerHelp = Run(Offer());

        IEnumerator Offer()
        {
            yield return Wait.Seconds(HelpAfter);
            yield return Wait.Until(() => !Board.IsBusy);
            needHelpButton.Interactable = true;
            animateNeedHelp.Open();
        }
    }

    private IEnumerator ShowCompleted()
    {
        EndPlay();
        Sfx.Play("PuzzleCompleteJingle");
        yield return Wait.Seconds(LettersLand);
        (CompletedMedal.Value, CompletedTitle.Value) = (Numbers.Text(activePuzzle.Index + 1), titleT.Value);
        CompletedWords.Value = string.Join("\u00a0\u00a0·  ", activePuzzle.Words.Select(static word => word.Replace(' ', '\u00a0')));
        fadePuzzleCompletedCG.Node.Active = true;
        ContinueButton.Interactable = false;
        yield return Animations.Steps(FadeTime, share => (fadePuzzleCG.Alpha, fadePuzzleCompletedCG.Alpha) = (1 - share, share));
        fadePuzzleCG.Node.Active = false;
        yield return Wait.Seconds(1 - FadeTime);
        ContinueButton.Interactable = true;
    }
}
