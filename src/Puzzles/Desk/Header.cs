namespace Gridwise.Puzzles.Desk;

/// <summary>The bar at the top of a screen, with its title and buttons. Its colour shows where the player is.
/// The actions of buttons that leave a game are in <c>HeaderButtons</c>.</summary>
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
    private string gameTitle = "";
    private string gameNumber = "";

    /// <summary>Whether the bar is bright green, on which only dark print can be read.</summary>
    private bool isGreen;

    public BarMode Mode { get; private set; }

    public required Panel BarColor { get; init; }

    public required Text dateText { get; init; }

    // Set by the scene. Not every screen has all of them.
    /// <summary>The elements that are white on blue, but have to be dark on the light green of special issues.</summary>
    public IReadOnlyList<Graphic> Print { get; set; } = [];

    /// <summary>Whether the header has no bar of its own, and is on the page's background.</summary>
    public bool IsOnPaper { get; set; }
    public Text? secondLine { get; set; }

    /// <summary>A separate line for a game's number, for titles that need the whole width.</summary>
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

    /// <summary>Arranges the header's parts for the visible sheet and the current texts.</summary>
    public Action? LayParts { get; set; }

    /// <summary>Whether undo and redo are visible. If not, the title and coins take their place.</summary>
    public bool ShowsUndo { get; private set; } = true;

    /// <summary>Whether to point out the help button, as the player doesn't know the game yet.</summary>
    public bool OffersHelp { get; private set; }

    /// <summary>Whether the game's title is in the same row as the buttons, on the wide sheet.</summary>
    public bool IsLow => gameScreen?.Get<WideDesk>() is { IsLow: true };

    /// <summary>Raised before the menu is shown, to update its texts.</summary>
    public event Action? MenuOpens;

    public bool MenuIsOpen => menuPanel is { IsOpen: true };

    /// <summary>Changes the bar's colour and look for another screen, optionally with an animation. Afterwards, a game has to set its puzzle again.</summary>
    public void SetMode(BarMode mode, float duration)
    {
        puzzleData = null;
        Mode = mode;
        ColorBar(
            mode switch
            {
                BarMode.Game => Theme.GameHeader,
                BarMode.SpecialPage => Theme.Green,
                BarMode.HUB => Theme.HomeHeader,
                _ => Theme.Blue,
            },
            duration
        );
    }

    public void ColorPrint()
    {
        var color =
            IsOnPaper ? Theme.Ink
            : isGreen && BarColor.Enabled ? Theme.OnGreen
            : Theme.OnColour;
        // Keep the opacity, as disabled buttons are faint.
        foreach (var graphic in Print)
            graphic.Color = color with { A = graphic.Alpha };
    }

    /// <summary>Gives the bar the colour of a panel while that is open.</summary>
    public void AdjustBarColor(Color newColor) => ColorBar(newColor, Theme.PanelTime);

    private void ColorBar(Color color, float duration)
    {
        isGreen = color == Theme.Green;
        ColorPrint();
        BarColor.GlideTo(color, duration);
    }

    public void SetGameScreen(PuzzleScreen screen) => gameScreen = screen;

    /// <summary>Connects undo, redo and restart to a puzzle. Null disables them.</summary>
    public void EnableUndo(PuzzleData? model, bool showsUndo = true)
    {
        puzzleData = model;
        foreach (var button in new[] { undoButton, redoButton })
            if (button is not null)
                button.Node.Active = showsUndo;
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

    public void SetDate(DateTime date) => SetDate(StringTable.Date(date, DatePattern));

    /// <summary>Shows the date of a page, given as a date code.</summary>
    public void SetDate(int date) => SetDate(date == 0 ? DateTime.MinValue : Statistics.ConvertCompressedDate(date));

    /// <summary>Highlights the date for a moment. At home, it is below the magazine's name.</summary>
    public void FlashDate() => Run(Animations.PulseObject((Mode != BarMode.Game && secondLine is { } date ? date : dateText).Node, 0.05f, 1));

    /// <summary>Shows a puzzle's name, number and difficulty.</summary>
    public void SetTitle(string title, int puzzleID, PuzzleDifficulty difficulty)
    {
        (gameTitle, gameNumber) = (Text.Escape(title), Numbers.OfPuzzle(puzzleID));
        var chosen = difficulty is PuzzleDifficulty.Easy or PuzzleDifficulty.Medium or PuzzleDifficulty.Hard;
        if (secondLine is not null)
            secondLine.Value = chosen ? StringTable.Of(difficulty) : "";
        if (difficultySign is not null)
            difficultySign.Picture = chosen ? difficulty.ToString().ToLowerInvariant() : "";
        LayTitle();
    }

    /// <summary>Highlights the help button if the player doesn't know the game yet.</summary>
    public void OfferHelp(bool isNew)
    {
        if (helpButton is null)
            return;
        OffersHelp = isNew;
        LayParts?.Invoke();
        ((Panel)helpButton.Target!).Color = isNew ? Theme.Chosen : Theme.Paper;
        helpButton.Get<EyeCatcher>()!.Set(isNew);
    }

    /// <summary>Makes the home button wobble for some time, until it is pressed.</summary>
    public void FlashHUBButton(bool flash)
    {
        if (hubButton?.Get<cwAutoWobble>() is not { } wobble)
            return;
        hubButton.AnswersEnter = flash;
        if (flash)
            wobble.StartWobble(times: 12);
        else
            wobble.Stop();
    }

    public void EnableHUBButton(bool enable)
    {
        if (hubButton is not null)
            hubButton.Interactable = enable;
    }

    public void HideMorePanel()
    {
        if (!MenuIsOpen)
            return;
        Sfx.Play("SettingsButton");
        menuPanel!.Close();
        if (MenuPanelInputBlocker is not null)
            MenuPanelInputBlocker.Active = false;
    }

    /// <summary>Updates which of undo, redo and restart are enabled. All three are disabled on a solved puzzle.</summary>
    public void updateUndoButtons()
    {
        var open = puzzleData is { Completed: false } model ? model : null;
        if (undoButton is not null)
            undoButton.Interactable = open?.CanUndo() == true;
        if (redoButton is not null)
            redoButton.Interactable = open is { DifficultyRevealAvailable: false } && open.CanRedo();
        if (resetButton is not null)
            resetButton.Interactable = open?.CanReset() == true;
    }

    // The bar's buttons

    public void MorePressed()
    {
        if (MenuIsOpen)
        {
            HideMorePanel();
            return;
        }
        Sfx.Play("SettingsButton");
        if (menuPanel is null)
            return;
        updateUndoButtons();
        MenuOpens?.Invoke();
        gameScreen?.MorePanelAppearing();
        if (MenuPanelInputBlocker is not null)
            MenuPanelInputBlocker.Active = true;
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
        if (puzzleData is not null)
            updateUndoButtons();
    }

    /// <summary>Arranges the title and the number. On the page, the number is beside the title, or below it if both would have to shrink a lot.
    /// On the wide sheet, it has a separate place.</summary>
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
        if (gameNumber.Length == 0)
            return;
        if (WideSheet.IsShown)
        {
            (dateText.Value, numberText.Value) = (gameTitle, gameNumber);
            LayParts?.Invoke();
            return;
        }
        dateText.Value = $"{gameTitle}  <font=Figtree_600SemiBold><size=40><color=#626e8a>{gameNumber}</color></size></font>";
        if (dateText.PreferredWidth * LeastShrunk <= dateText.Rect.Width)
            return;
        (dateText.Value, numberText.Value) = (gameTitle, gameNumber);
    }

    private void Step(Func<PuzzleData, bool> step)
    {
        if (puzzleData is not { Completed: false } model)
            return;
        Sfx.Play("SelectPuzzle");
        gameScreen?.CutStroke();
        if (step(model))
            gameScreen?.RedoUndoDone();
        updateUndoButtons();
    }
}
