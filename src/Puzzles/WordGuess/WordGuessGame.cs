using System.Numerics;
using Gridwise.Puzzles.Letters;
using Gridwise.Rules.Words;

namespace Gridwise.Puzzles.WordGuess;

/// <summary>Guesses a hidden word, line by line; each guess tells which of its letters are right.</summary>
public sealed class WordGuessGame : GameView<PuzzleData_WordGuess>
{
    /// <summary>The side of the square that a tile shows, at least.</summary>
    public const float TileSide = 1140;

    private const int LinesInView = 5;

    /// <summary>How the lines that wait below the typed one fade away.</summary>
    private static readonly float[] Waiting = [0.6f, 0.48f, 0.36f, 0.24f, 0.12f];

    private static readonly Color Blue = Color.Bytes(4, 147, 223), Red = Color.Bytes(179, 37, 35);

    private readonly List<WordGuessLine> wordGuessLines = [];
    private readonly TypingHand hand = new();
    private int activeLine;
    private bool eraseActive;

    public required WordGuessBoard Board { get; init; }

    // Set by the scene; a view for miniatures has only the sign.
    public IReadOnlyList<WordGuessLetterButton> keyboardLetters { get; set; } = [];
    public Node? keyboardContainer { get; set; }
    public ScrollView? scrollRect { get; set; }
    public Button? submitButton { get; set; }
    public Text? submitButtonText { get; set; }
    public Node? keyColors { get; set; }
    public Text? foundText { get; set; }
    /// <summary>Puts the message below the last guess, whose foot lies so far below the middle of the view.</summary>
    public Action<float>? LayFound { get; set; }
    public HelpButton? helpButton_HelpMe { get; set; }
    public Node? wordGuessIcon { get; set; }
    public Text? wordGuessIconText { get; set; }

    public override bool CanUndo => false;

    /// <summary>The last guess turns over, and its message can be read, before the reward.</summary>
    protected override float CompletionDelay => PlaqueDelay + 3;

    protected override float PlaqueDelay => (Model?.PuzzleLength ?? 0) * WordGuessLine.FlipStep;

    private WordGuessLine? Active => activeLine < wordGuessLines.Count && !announcedCompleted ? wordGuessLines[activeLine] : null;

    // What the player's hand does

    /// <summary>Writes a letter where the cursor is; false when there is no room.</summary>
    public bool Clicked_EnterLetter(char letter)
    {
        if (Model is not { } model || Active is not { } line) return false;
        if (line.GetCursorPosition() is not (var place and >= 0))
        {
            Refuse(line);
            return false;
        }
        Sfx.Play("SelectLetter");
        model.EnterLetter(place, letter, false);
        line[place].EnteredLetter(letter, true);
        // Who types on doesn't wait for the last guess to turn over.
        line.SetAlpha(1, 0);
        line.ShowCursor(true, place);
        AfterEntry(line);
        return true;
    }

    /// <summary>A letter of the typed line is taken back, and its square is the next to be filled.</summary>
    public void Clicked_Cell(int line, int place)
    {
        if (line == activeLine) TakeBack(place);
    }

    /// <summary>Takes the full line as a guess; for a word that nobody knows, offers to erase it first.</summary>
    public void Clicked_Submit()
    {
        if (Model is not { } model || Active is not { } line) return;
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
            hand.GoTo(0);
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
        hand.GoTo(0);
        CallLater(updateKeyboard, turned);
        if (!model.Completed)
        {
            while (activeLine >= wordGuessLines.Count) AddLine(null, 0.5f);
            Active!.SetAlpha(1, turned);
            Active.ShowCursor(true);
            Lay(model);
        }
        else
        {
            foreach (var later in wordGuessLines.Skip(activeLine)) later.SetAlpha(0, turned);
            CallLater(ShowFound, turned);
        }
        CheckCompletion();
        UpdateHelperButtons();
    }

    /// <summary>Puts the right letter into the square that tells the player most, for good.</summary>
    public void Clicked_HelpMe() => UseHelper(helpButton_HelpMe!, model =>
    {
        if (Active is not { } line || HelpedSquare(model, line) is not { } place) return false;
        model.EnterLetter(place, model.Solution[place], true);
        line[place].EnteredLetter(model.Solution[place], true);
        line[place].Locked = true;
        line.SetAlpha(1, 0);
        line.ShowCursor(true);
        AfterEntry(line);
        if (line.AllRevealed()) Clicked_Submit();
        return true;
    });

