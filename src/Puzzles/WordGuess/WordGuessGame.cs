using System.Numerics;
using Gridwise.Rules.Words;

namespace Gridwise.Puzzles.WordGuess;

/// <summary>The game in which the player guesses a hidden word. Each guess shows which of its letters are right.</summary>
public sealed class WordGuessGame : GameView<PuzzleData_WordGuess>
{
    /// <summary>The minimum width and height of the area that a miniature shows.</summary>
    public const float TileSide = 1140;

    private const int LinesInView = 5;

    /// <summary>How much of the line above the view is visible, as a sign that there are earlier guesses.</summary>
    private const float Peek = 44;

    /// <summary>The opacity of the empty lines below the current one.</summary>
    private static readonly float[] Waiting = [0.6f, 0.48f, 0.36f, 0.24f, 0.12f];

    private static readonly Color Blue = Color.Bytes(4, 147, 223);
    private static readonly Color Red = Color.Bytes(179, 37, 35);

    private readonly List<WordGuessLine> wordGuessLines = [];

    /// <summary>The square of the player's next letter if he also types those that are already there.</summary>
    private int nextTyped;

    private int activeLine;
    private bool eraseActive;

    public required WordGuessBoard Board { get; init; }

    // Set by the scene. Views for miniatures only have the icon.
    public IReadOnlyList<WordGuessLetterButton> keyboardLetters { get; set; } = [];
    public Node? keyboardContainer { get; set; }
    public ScrollView? scrollRect { get; set; }
    public Button? submitButton { get; set; }
    public Text? submitButtonText { get; set; }
    public Node? keyColors { get; set; }
    public Text? foundText { get; set; }

    /// <summary>Places the message below the last guess. The parameter is the distance from the centre of the view to that guess's lower edge.</summary>
    public Action<float>? LayFound { get; set; }
    public HelpButton? helpButton_HelpMe { get; set; }
    public Node? wordGuessIcon { get; set; }
    public WordGuessIcon? wordGuessIconImage { get; set; }
    public Text? wordGuessIconText { get; set; }

    public override bool CanUndo => false;

    /// <summary>After the last guess has turned over, the message stays for some seconds before the reward appears.</summary>
    protected override float CompletionDelay => PlaqueDelay + 3;

    protected override float PlaqueDelay => (Model?.PuzzleLength ?? 0) * WordGuessLine.FlipStep;

    private WordGuessLine? Active => activeLine < wordGuessLines.Count && !announcedCompleted ? wordGuessLines[activeLine] : null;

    // Player input

    /// <summary>Enters a letter at the cursor. False if the line is full.</summary>
    public bool Clicked_EnterLetter(char letter)
    {
        if (Model is not { } model || Active is not { } line)
            return false;
        if (line.GetCursorPosition() is not (var place and >= 0))
        {
            Refuse(line);
            return false;
        }
        Sfx.Play("SelectLetter");
        model.EnterLetter(place, letter, false);
        line[place].EnteredLetter(letter, true);
        nextTyped = place + 1;
        // Show the line at once if the player continues to type while the last guess is still turning over.
        line.SetAlpha(1, 0);
        line.ShowCursor(true, place);
        AfterEntry(line);
        return true;
    }

    /// <summary>Removes a letter from the current line. Its square is filled next.</summary>
    public void Clicked_Cell(int line, int place)
    {
        if (line == activeLine)
            TakeBack(place);
    }

    /// <summary>Submits a full line as a guess. If the word isn't in the dictionary, offers to delete it first.</summary>
    public void Clicked_Submit()
    {
        if (Model is not { } model || Active is not { } line)
            return;
        if (!line.CanSubmit())
        {
            Refuse(line);
            return;
        }
        if (eraseActive)
        {
            Sfx.Play("SelectLetter");
            model.BlankCurrentWord();
            line.Blank();
            nextTyped = 0;
            AfterEntry(line);
            return;
        }
        var word = model.CurrentWord.ToUpperInvariant();
        if (word != model.Solution && !Lexicon.Contains(word) && PuzzleDataManager.instance?.IsInWordGuessDictionary(word) != true)
        {
            Refuse(line);
            ShowSubmit(true, invalid: true);
            return;
        }
        Sfx.Play("SelectWord");
        model.Submit();
        line.colorLine(word, model.Solution, true);
        ShowSubmit(false);
        var turned = model.PuzzleLength * WordGuessLine.FlipStep;
        activeLine++;
        nextTyped = 0;
        CallLater(updateKeyboard, turned);
        if (!model.Completed)
        {
            while (activeLine >= wordGuessLines.Count)
                AddLine(null, 0.5f);
            Active!.SetAlpha(1, turned);
            Active.ShowCursor(true);
            Lay(ScrolledBy, Theme.PanelTime);
        }
        else
        {
            foreach (var later in wordGuessLines.Skip(activeLine))
                later.SetAlpha(0, turned);
            CallLater(ShowFound, turned);
        }
        CheckCompletion();
        UpdateHelperButtons();
    }

