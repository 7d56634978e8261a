using Gridwise.Puzzles.Letters;

namespace Gridwise.Quiz;

/// <summary>The quiz in which the player completes a word from a row of letters.</summary>
public sealed class MissingLettersSnippetUI : SnippetQuiz
{
    public const int LongestWord = 14;
    public const int MostKeys = 16;

    private const int KeysInARow = 8;
    private const float WidestSlot = 112;
    private const float SlotGap = 12;

    // Set by the scene.
    public Text Clue { get; set; } = null!;
    public CanvasGroup Tools { get; set; } = null!;
    public Node Incorrect { get; set; } = null!;
    public LetterKeys Keys { get; set; } = null!;
    public RectTransform Word { get; set; } = null!;
    public IReadOnlyList<MissingLetterUI> Slots { get; set; } = [];

    /// <summary>The word. Lower-case letters are missing.</summary>
    public string Answer { get; private set; } = "";

    private IEnumerable<MissingLetterUI> Letters => Slots.Take(Answer.Length);

    /// <param name="solution">The word, and on a second line additional letters for the keys.</param>
    public void Show(string question, string solution)
    {
        Open();
        Clue.Value = Text.Escape(question);
        Tools.StopRoutines();
        Tools.Alpha = 1;
        Incorrect.Active = false;
        var lines = solution.Split('\r');
        if (lines.Length != 2 || lines[0].Length is 0 or > LongestWord || !(lines[0] + lines[1]).All(char.IsAsciiLetter))
        {
            // The quiz is invalid and can't be solved, so count it as solved.
            DailyPageScreen.instance?.CompletedSnippet();
            Clicked_Close();
            return;
        }
        Answer = lines[0];
        LayKeys(lines[1]);
        LayWord();
        Clicked_Restart();
    }

    public void Clicked_Letter(int whichButton)
    {
        if (Letters.FirstOrDefault(static slot => slot.Letter == 0) is not { } open)
            return;
        Incorrect.Active = false;
        Sfx.Play("SelectLetter");
        open.AddLetter(Keys[whichButton].SelectedLetter, whichButton);
        Keys[whichButton].ButtonInteraction(false);
        PointAtFirstBlank();
        if (Letters.Any(static slot => slot.Letter == 0))
            return;
        if (string.Concat(Letters.Select(static slot => slot.Letter)) == Answer.ToUpperInvariant())
            Completed();
        else
        {
            Sfx.Play("PuzzleIncorrectWord");
            Incorrect.Active = true;
        }
    }

    /// <summary>Returns a letter from the word to its key.</summary>
    public void Clicked_Slot(MissingLetterUI slot)
    {
        if (!slot.HasAssignedLetter)
            return;
        Sfx.Play("SelectLetter");
        Incorrect.Active = false;
        Keys[slot.AssignedKey].ButtonInteraction(true);
        slot.Clear();
        PointAtFirstBlank();
    }

    public void Clicked_Undo()
    {
        if (Letters.LastOrDefault(static slot => slot.HasAssignedLetter) is { } last)
            Clicked_Slot(last);
    }

    public void Clicked_Restart()
    {
        foreach (var slot in Letters)
            Clicked_Slot(slot);
        PointAtFirstBlank();
    }

    public void Clicked_Solve()
    {
        for (var i = 0; i < Answer.Length; i++)
            if (char.IsAsciiLetterLower(Answer[i]))
                Slots[i].AddLetter(char.ToUpperInvariant(Answer[i]), MissingLetterUI.NoKey);
        Completed();
    }

    protected override void Typed(char character)
    {
        if (Keys.FindFree(character) is >= 0 and var key)
            Keys[key].Button.OnSubmit();
    }

    protected override void TakeBack() => Clicked_Undo();

    /// <summary>Shows the letters of the word and the additional ones as keys, in an order that is always the same.
    /// Letters already shown in the word can't be pressed.</summary>
    private void LayKeys(string further)
    {
        var letters = (Answer + further.ToLowerInvariant()).Take(MostKeys).ToArray();
        new SeededRandom(1).Mix<char>(letters);
        Keys.Show(new string(letters).ToUpperInvariant(), letters.Length > KeysInARow ? 2 : 1);
        for (var key = 0; key < letters.Length; key++)
            Keys[key].ButtonInteraction(char.IsAsciiLetterLower(letters[key]));
    }

    private void LayWord()
    {
        var width = Math.Min(WidestSlot, (Word.Width + SlotGap) / Answer.Length - SlotGap);
        var left = (Word.Width - Answer.Length * (width + SlotGap) + SlotGap) / 2;
        for (var i = 0; i < Slots.Count; i++)
        {
            Slots[i].Node.Active = i < Answer.Length;
            if (i >= Answer.Length)
                continue;
            Slots[i].Rect.Place(left + i * (width + SlotGap), 0, width, Word.Height);
            if (char.IsAsciiLetterUpper(Answer[i]))
                Slots[i].SetFixedLetter(Answer[i]);
            else
                Slots[i].Clear();
        }
    }

    private void PointAtFirstBlank()
    {
        var next = Letters.FirstOrDefault(static slot => slot.Letter == 0);
        foreach (var slot in Letters)
            slot.Select(slot == next);
    }

    private void Completed()
    {
        Sfx.Play("SelectWord");
        Incorrect.Active = false;
        foreach (var slot in Letters)
        {
            slot.Select(false);
            slot.Settle();
        }
        Tools.Run(Animations.FadeOutCanvas(Tools, 0, 0.25f));
        CompleteAfter(1.5f);
    }
}
