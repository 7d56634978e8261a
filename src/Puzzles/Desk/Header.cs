namespace Gridwise.Puzzles.Desk;

/// <summary>The bar at the top of a screen: its colour tells where the player is, its buttons lead on. Those that leave a game are in <c>HeaderButtons</c>.</summary>
public sealed class Header : Component
{
    public enum BarMode
    {
        DailyPage = 0,
        Game = 1,
        HUB = 2,
        SpecialPage = 3,
    }

    public const string DatePattern = "ddd, MMM dd, yyyy";

    private const float LeastShrunk = 0.86f;

    private PuzzleScreen? gameScreen;
    private PuzzleData? puzzleData;
    private string gameTitle = "", gameNumber = "";

    public BarMode Mode { get; private set; }

    public required Panel BarColor { get; init; }

    public required Text dateText { get; init; }

    // Set by the scene, as far as a screen has them.
    /// <summary>What is white on blue and must be dark on the light green of the special issues.</summary>
    public IReadOnlyList<Graphic> Print { get; set; } = [];
    /// <summary>It has no bar, but stands on the page's own ground.</summary>
    public bool IsOnPaper { get; set; }
    public Text? secondLine { get; set; }
    /// <summary>Takes a game's number when its title needs the whole line.</summary>
    public Text? numberText { get; set; }
    public Icon? difficultySign { get; set; }
    public Button? hubButton { get; set; }
    public IssuesMessageIcon? issuesIcon { get; set; }
    public Button? backButton { get; set; }
    public Button? undoButton { get; set; }
    public Button? redoButton { get; set; }
    public Button? resetButton { get; set; }
    public Button? helpButton { get; set; }
    public Tween? menuPanel { get; set; }
    public Node? MenuPanelInputBlocker { get; set; }

    /// <summary>Lays the parts of a game's header out, for the sheet that shows and for what they say now.</summary>
    public Action? LayParts { get; set; }

    /// <summary>Undo and redo are there; if not, title and coins take their place.</summary>
    public bool ShowsUndo { get; private set; } = true;

    /// <summary>The player doesn't know the game yet.</summary>
    public bool OffersHelp { get; private set; }

    /// <summary>On the wide sheet, the game's title stands in the row of buttons.</summary>
    public bool IsLow => gameScreen?.Get<WideDesk>() is { IsLow: true };

    /// <summary>The menu is about to show; what it says may have to change.</summary>
    public event Action? MenuOpens;

    public bool MenuIsOpen => menuPanel is { IsOpen: true };

    /// <summary>Changes the bar to another screen's colour, at once or gliding; a game binds its puzzle anew afterwards.</summary>
    public void SetMode(BarMode mode, float duration)
    {
        puzzleData = null;
        Mode = mode;
        ColorPrint();
        BarColor.GlideTo(mode switch
        {
            BarMode.Game => Theme.GameHeader,
            BarMode.SpecialPage => Theme.Green,
            _ => Theme.Blue,
        }, duration);
    }

    public void ColorPrint()
    {
        var color = IsOnPaper ? Theme.Ink : Mode == BarMode.SpecialPage ? Theme.OnGreen : Theme.OnColour;
        // The sign of a button that leads nowhere now stays faint.
        foreach (var graphic in Print) graphic.Color = color with { A = graphic.Alpha };
    }

    /// <summary>Gives the bar a panel's colour for as long as that is open.</summary>
    public void AdjustBarColor(Color newColor) => BarColor.GlideTo(newColor, Theme.PanelTime);

    public void SetGameScreen(PuzzleScreen screen) => gameScreen = screen;

    /// <summary>Binds undo, redo and restart to a model; null switches them off.</summary>
    public void EnableUndo(PuzzleData? model, bool showsUndo = true)
    {
        puzzleData = model;
        foreach (var button in new[] { undoButton, redoButton })
            if (button is not null) button.Node.Active = showsUndo;
        ShowsUndo = showsUndo;
        LayTitle();
        updateUndoButtons();
    }

    public void SetDate(string text)
    {
        gameNumber = "";
        dateText.Value = text;
        LayTitle();
    }

    public void SetGameTitle(string title) => SetDate(title);

    public void SetDate(DateTime date) => SetDate(date.ToString(DatePattern, StringTable.Dates));

    /// <summary>Shows a page's date code.</summary>
    public void SetDate(int date) => SetDate(date == 0 ? DateTime.MinValue : Statistics.ConvertCompressedDate(date));

    /// <summary>Draws the eye to the date. At home it stands below the magazine's name.</summary>
    public void FlashDate() => Run(Animations.PulseObject((Mode != BarMode.Game && secondLine is { } date ? date : dateText).Node, 0.05f, 1));