    /// <summary>Reveals the right letter in the most useful square.</summary>
    public void Clicked_HelpMe() => UseHelper(helpButton_HelpMe!, model =>
        {
            if (Active is not { } line || HelpedSquare(model, line) is not { } place)
                return false;
            model.EnterLetter(place, model.Solution[place], true);
            line[place].EnteredLetter(model.Solution[place], true);
            line[place].Locked = true;
            line.SetAlpha(1, 0);
            line.ShowCursor(true);
            AfterEntry(line);
            if (line.AllRevealed())
                Clicked_Submit();
            return true;
        });

    protected override void OnFrame()
    {
        if (Model is null || announcedCompleted || !HasNewKeys)
            return;
        var input = World.Input;
        // If a button has the focus, Enter presses that. Typing a letter moves the focus away from it.
        var isGuess = input.WasPressed(Key.Enter) && World.Focus.Current is null;
        foreach (var letter in input.WithControl ? "" : input.Typed)
        {
            if (!char.IsAsciiLetter(letter))
                continue;
            World.Focus.Current = null;
            LetterTyped(char.ToUpperInvariant(letter));
        }
        if (isGuess)
            Clicked_Submit();
        if (input.WasPressed(Key.Backspace) || input.WasPressed(Key.Delete))
            TakeLastBack();
        if (ArrowKeys.Pressed(input, out var x, out _) && x != 0)
            MoveCursor(x);
    }

    /// <summary>Enters a typed letter, unless it repeats one that is already in the line.</summary>
    private void LetterTyped(char letter)
    {
        if (Active is not { } line)
            return;
        if (nextTyped < line.GetCursorPosition() && line[nextTyped].Letter == letter)
            nextTyped++;
        else
            Clicked_EnterLetter(letter);
    }

    /// <summary>Shows that the input isn't possible, because the line is full or incomplete, or isn't a word.</summary>
    private void Refuse(WordGuessLine line)
    {
        Sfx.Play("ButtonBack");
        line.ShakeLine();
        ShowTyped(Theme.PanelTime);
    }

    // The board

    /// <summary>Only while the line isn't full. A full line has to be submitted or changed first.</summary>
    protected override bool CanHelp(HelpButton helper) => Active?.CanSubmit() == false;

    protected override void ShowBoard(PuzzleData_WordGuess model) { }

    protected override void ShowModel(PuzzleData_WordGuess model)
    {
        StopTimer(updateKeyboard);
        StopTimer(ShowFound);
        if (RenderingForTexture)
            ShowTile(model);
        else
        {
            Build(model, 0, LinesInView);
            // The player continues after his last letter. Before the first one, he may type the whole word, including letters from a helper.
            nextTyped = model.CurrentWord.AsSpan().LastIndexOfAnyInRange('A', 'Z') + 1;
            foundText!.Node.Active = false;
            keyboardContainer!.Active = true;
            updateKeyboard();
            Lay(0, 0);
            ShowSubmit(Active?.CanSubmit() == true);
            if (model.Completed)
                ShowFound();
        }
        Board.Show([.. wordGuessLines]);
    }

    protected override void InkChanged(PuzzleData_WordGuess model) => Board.Repaint();

    /// <summary>Draws the miniature: the last guesses, or an icon if there are none.</summary>
    private void ShowTile(PuzzleData_WordGuess model)
    {
        var untouched = model.GetTurns() == 0 && !model.Completed;
        wordGuessIcon!.Active = untouched;
        Board.Node.Active = !untouched;
        wordGuessIconImage!.Length = model.PuzzleLength;
        wordGuessIconText!.Value = StringTable.Get("WordGuess_letters", model.PuzzleLength);
        Build(model, Math.Max(0, model.GetTurns() - LinesInView), LinesInView);
        foreach (var line in wordGuessLines)
            line.HideCursor();
        // Long words are wider than the icon.
        var (side, height) = (Math.Max(TileSide, Board.LineWidth), WordGuessBoard.Margin + LinesInView * Board.LineStep);
        Rect.Size = new(untouched ? TileSide : side);
        Board.Rect.Place(0, (side - height) / 2, side, height);
    }

    /// <summary>Creates the lines: the guesses from this one on, the word that is being typed, and some empty lines below it.</summary>
    private void Build(PuzzleData_WordGuess model, int first, int fewest)
    {
        wordGuessLines.Clear();
        // If the puzzle was solved before, only the word is known, and not the guesses.
        IReadOnlyList<string> guesses =
            model is { Completed: true } && model.GetTurns() == 0
                ? [model.Solution]
                : [.. Enumerable.Range(first, model.GetTurns() - first).Select(turn => model.GetLineEntered(turn)!)];
        foreach (var guess in guesses)
            AddLine(guess, 1).colorLine(guess, model.Solution, false);
        activeLine = guesses.Count;
        if (!model.Completed && (!RenderingForTexture || guesses.Count < fewest))
            AddLine(model.CurrentWord, 1).ShowCursor(false);
        for (var waiting = 0; wordGuessLines.Count < fewest; waiting++)
            AddLine(null, model.Completed && !RenderingForTexture ? 0 : Waiting[waiting]);
    }

