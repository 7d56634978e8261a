using Gridwise.Rules.Words;

namespace Gridwise.Puzzles.Letters;

/// <summary>Entering letters, rewards for right words, and the paid helpers.</summary>
public abstract partial class WordGame<TModel>
{
    /// <summary>The words that have been rewarded, or were complete without the player's work.</summary>
    private readonly HashSet<WordRun> rewarded = [];

    /// <summary>Whether all words are rewarded again if the player restarts a solved puzzle.
    /// If not, only those that crossing words have completed are.</summary>
    protected virtual bool PaysAgain => false;

    /// <summary>The delay until a wrong word is shown, and the time between its letters.</summary>
    protected virtual (float Delay, float Step) ErrorTimes => (0, 0.05f);

    /// <summary>The seconds until the first letter of a found word pulses, and the time between its letters.</summary>
    protected virtual (float Delay, float Step) PulseTimes => (0.2f, 0.05f);

    /// <summary>The seconds in which an error mark appears and disappears, and in which its letter gets its ink back.</summary>
    protected virtual (float Comes, float Goes, float Inks) MarkTimes => (0.4f, 0.3f, 0.4f);

    protected virtual string TakenBackSound => "SelectWord";

    /// <summary>Pays for the words; set by the scene.</summary>
    public WordCoins? Coins { get; set; }

    /// <summary>Called when a key is pressed. Puts its letter into the next open cell, unless the word is full.</summary>
    public void SelectLetterClicked(int key) => Write(key, false);

    private void BeginAnew(TModel model, WordEntry entry)
    {
        if (model.IsWordCorrect(entry.Word))
            return;
        model.AddUndo(false);
        DropLetters(model);
        model.Select(entry.Word);
        ShowEntry(model, true);
    }

    protected override bool TypesAgain(string typed, int clicked)
    {
        if (Model is not { Entry: { } entry } model)
            return false;
        if (WordTyping.FindPart(typed, entry.PlaceOf(clicked), model.SolutionOf(entry.Word), Written(model, entry)) is not { } part)
            return false;
        for (var place = part.Start; place <= part.End; place++)
            if (entry[place] != 0)
                TakeBack(model, place);
        entry.GoTo(part.Start);
        return true;
    }

    /// <summary>If the player has swapped two letters and corrects one of them, moves the other one to its place, too.</summary>
    private void SwapBack(TModel model, WordEntry entry, char letter)
    {
        var (place, solution) = (entry.Next, model.SolutionOf(entry.Word));
        // The key of the letter that he has removed here. It is disabled if he has used it again.
        if (letter != solution[place] || entry.KeyAt(place) is not (>= 0 and var key) || !Keys[key].isInteractable)
            return;
        var removed = Keys[key].SelectedLetter;
        var swapped = Enumerable.Range(0, entry.Length).FirstOrDefault(at => entry[at] == letter && solution[at] == removed, Nothing);
        if (swapped < 0 || letter == removed)
            return;
        TakeBack(model, swapped);
        Write(key, false);
        entry.GoTo(place);
        // The player hasn't typed the letter that was moved.
        Typing.Begin();
        Typing.SwappedBack = removed;
    }

    /// <summary>What is in the selected word. Letters that can't change are small.</summary>
    private static string Written(TModel model, WordEntry entry) =>
        string.Concat(model.SolutionOf(entry.Word).Select((letter, place) => entry.IsDone(place) ? char.ToLowerInvariant(letter) : entry[place]));

    private void Write(int key, bool given)
    {
        if (Model is not { Entry: { IsFull: false } entry } model)
            return;
        model.AddUndo(false);
        Sfx.Play("SelectLetter");
        var (cell, letter) = (entry.NextCell, Keys[key].SelectedLetter);
        if (given)
            model.Reveal(cell);
        else
            Typing.Enter(letter);
        entry.Put(letter, key);
        letters[cell].SetLetterAnim(letter, given ? LetterForm.Revealed : LetterForm.Written);
        Keys[key].ButtonInteraction(false);
        if (model.IsEntryRight)
            WordFound(model, entry.Word);
        else
        {
            Light(model, true);
            if (given)
                RewardCrossings(model, [cell]);
            if (entry.IsFull)
                ShowWrong(entry);
        }
        UpdateHelperButtons();
    }

    private void ShowWrong(WordEntry entry)
    {
        var (delay, step) = ErrorTimes;
        CallLater(SoundWrong, delay);
        for (var place = 0; place < entry.Length; place++)
            letters[entry.Word.Cells[place]].ShowError(delay + step * place);
    }