    protected override void OnFrame()
    {
        if (Model is null || announcedCompleted || !HasNewKeys) return;
        var input = World.Input;
        // Enter on a button presses that. Who writes on has left the button.
        var isGuess = input.WasPressed(Key.Enter) && World.Focus.Current is null;
        foreach (var letter in input.WithControl ? "" : input.Typed)
        {
            if (!char.IsAsciiLetter(letter)) continue;
            World.Focus.Current = null;
            LetterTyped(char.ToUpperInvariant(letter));
        }
        if (isGuess) Clicked_Submit();
        if (input.WasPressed(Key.Backspace) || input.WasPressed(Key.Delete)) TakeLastBack();
        if (ArrowKeys.Pressed(input, out var x, out _) && x != 0) MoveCursor(x);
    }

    /// <summary>Writes a letter, unless it only repeats one that stands in the line already.</summary>
    private void LetterTyped(char letter)
    {
        if (Active is not { } line) return;
        if (line.GetCursorPosition() is not (var place and >= 0) || !hand.Repeats(letter, place, default, at => line[at].Letter)) Clicked_EnterLetter(letter);
    }

    /// <summary>The line is too full for a letter, too short for a guess, or no word.</summary>
    private void Refuse(WordGuessLine line)
    {
        Sfx.Play("ButtonBack");
        line.ShakeLine();
        ShowTyped(Theme.PanelTime);
    }

    // The board

    /// <summary>A full line is guessed or taken back first.</summary>
    protected override bool CanHelp(HelpButton helper) => Active?.CanSubmit() == false;

    protected override void ShowBoard(PuzzleData_WordGuess model) { }

    protected override void ShowModel(PuzzleData_WordGuess model)
    {
        StopTimer(updateKeyboard);
        StopTimer(ShowFound);
        if (RenderingForTexture) ShowTile(model);
        else
        {
            Build(model, 0, LinesInView);
            foundText!.Node.Active = false;
            keyboardContainer!.Active = true;
            updateKeyboard();
            Lay(model);
            ShowSubmit(Active?.CanSubmit() == true);
            if (model.Completed) ShowFound();
        }
        Board.Show([.. wordGuessLines]);
    }

    protected override void InkChanged(PuzzleData_WordGuess model) => Board.Repaint();

    /// <summary>The last guesses; a puzzle that nobody has tried shows its sign.</summary>
    private void ShowTile(PuzzleData_WordGuess model)
    {
        var untouched = model.GetTurns() == 0 && !model.Completed;
        wordGuessIcon!.Active = untouched;
        Board.Node.Active = !untouched;
        wordGuessIconText!.Value = StringTable.Get("WordGuess_letters", model.PuzzleLength);
        Build(model, Math.Max(0, model.GetTurns() - LinesInView), LinesInView);
        foreach (var line in wordGuessLines) line.HideCursor();
        // Long words are wider than the sign.
        var (side, height) = (Math.Max(TileSide, Board.LineWidth), WordGuessBoard.Margin + LinesInView * Board.LineStep);
        Rect.Size = new(untouched ? TileSide : side);
        Board.Rect.Place(0, (side - height) / 2, side, height);
    }

    /// <summary>Lines for all guesses from one on, for the word being typed, and some that wait below it.</summary>
    private void Build(PuzzleData_WordGuess model, int first, int fewest)
    {
        wordGuessLines.Clear();
        // A puzzle that was solved on another day remembers only its word.
        IReadOnlyList<string> guesses = model is { Completed: true } && model.GetTurns() == 0 ? [model.Solution] : [.. Enumerable.Range(first, model.GetTurns() - first).Select(turn => model.GetLineEntered(turn)!)];
        foreach (var guess in guesses) AddLine(guess, 1).colorLine(guess, model.Solution, false);
        activeLine = guesses.Count;
        if (!model.Completed && (!RenderingForTexture || guesses.Count < fewest)) AddLine(model.CurrentWord, 1).ShowCursor(false);
        for (var waiting = 0; wordGuessLines.Count < fewest; waiting++) AddLine(null, model.Completed && !RenderingForTexture ? 0 : Waiting[waiting]);
    }

    private WordGuessLine AddLine(string? text, float alpha)
    {
        var line = new WordGuessLine();
        line.BuildLine(Model!.PuzzleLength, text, alpha);
        wordGuessLines.Add(line);
        Board.Show([.. wordGuessLines]);
        return line;
    }

