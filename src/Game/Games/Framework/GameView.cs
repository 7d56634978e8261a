using System.Collections;

namespace Gridwise.Games.Framework;

/// <summary>What every game shares: opening a puzzle, play time, saving, paid helpers, the look for errors, restart, completion and the miniature. A game adds its cells and its rules.</summary>
public abstract class GameView<TModel> : PuzzleRenderer where TModel : PuzzleData
{
    private byte[]? beforeSolution;

    /// <summary>The puzzle in play, or the one drawn for a tile.</summary>
    protected TModel? Model { get; private set; }

    /// <summary>The size of the tile that is drawn now, for boards that leave out small writing.</summary>
    protected Puzzle_Panel.GridSize TileSize { get; private set; } = Puzzle_Panel.GridSize.Width2Height2;

    /// <summary>The solved puzzle has been handed over; the board takes nothing more.</summary>
    public bool announcedCompleted { get; private set; }

    /// <summary>The buttons that help for coins; set by the scene, empty on a view for miniatures.</summary>
    public IReadOnlyList<HelpButton> Helpers { get; set; } = [];

    /// <summary>Says that a paid look found no errors; set by the scene.</summary>
    public PassingNotice? NoErrors { get; set; }

    /// <summary>Lies over the board while it takes no touch; set by the scene.</summary>
    public Node? InputBlocker { get; set; }

    /// <summary>False for games in which a move tells the player something.</summary>
    public virtual bool CanUndo => true;

    /// <summary>How long the finished board stays in view before the reward.</summary>
    protected virtual float CompletionDelay => 1.5f;

    /// <summary>How long the finished board shows alone, before "Puzzle complete!" lies over it.</summary>
    protected virtual float PlaqueDelay => 0;

    /// <summary>The kind whose helper prices hold for this game.</summary>
    protected virtual PuzzleType PriceKind => puzzleType;

    protected virtual int SubType => 0;

    /// <summary>The kind as it is measured.</summary>
    protected virtual PuzzleType AnalyticsKind => puzzleType;

    /// <summary>Builds the board for the model: cells, frame and keys.</summary>
    protected abstract void ShowBoard(TModel model);

    /// <summary>Shows every cell as the model has it, after undo, restart, a reveal or a change from elsewhere.</summary>
    protected abstract void ShowModel(TModel model);

    /// <summary>Shows what the player wrote in another ink.</summary>
    protected abstract void InkChanged(TModel model);

    /// <summary>Marks what is wrong and gives how many marks there are.</summary>
    protected virtual void ShowErrors(TModel model) { }

    /// <summary>Whether the player has entered anything wrong.</summary>
    protected virtual bool AnyErrors(TModel model) => false;

    /// <summary>A paid look has found nothing wrong: what the player has done so far is right.</summary>
    protected virtual void FoundNoErrors(TModel model) { }

    /// <summary>Whether a helper could do anything now.</summary>
    protected virtual bool CanHelp(HelpButton helper) => true;

    /// <summary>The player leaves, opens a panel or finishes: nothing stays selected.</summary>
    protected virtual void ClearSelection() { }

    /// <summary>What the header calls the puzzle.</summary>
    public virtual string TitleOf(TModel model) => PuzzleDataManager.GetPuzzleName(puzzleType);

    public void PlayGame(int id, TModel? model)
    {
        puzzleID = id;
        Model = model;
        announcedCompleted = model?.Completed == true;
        if (InputBlocker is not null) InputBlocker.Active = model is null || announcedCompleted;
        if (model is null) return;
        model.remotelyChanged = false;
        beforeSolution = null;
        // Without a choice, nothing is given away.
        if (!model.DifficultyChosen) model.SetDifficultyLevel(PuzzleDifficulty.Hard);
        ShowBoard(model);
        ShowModel(model);
        UpdateHelperCosts();
        Tutorial.PuzzleStarted();
        if (!model.Awarded) Tournaments.Record_PuzzlePlaying(id, puzzleType, SubType, model.Difficulty);
    }

    /// <summary>Draws the puzzle of a tile. The model is read, never changed.</summary>
    public sealed override bool StartRenderingToTexture(Puzzle_Panel.GridSize gridSize)
    {
        if (PuzzleDataManager.instance is not { } content || !content.ImportPuzzle(puzzleType, puzzleID)) return false;
        if (content.GetPuzzle<TModel>(puzzleType, puzzleID) is not { } model) return false;
        Model = model;
        TileSize = gridSize;
        ShowBoard(model);
        ShowModel(model);
        return true;
    }