    /// <summary>Names a game, its number and its difficulty.</summary>
    public void SetTitle(string title, int puzzleID, PuzzleDifficulty difficulty)
    {
        (gameTitle, gameNumber) = (Text.Escape(title), Numbers.OfPuzzle(puzzleID));
        var chosen = difficulty is PuzzleDifficulty.Easy or PuzzleDifficulty.Medium or PuzzleDifficulty.Hard;
        if (secondLine is not null) secondLine.Value = chosen ? StringTable.Of(difficulty) : "";
        if (difficultySign is not null) difficultySign.Picture = chosen ? difficulty.ToString().ToLowerInvariant() : "";
        LayTitle();
    }

    /// <summary>Draws the eye to the help of a game that the player doesn't know yet.</summary>
    public void OfferHelp(bool isNew)
    {
        if (helpButton is null) return;
        OffersHelp = isNew;
        LayParts?.Invoke();
        ((Panel)helpButton.Target!).Color = isNew ? Theme.Chosen : Theme.Paper;
        helpButton.Get<EyeCatcher>()!.Set(isNew);
    }

    /// <summary>Lets the way home wobble for a while, unless it is taken.</summary>
    public void FlashHUBButton(bool flash)
    {
        if (hubButton?.Get<cwAutoWobble>() is not { } wobble) return;
        hubButton.AnswersEnter = flash;
        if (flash) wobble.StartWobble(times: 12);
        else wobble.Stop();
    }

    public void EnableHUBButton(bool enable)
    {
        if (hubButton is not null) hubButton.Interactable = enable;
    }

    public void HideMorePanel()
    {
        if (!MenuIsOpen) return;
        menuPanel!.Close();
        if (MenuPanelInputBlocker is not null) MenuPanelInputBlocker.Active = false;
    }

    /// <summary>Shows what can be undone, redone and restarted now. On a solved puzzle all three rest.</summary>
    public void updateUndoButtons()
    {
        var open = puzzleData is { Completed: false } model ? model : null;
        if (undoButton is not null) undoButton.Interactable = open?.CanUndo() == true;
        if (redoButton is not null) redoButton.Interactable = open is { DifficultyRevealAvailable: false } && open.CanRedo();
        if (resetButton is not null) resetButton.Interactable = open?.CanReset() == true;
    }

    // The bar's buttons.

    public void MorePressed()
    {
        Sfx.Play("SettingsButton");
        if (menuPanel is null) return;
        if (MenuIsOpen)
        {
            HideMorePanel();
            return;
        }
        updateUndoButtons();
        MenuOpens?.Invoke();
        gameScreen?.MorePanelAppearing();
        if (MenuPanelInputBlocker is not null) MenuPanelInputBlocker.Active = true;
        menuPanel.Node.Active = true;
        menuPanel.Open();
        Layers.Show(LayerKind.Panel, menuPanel, () => MenuIsOpen, MorePressed);
    }

    public void UndoPressed() => Step(model => model.Undo());

    public void RedoPressed() => Step(model => model.Redo());

    public void RestartPressed()
    {
        Sfx.Play("SelectPuzzle");
        HideMorePanel();
        gameScreen?.RestartPressed();
    }

    protected override void OnFrame()
    {
        if (puzzleData is not null) updateUndoButtons();
    }

    /// <summary>On the page the number stands beside the title, or below it when both would have to shrink much. On the wide sheet it has its own place.</summary>
    public void LayTitle()
    {
        if (numberText is null)
        {
            LayParts?.Invoke();
            ColorPrint();
            return;
        }
        numberText.Value = "";
        LayParts?.Invoke();
        if (gameNumber.Length == 0) return;
        if (WideSheet.IsShown)
        {
            (dateText.Value, numberText.Value) = (gameTitle, gameNumber);
            LayParts?.Invoke();
            return;
        }
        dateText.Value = $"{gameTitle}  <font=Figtree_600SemiBold><size=40><color=#626e8a>{gameNumber}</color></size></font>";
        if (dateText.PreferredWidth * LeastShrunk <= dateText.Rect.Width) return;
        (dateText.Value, numberText.Value) = (gameTitle, gameNumber);
    }

    private void Step(Func<PuzzleData, bool> step)
    {
        if (puzzleData is not { Completed: false } model) return;
        Sfx.Play("SelectPuzzle");
        gameScreen?.UndoOrRedoComes();
        if (step(model)) gameScreen?.RedoUndoDone();
        updateUndoButtons();
    }
}