    private WordGuessLine AddLine(string? text, float alpha)
    {
        var line = new WordGuessLine();
        line.BuildLine(Model!.PuzzleLength, text, alpha);
        wordGuessLines.Add(line);
        Board.Show([.. wordGuessLines]);
        return line;
    }

    /// <summary>The height of the lines that are above the view.</summary>
    private float ScrolledBy => (1 - scrollRect!.NormalisedY) * Math.Max(0, Board.Rect.Height - scrollRect.Rect.Height);

    /// <summary>Adjusts the size for all lines, and scrolls from a position to the current one.</summary>
    private void Lay(float from, float seconds)
    {
        var above = wordGuessLines.Count > LinesInView ? Peek : 0;
        Board.Rect.Place(0, -from, WordGuessBoard.Width, WordGuessBoard.Margin + wordGuessLines.Count * Board.LineStep);
        scrollRect!.Rect.Size = new Vector2(WordGuessBoard.Width, WordGuessBoard.Margin + LinesInView * Board.LineStep + above);
        ShowTyped(seconds);
    }

    /// <summary>Scrolls to the current line, as the player may have looked at earlier guesses.</summary>
    private void ShowTyped(float seconds)
    {
        var view = scrollRect!;
        var foot = WordGuessBoard.Margin + Math.Min(activeLine + 1, wordGuessLines.Count) * Board.LineStep;
        var way = Math.Max(0, foot - view.Rect.Height) - ScrolledBy;
        if (Math.Abs(way) > 1)
            view.ScrollTo(view.Position + new Vector2(0, way), seconds);
    }

    private void AfterEntry(WordGuessLine line)
    {
        ShowTyped(Theme.PanelTime);
        ShowSubmit(line.CanSubmit());
        Board.Repaint();
        UpdateHelperButtons();
    }

    /// <summary>Shows the submit button in place of the legend when the line is full.</summary>
    private void ShowSubmit(bool enabled, bool invalid = false)
    {
        eraseActive = invalid;
        submitButton!.Node.Active = enabled;
        submitButtonText!.Value = StringTable.Get(invalid ? "WordGuess_invalid" : "WordGuess_submit");
        ((Panel)submitButton.Target!).Color = invalid ? Red : Blue;
        keyColors!.Active = !enabled;
    }

    private void ShowFound()
    {
        if (Model is not { } model)
            return;
        keyboardContainer!.Active = keyColors!.Active = false;
        // If the puzzle was solved before, the number of guesses is unknown.
        foundText!.Value = model.GetTurns() == 0 ? StringTable.Get("WordGuess_found.before") : StringTable.Count("WordGuess_found", model.GetTurns());
        LayFound!((Math.Min(Math.Max(model.GetTurns(), 1), LinesInView) - LinesInView / 2f) * Board.LineStep);
        foundText.Node.Active = true;
    }

    private void updateKeyboard()
    {
        foreach (var key in keyboardLetters)
            key.SetLetterStatus(Model!.GetLetterStatus(key.AssignedLetter));
    }

    private void TakeBack(int place)
    {
        if (Model is not { } model || Active is not { } line || line[place].Locked)
            return;
        Sfx.Play("SelectLetter");
        model.EnterLetter(place, ' ', false);
        line[place].SetBlank();
        line.HideCursor(place);
        // Letters from a helper are lower-case.
        nextTyped = model.CurrentWord.AsSpan().ContainsAnyInRange('A', 'Z') ? place : 0;
        AfterEntry(line);
    }

    /// <summary>Removes the letter before the cursor, or the last one if the line is full.</summary>
    private void TakeLastBack()
    {
        if (Active is not { } line)
            return;
        var place = line.GetCursorPosition() is >= 0 and var cursor ? cursor : line.Length;
        while (--place >= 0)
        {
            if (line[place].IsBlank || line[place].Locked)
                continue;
            TakeBack(place);
            return;
        }
    }

    /// <summary>Moves the cursor to the next open square. At the end of the line, it continues on the other side.</summary>
    private void MoveCursor(int step)
    {
        if (Active is not { } line || line.GetCursorPosition() is not (var place and >= 0))
            return;
        do place = (place + step + line.Length) % line.Length;
        while (!line[place].IsBlank);
        line.HideCursor(place);
        nextTyped = place;
        Board.Repaint();
    }

    /// <summary>The square for the helper: the one at the cursor, unless its letter is already known.
    /// Otherwise, another one with an unknown letter, or any open one.</summary>
    private static int? HelpedSquare(PuzzleData_WordGuess model, WordGuessLine line)
    {
        var cursor = line.GetCursorPosition();
        var places = Enumerable.Range(0, line.Length).OrderBy(place => place != cursor).Select(static place => (int?)place).ToArray();
        return places.FirstOrDefault(place => line[place!.Value].IsBlank && !model.HasPreviouslyFound(place.Value))
            ?? places.FirstOrDefault(place =>
                !line[place!.Value].IsBlank && !model.HasPreviouslyFound(place.Value) && line[place.Value].Letter != model.Solution[place.Value]
            )
            ?? places.FirstOrDefault(place => line[place!.Value].IsBlank);
    }
}