    /// <summary>Each second while the game is in play.</summary>
    public void Tick()
    {
        if (Model is not { } model) return;
        // Whatever goes wrong there, what the player has written is saved.
        World.Guard($"A second of {puzzleType} {Numbers.OfPuzzle(puzzleID)}", model.Tick);
        if (model.remotelyChanged && !Layers.AwaitAnswer)
        {
            model.remotelyChanged = false;
            var banner = ScreenTransitions.instance?.puzzleUpdated;
            if (model.Completed)
            {
                banner?.ShowMessage(Popup_CloudSavePuzzleUpdated.MessageType.Closed);
                ScreenTransitions.instance?.HideGame(0);
                return;
            }
            RedoUndoDone();
            banner?.ShowMessage(CanUndo && model.CanUndo() ? Popup_CloudSavePuzzleUpdated.MessageType.Update_UndoAvailable : Popup_CloudSavePuzzleUpdated.MessageType.Update_UndoNotAvailable);
            return;
        }
        Save();
        Tournaments.Record_PuzzleTicked(puzzleID, puzzleType);
    }

    /// <summary>The game is fully in view.</summary>
    public virtual void OnEntered()
    {
        UpdateHelperButtons();
        // The player has paid for these marks, and left.
        if (Model is { Completed: false, ErrorsAreKnown: true } model && AnyErrors(model)) ShowErrors(model);
    }

    /// <summary>The player leaves. It may come twice.</summary>
    public virtual void OnExiting()
    {
        Save();
        ClearSelection();
        StopTimer(ShowPlaque);
        ScreenTransitions.instance?.DisplayPuzzleCompletePlaque(false);
        Tournaments.Record_PuzzleExiting(puzzleID, puzzleType);
    }

    public override void MorePanelAppearing() => ClearSelection();

    public override void RedoUndoDone()
    {
        if (Model is not { } model) return;
        ShowModel(model);
        UpdateHelperButtons();
        // An undo can finish a board as a move can.
        CheckCompletion();
    }

    public override bool CanDoDifficultyReveal() =>
        Model is { Blank: true, DifficultyRevealAvailable: true } model && model.Difficulty != PuzzleDifficulty.Hard;

    public override void DoDifficultyReveal()
    {
        Model?.PerformDifficultyReveal();
        RedoUndoDone();
    }

    public override void RestartPressed() => Ask(PopupController.Instance?.ShowConfirmRestart());

    /// <summary>Starts the puzzle over at its difficulty.</summary>
    public virtual void Clicked_Restart()
    {
        if (Model is not { } model) return;
        model.Restart();
        model.PerformDifficultyReveal();
        model.ForceSave();
        announcedCompleted = false;
        if (InputBlocker is not null) InputBlocker.Active = false;
        ClearSelection();
        ShowModel(model);
        UpdateHelperButtons();
        Analytics.Record_PuzzleRestarted(puzzleType);
        Tutorial.PuzzleStarted();
    }

    public override void GetProgressForAnalytics(out bool completed, out PuzzleDifficulty difficulty, out float filledPercentage, out float errorPercentage)
    {
        (completed, difficulty, filledPercentage, errorPercentage) = (Model?.Completed == true, Model?.Difficulty ?? PuzzleDifficulty.NotSpecified, 0, 0);
        Model?.GetProgressForAnalytics(out filledPercentage, out errorPercentage);
    }

    public override void _Solve(bool butOneMove)
    {
        if (Model is not { } model || announcedCompleted) return;
        beforeSolution = null;
        if (butOneMove) model.LeaveLastMove();
        else model.ForceCompleted();
        RedoUndoDone();
    }

    public override void _ShowSolution()
    {
        if (Model is not { } model || announcedCompleted) return;
        var save = beforeSolution ?? model.GetSave();
        if (beforeSolution is null) model.ForceCompleted();
        else model.restoreSave(beforeSolution);
        beforeSolution = beforeSolution is null ? save : null;
        ShowModel(model);
        model.Completed = false;
    }

    public void UpdateHelperCosts()
    {
        if (PuzzleDataManager.instance is not { } content) return;
        foreach (var helper in Helpers) helper.ShowPrice(content.GetHelperCostText(puzzleType, PriceKind, puzzleID, helper.CostKey));
    }

    /// <summary>The player's ink or the helpers' prices have changed.</summary>
    public void GlobalSettingsChanged(GameSaveManager.SettingsChanged whatsChanged)
    {
        if (Model is not { } model) return;
        if (whatsChanged.HasFlag(GameSaveManager.SettingsChanged.InkColor)) InkChanged(model);
        if (whatsChanged.HasFlag(GameSaveManager.SettingsChanged.HelperCosts)) UpdateHelperCosts();
    }

    /// <summary>Waits for the player's answer to a popup, and acts on it.</summary>
    protected void Ask(Popup? asked)
    {
        if (asked is not null) Run(Answer());

        IEnumerator Answer()
        {
            yield return asked.NextAnswer();
            if (asked.Answer == PopupButton.Yes) HandlePopupButton_Yes(asked.type);
            else if (asked.Answer == PopupButton.Continue) HandlePopupButton_Continue(asked.type);
        }
    }

    public void HandlePopupButton_Yes(PopupController.WhichPopup type)
    {
        if (type == PopupController.WhichPopup.RestartYesNo) Clicked_Restart();
        else if (type == PopupController.WhichPopup.OutOfCoins) CurrencyPanel.instance?.ShowCoins();
    }