    /// <summary>Makes room for all lines, and keeps the typed one in view.</summary>
    private void Lay(PuzzleData_WordGuess model)
    {
        var (view, height) = (scrollRect!, WordGuessBoard.Margin + wordGuessLines.Count * Board.LineStep);
        Board.Rect.Place(0, 0, WordGuessBoard.Width, height);
        view.Rect.Size = new Vector2(WordGuessBoard.Width, WordGuessBoard.Margin + LinesInView * Board.LineStep);
        ShowTyped(model.GetTurns() > LinesInView ? Theme.PanelTime : 0);
    }

    /// <summary>Whoever writes sees it, also after a look at the first guesses.</summary>
    private void ShowTyped(float seconds)
    {
        var view = scrollRect!;
        var above = (1 - view.NormalisedY) * Math.Max(0, Board.Rect.Height - view.Rect.Height);
        var wanted = Math.Max(0, Math.Min(activeLine + 1, wordGuessLines.Count) - LinesInView) * Board.LineStep;
        if (Math.Abs(wanted - above) > 1) view.ScrollTo(view.Position + new Vector2(0, wanted - above), seconds);
    }

    private void AfterEntry(WordGuessLine line)
    {
        ShowTyped(Theme.PanelTime);
        ShowSubmit(line.CanSubmit());
        Board.Repaint();
        UpdateHelperButtons();
    }

    /// <summary>The button takes the place of the legend while the line is full.</summary>
    private void ShowSubmit(bool enabled, bool invalid = false)
    {
        eraseActive = invalid;
        submitButton!.Node.Active = enabled;
        submitButtonText!.Value = StringTable.Get(invalid ? "WordGuess_invalid" : "WordGuess_submit");
        ((Panel)submitButton.Target!).Color = invalid ? Red : Blue;
        keyColors!.Active = !enabled && Model?.Completed != true;
    }

    private void ShowFound()
    {
        if (Model is not { } model) return;
        keyboardContainer!.Active = false;
        // How many attempts it took on another day isn't kept.
        foundText!.Value = model.GetTurns() == 0 ? StringTable.Get("WordGuess_found.before") : StringTable.Count("WordGuess_found", model.GetTurns());
        LayFound!((Math.Min(Math.Max(model.GetTurns(), 1), LinesInView) - LinesInView / 2f) * Board.LineStep);
        foundText.Node.Active = true;
    }

    private void updateKeyboard()
    {
        foreach (var key in keyboardLetters) key.SetLetterStatus(Model!.GetLetterStatus(key.AssignedLetter));
    }

    private void TakeBack(int place)
    {
        if (Active is not { } line || line[place].Locked) return;
        Sfx.Play("SelectLetter");
        Model!.EnterLetter(place, ' ', false);
        line[place].SetBlank();
        line.HideCursor(place);
        hand.GoTo(place);
        AfterEntry(line);
    }

    /// <summary>The letter before the cursor, or the last one of a full line.</summary>
    private void TakeLastBack()
    {
        if (Active is not { } line) return;
        var place = line.GetCursorPosition() is >= 0 and var cursor ? cursor : line.Length;
        while (--place >= 0)
        {
            if (line[place].IsBlank || line[place].Locked) continue;
            TakeBack(place);
            return;
        }
    }

    /// <summary>To the next open square, round the ends.</summary>
    private void MoveCursor(int step)
    {
        if (Active is not { } line || line.GetCursorPosition() is not (var place and >= 0)) return;
        do place = (place + step + line.Length) % line.Length;
        while (!line[place].IsBlank);
        line.HideCursor(place);
        hand.GoTo(place);
        Board.Repaint();
    }

    /// <summary>The square at the cursor unless its letter is known, then any whose letter isn't, and then any that is open.</summary>
    private static int? HelpedSquare(PuzzleData_WordGuess model, WordGuessLine line)
    {
        var cursor = line.GetCursorPosition();
        var places = Enumerable.Range(0, line.Length).OrderBy(place => place != cursor).Select(static place => (int?)place).ToArray();
        return places.FirstOrDefault(place => line[place!.Value].IsBlank && !model.HasPreviouslyFound(place.Value))
            ?? places.FirstOrDefault(place => !line[place!.Value].IsBlank && !model.HasPreviouslyFound(place.Value) && line[place.Value].Letter != model.Solution[place.Value])
            ?? places.FirstOrDefault(place => line[place!.Value].IsBlank);
    }
}