    private void HideErrors(WordEntry entry)
    {
        StopTimer(SoundWrong);
        foreach (var cell in entry.Word.Cells)
            letters[cell].HideError();
    }

    private static void SoundWrong() => Sfx.Play("IncorrectAnswer");

    protected override void TakeBack()
    {
        if (Model is { Entry: { Last: >= 0 and var last } } model)
            TakeBack(model, last);
    }

    private void TakeBack(TModel model, int place)
    {
        var entry = model.Entry!;
        Sfx.Play(TakenBackSound);
        model.AddUndo(false);
        HideErrors(entry);
        letters[entry.Word.Cells[place]].SetPlayerLetterImage('\0');
        Keys[entry.KeyAt(place)].ButtonInteraction(true);
        entry.TakeBack(place);
        Light(model, true);
        UpdateHelperButtons();
    }

    // Rewards

    private void WordFound(TModel model, WordRun word)
    {
        model.SetFound(word);
        ShowEntry(model, true);
        if (rewarded.Add(word) && (PaysAgain || !model.Awarded))
            Reward(model, word);
        else
            Pulse(word);
        RewardCrossings(model, word.Cells);
        CheckCompletion();
    }

    /// <summary>Rewards the crossing words that new permanent letters have completed, in the order of these letters.</summary>
    private void RewardCrossings(TModel model, IReadOnlyList<int> cells)
    {
        foreach (var word in cells.SelectMany(cell => model.Words.Where(word => word.Cells.Contains(cell))))
            if (model.IsWordCorrect(word) && rewarded.Add(word))
                Reward(model, word);
    }

    private void Reward(TModel model, WordRun word)
    {
        Save();
        Coins!.Pay(PriceKind, puzzleType, puzzleID, model.PlaceOf(word), Board.Rect.FromDrawing(Board.MiddleOf(word.Start)), () => Pulse(word), model.Awarded);
    }

    private void Pulse(WordRun word)
    {
        var (delay, step) = PulseTimes;
        for (var place = 0; place < word.Cells.Count; place++)
            letters[word.Cells[place]].letterPulse(delay + step * place);
    }

    // Paid helpers

    protected override bool CanHelp(HelpButton helper) =>
        Model is { Entry: { IsFull: false } entry } model && (helper != helpButton_RemoveWrongLetters || !model.HasOnlyOwnLetters(entry.Word));

    public void Clicked_RevealLetter()
    {
        Sfx.Play("ButtonForward");
        UseHelper(helpButton_RevealNextLetter!, Reveal);
    }

    /// <summary>Removes the wrong letters from the row of the selected word. The player's own letters stay in place.</summary>
    public void Clicked_RemoveWrongLetters()
    {
        Sfx.Play("ButtonForward");
        UseHelper(helpButton_RemoveWrongLetters!, model =>
        {
            if (model.Entry is not { } entry || model.HasOnlyOwnLetters(entry.Word))
                return false;
            DropLetters(model);
            model.RemoveExcessLetters(entry.Word);
            model.Select(entry.Word);
            ShowKeys(model, model.Entry);
            for (var place = 0; place < entry.Length; place++)
            {
                if (entry[place] == 0 || Keys.FindFree(entry[place]) is not (>= 0 and var key))
                    continue;
                model.Entry.GoTo(place);
                model.Entry.Put(entry[place], key);
                Keys[key].ButtonInteraction(false);
            }
            model.Entry.GoTo(0);
            ShowEntry(model, true);
            if (model.Entry.IsFull)
                ShowWrong(model.Entry);
            return true;
        });
    }

    /// <summary>Reveals the next letter. If the player has used it in a wrong place of the word, it is taken from there,
    /// and that cell is filled next.</summary>
    private bool Reveal(TModel model)
    {
        if (model.Entry is not { IsFull: false } entry)
            return false;
        var (next, letter, misplaced) = (entry.Next, model.GetSolutionLetter(entry.NextCell), Nothing);
        if (Keys.FindFree(letter) < 0)
        {
            misplaced = Enumerable
                .Range(0, entry.Length)
                .FirstOrDefault(place => entry[place] == letter && model.GetSolutionLetter(entry.Word.Cells[place]) != letter, Nothing);
            if (misplaced < 0)
                return false;
            TakeBack(model, misplaced);
            entry.GoTo(next);
        }
        Write(Keys.FindFree(letter), true);
        if (misplaced < 0 || model.Entry != entry)
            return true;
        entry.GoTo(misplaced);
        Light(model, true);
        return true;
    }
}