    public virtual void HandlePopupButton_Continue(PopupController.WhichPopup type)
    {
        if (type == PopupController.WhichPopup.PuzzleErrors && Model is { } model) ShowErrors(model);
    }

    protected override void OnFocusChanged(bool focused)
    {
        if (!focused) Save();
    }

    /// <summary>Call it after each move: it notices the last one.</summary>
    protected void CheckCompletion()
    {
        // Who looks at the solution hasn't found it.
        if (RenderingForTexture || announcedCompleted || beforeSolution is not null || Model is not { } model) return;
        if (!model.Completed && model.IsCompleted()) model.SetCompleted();
        if (!model.Completed) return;
        announcedCompleted = true;
        if (InputBlocker is not null) InputBlocker.Active = true;
        ClearSelection();
        model.ClearUndo();
        model.ForceSave();
        UpdateHelperButtons();
        Save();
        Tournaments.Record_PuzzleCompleted(puzzleID, puzzleType);
        Sfx.Play("PuzzleCompleteJingle");
        OnCompleted(model);
        CallLater(ShowPlaque, PlaqueDelay);
        ScreenTransitions.instance?.ExitGame_ShowPuzzleCompleted(puzzleType, puzzleID, model, CompletionTitle(model), null, CompletionDelay, SubType);
    }

    private void ShowPlaque() => ScreenTransitions.instance?.DisplayPuzzleCompletePlaque(true);

    /// <summary>The last move was made: the moment for the board's own celebration.</summary>
    protected virtual void OnCompleted(TModel model) { }

    protected virtual string CompletionTitle(TModel model) => $"{PuzzleDataManager.GetPuzzleName(puzzleType)}: {Numbers.OfPuzzle(puzzleID)}";

    /// <summary>Uses a helper: looks whether the player can pay, lets it work, and charges only for work that was done.</summary>
    protected bool UseHelper(HelpButton helper, Func<TModel, bool> work)
    {
        if (Model is not { } model || announcedCompleted) return false;
        if (!CanPay(helper, out var cost) || !work(model)) return false;
        Charge(helper.Kind, helper.AnalyticsName, cost);
        return true;
    }

    /// <summary>Uses a helper that goes on from the board as it stands. What is wrong there may lie in the way: the player pays for seeing that instead, and needs no more coins than it costs.</summary>
    /// <param name="checkForErrors">The game's own look for errors.</param>
    protected void HelpOn(HelpButton helper, Action checkForErrors, Func<TModel, bool> work)
    {
        if (Model is not { } current || announcedCompleted) return;
        if (AnyErrors(current)) checkForErrors();
        else UseHelper(helper, model => model.TakeHelp(() => work(model)));
    }

    /// <summary>Whether the player can pay a helper now; if not, coins are offered.</summary>
    protected bool CanPay(HelpButton helper, out int cost)
    {
        cost = PuzzleDataManager.instance?.GetHelperCost(puzzleType, PriceKind, puzzleID, helper.CostKey) ?? 0;
        return CanPay(cost);
    }

    /// <summary>Whether the player has so many coins; if not, some are offered.</summary>
    protected bool CanPay(int cost)
    {
        if (GameSaveManager.canUse_Coins(cost)) return true;
        Ask(PopupController.Instance?.ShowOutOfCoins(cost));
        return false;
    }

    /// <summary>Takes the price of help that was given.</summary>
    protected void Charge(Transactions.Helper kind, string analyticsName, int cost)
    {
        // The same write holds the coins that went and what they bought.
        Save();
        Transactions.Spent_HelperUsed(kind, cost, puzzleType, puzzleID);
        GameSaveManager.spend_Coins(cost);
        Analytics.Record_PuzzleHelperUsed(AnalyticsKind, puzzleID, analyticsName, cost);
        UpdateHelperCosts();
        UpdateHelperButtons();
    }

    /// <summary>The paid look for errors, which costs also when there are none. Its answer holds until something is written.</summary>
    protected void CheckForErrors(HelpButton helper)
    {
        if (Model is { ErrorsAreKnown: true } known && !announcedCompleted) TellErrors(known);
        else UseHelper(helper, model =>
        {
            Tournaments.Record_PuzzleUsedShowErrors(puzzleID, puzzleType);
            TellErrors(model);
            model.KnowErrors();
            return true;
        });
    }

    protected void UpdateHelperButtons()
    {
        foreach (var helper in Helpers) helper.SetUsable(Model is not null && !announcedCompleted && CanHelp(helper));
    }

    private void TellErrors(TModel model)
    {
        ClearSelection();
        if (AnyErrors(model)) Ask(PopupController.Instance?.ShowPuzzleErrors(PriceKind));
        else
        {
            NoErrors?.Show();
            FoundNoErrors(model);
        }
    }

    /// <summary>Writes the puzzle now, so that it is saved together with what the player gains or pays for it.</summary>
    protected void Save()
    {
        if (RenderingForTexture || Model is not { NeedsSaving: true }) return;
        PuzzleDataManager.instance?.SavePuzzle(puzzleType, puzzleID);
    }
}
