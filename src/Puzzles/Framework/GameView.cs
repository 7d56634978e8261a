using System.Collections;

namespace Gridwise.Puzzles.Framework;

/// <summary>The base class of all games' views. It opens and saves the puzzle, measures the time, and handles restart, completion and miniatures.
/// Derived classes add the cells and the rules.</summary>
public abstract partial class GameView<TModel> : PuzzleRenderer
    where TModel : PuzzleData
{
    private byte[]? beforeSolution;
    private bool isFull;

    /// <summary>The puzzle that is played or drawn.</summary>
    protected TModel? Model { get; private set; }

    /// <summary>The size of the tile that is being drawn. Boards can leave out small text on small tiles.</summary>
    protected TileRecord.GridSize TileSize { get; private set; } = TileRecord.GridSize.Width2Height2;

    /// <summary>Whether the puzzle is solved and was passed on to the reward, so that the board takes no more input.</summary>
    public bool announcedCompleted { get; private set; }

    /// <summary>Covers the board while it takes no input; set by the scene.</summary>
    public Node? InputBlocker { get; set; }

    /// <summary>False for games in which a move reveals information.</summary>
    public virtual bool CanUndo => true;

    /// <summary>The seconds for which the solved board is shown before the reward appears.</summary>
    protected virtual float CompletionDelay => 1.5f;

    /// <summary>The seconds until "Puzzle complete!" covers the solved board.</summary>
    protected virtual float PlaqueDelay => 0;

    protected virtual int SubType => 0;

    /// <summary>The kind that is reported to analytics.</summary>
    protected virtual PuzzleType AnalyticsKind => puzzleType;

    /// <summary>Creates the board for the puzzle: its cells, frame and keys.</summary>
    protected abstract void ShowBoard(TModel model);

    /// <summary>Updates all cells from the puzzle, after undo, restart, a reveal or a change by another computer.</summary>
    protected abstract void ShowModel(TModel model);

    /// <summary>Updates the colour of the player's ink.</summary>
    protected abstract void InkChanged(TModel model);

    /// <summary>Shows which cells are wrong.</summary>
    protected virtual void ShowErrors(TModel model) { }

    /// <summary>Clears the selection. Called when the player leaves the board, opens a panel or finishes.</summary>
    protected virtual void ClearSelection() { }

    /// <summary>Whether the player has filled everything in, for games where the board can still be wrong then.</summary>
    protected virtual bool IsFull(TModel model) => false;

    /// <summary>The puzzle's title in the header.</summary>
    public virtual string TitleOf(TModel model) => PuzzleDataManager.GetPuzzleName(puzzleType);

    public void PlayGame(int id, TModel? model)
    {
        puzzleID = id;
        Model = model;
        announcedCompleted = model?.Completed == true;
        if (InputBlocker is not null)
            InputBlocker.Active = model is null || announcedCompleted;
        if (model is null)
            return;
        model.remotelyChanged = false;
        beforeSolution = null;
        // Treat the board as full already, so that the player is only told so when the game is visible.
        isFull = true;
        // Don't show on this puzzle what was said about the last one.
        if (NoErrors is { } notice)
            notice.Node.Active = false;
        // If no difficulty was chosen, use hard, which reveals nothing.
        if (!model.DifficultyChosen)
            model.SetDifficultyLevel(PuzzleDifficulty.Hard);
        var desk = Node.GetAbove<WideDesk>();
        desk?.LayPage();
        ShowBoard(model);
        ShowModel(model);
        if (!RenderingForTexture && !model.Completed)
            MarkErrorsAgain(model, model.MarkedErrors);
        desk?.Lay();
        // They appear when the game has arrived.
        ShowHelpers(false);
        UpdateHelperCosts();
        IMagazine.Current?.PuzzleStarted();
        if (!model.Awarded)
            Tournaments.Record_PuzzlePlaying(id, puzzleType, SubType, model.Difficulty);
    }

    /// <summary>Draws a puzzle for a tile. This doesn't change the puzzle.</summary>
    public sealed override bool StartRenderingToTexture(TileRecord.GridSize gridSize)
    {
        if (PuzzleDataManager.instance is not { } content || !content.ImportPuzzle(puzzleType, puzzleID))
            return false;
        if (content.GetPuzzle<TModel>(puzzleType, puzzleID) is not { } model)
            return false;
        Model = model;
        TileSize = gridSize;
        ShowBoard(model);
        ShowModel(model);
        return true;
    }

    /// <summary>Called every second while the game is open.</summary>
    public void Tick()
    {
        if (Model is not { } model)
            return;
        // Catch exceptions here, so that the player's entries are still saved below.
        World.Guard($"A second of {puzzleType} {Numbers.OfPuzzle(puzzleID)}", model.Tick);
        if (ShowRemoteChange())
            return;
        Save();
        Tournaments.Record_PuzzleTicked(puzzleID, puzzleType);
    }

    public override bool ShowRemoteChange()
    {
        // During a stroke, which would be lost, or behind a question, the next tick tries again.
        if (Model is not { remotelyChanged: true } model || Layers.AwaitAnswer || World.Input.HoldsPointer)
            return false;
        Node.Get<PuzzleScreen>()?.ScreenHeader?.HideMorePanel();
        model.remotelyChanged = false;
        World.Log.Info($"Another computer has changed {puzzleType} {Numbers.OfPuzzle(puzzleID)}, which is open.");
        var banner = IMagazine.Current?.puzzleUpdated;
        if (model.Completed)
        {
            banner?.ShowMessage(Popup_CloudSavePuzzleUpdated.MessageType.Closed);
            IMagazine.Current?.HideGame(0);
            return true;
        }
        RedoUndoDone();
        banner?.ShowMessage(
            CanUndo && model.CanUndo()
                ? Popup_CloudSavePuzzleUpdated.MessageType.Update_UndoAvailable
                : Popup_CloudSavePuzzleUpdated.MessageType.Update_UndoNotAvailable
        );
        return true;
    }

    /// <summary>Called when the game is completely visible.</summary>
    public virtual void OnEntered()
    {
        ShowHelpers(true);
        UpdateHelperButtons();
        isFull = false;
        CheckCompletion();
        // If the player has changed nothing since he paid to see the errors, show all of them again.
        if (Model is { Completed: false, ErrorsAreKnown: true } model && AnyErrors(model))
            ShowErrors(model);
    }

    /// <summary>Called when the player leaves. It may be called twice.</summary>
    public virtual void OnExiting()
    {
        CutStroke();
        Save();
        ShowHelpers(false);
        ClearSelection();
        StopTimer(ShowPlaque);
        IMagazine.Current?.DisplayPuzzleCompletePlaque(false);
        Tournaments.Record_PuzzleExiting(puzzleID, puzzleType);
    }

    public override void RedoUndoDone()
    {
        if (Model is not { } model)
            return;
        NoErrors?.Hide();
        // Undo takes back moves, but not what the player has paid to see. If the board is as he was shown it, all errors are marked again.
        int[] marked = [.. model.ErrorsAreKnown ? Enumerable.Range(0, PuzzleData.MostErrorPlaces) : FindMarkedErrors(model)];
        ShowModel(model);
        MarkErrorsAgain(model, marked);
        UpdateHelperButtons();
        // An undo can also complete the board.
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

    /// <summary>Restarts the puzzle at its current difficulty.</summary>
    public virtual void Clicked_Restart()
    {
        if (Model is not { } model)
            return;
        CutStroke();
        model.Restart();
        model.PerformDifficultyReveal();
        model.ForceSave();
        announcedCompleted = false;
        if (InputBlocker is not null)
            InputBlocker.Active = false;
        ClearSelection();
        NoErrors?.Hide();
        ShowModel(model);
        UpdateHelperButtons();
        IMagazine.Current?.PuzzleStarted();
    }

    public override void GetProgressForAnalytics(out bool completed, out PuzzleDifficulty difficulty, out float filledPercentage, out float errorPercentage)
    {
        (completed, difficulty, filledPercentage, errorPercentage) = (Model?.Completed == true, Model?.Difficulty ?? PuzzleDifficulty.NotSpecified, 0, 0);
        Model?.GetProgressForAnalytics(out filledPercentage, out errorPercentage);
    }

    public override void _Solve(bool butOneMove)
    {
        if (Model is not { } model || announcedCompleted)
            return;
        beforeSolution = null;
        if (butOneMove)
            model.LeaveLastMove();
        else
            model.ForceCompleted();
        RedoUndoDone();
    }

    public override void _ShowSolution()
    {
        if (Model is not { } model || announcedCompleted)
            return;
        var save = beforeSolution ?? model.GetSave();
        if (beforeSolution is null)
            model.ForceCompleted();
        else
            model.restoreSave(beforeSolution);
        beforeSolution = beforeSolution is null ? save : null;
        ShowModel(model);
        model.Completed = false;
    }

    /// <summary>
    /// Called when the player's ink or the helpers' prices have changed. Editors find no caller, as the settings and
    /// <c>GameState</c> call it by name on all visible objects, through <see cref="Node.Broadcast"/>.
    /// </summary>
    public void GlobalSettingsChanged(GameSaveManager.SettingsChanged whatsChanged)
    {
        if (Model is not { } model)
            return;
        if (whatsChanged.HasFlag(GameSaveManager.SettingsChanged.InkColor))
            InkChanged(model);
        // Help is no longer free once another computer has solved a puzzle of this kind.
        if ((whatsChanged & (GameSaveManager.SettingsChanged.HelperCosts | GameSaveManager.SettingsChanged.Stats)) != 0)
            UpdateHelperCosts();
    }

    /// <summary>Waits for the player's answer to a popup, and handles it.</summary>
    protected void Ask(Popup? asked)
    {
        if (asked is not null)
            Run(Answer());

        IEnumerator Answer()
        {
            yield return asked.NextAnswer();
            if (asked.Answer == PopupButton.Yes)
                HandlePopupButton_Yes(asked.type);
            else if (asked.Answer == PopupButton.Continue)
                HandlePopupButton_Continue(asked.type);
        }
    }

    public void HandlePopupButton_Yes(PopupController.WhichPopup type)
    {
        if (type == PopupController.WhichPopup.RestartYesNo)
            Clicked_Restart();
        else if (type == PopupController.WhichPopup.OutOfCoins)
            IMagazine.Current?.ShowCoins();
    }

    public virtual void HandlePopupButton_Continue(PopupController.WhichPopup type)
    {
        if (type == PopupController.WhichPopup.PuzzleErrors && Model is { } model)
            ShowErrors(model);
    }

    protected override void OnFocusChanged(bool focused)
    {
        if (!focused)
            Save();
    }

    /// <summary>Checks whether the puzzle is solved. Call it after each move.</summary>
    protected void CheckCompletion()
    {
        // Ignore a solution that is only displayed by the developer panel.
        if (RenderingForTexture || announcedCompleted || beforeSolution is not null || Model is not { } model)
            return;
        if (!model.Completed && model.IsCompleted())
            model.SetCompleted();
        if (!model.Completed)
        {
            TellIfFull();
            return;
        }
        announcedCompleted = true;
        if (InputBlocker is not null)
            InputBlocker.Active = true;
        ClearSelection();
        NoErrors?.Hide();
        model.ClearUndo();
        model.ForceSave();
        UpdateHelperButtons();
        Save();
        Tournaments.Record_PuzzleCompleted(puzzleID, puzzleType);
        Sfx.Play("PuzzleCompleteJingle");
        OnCompleted(model);
        CallLater(ShowPlaque, PlaqueDelay);
        IMagazine.Current?.ExitGame_ShowPuzzleCompleted(puzzleType, puzzleID, model, CompletionTitle(model), null, CompletionDelay, SubType);
    }

    /// <summary>Tells the player that there are errors, if he has filled the last cell and the puzzle isn't solved.</summary>
    private void TellIfFull()
    {
        var wasFull = isFull;
        isFull = Model is { Completed: false } model && IsFull(model);
        if (isFull && !wasFull)
            NoErrors?.Show(true);
    }

    private void ShowPlaque() => IMagazine.Current?.DisplayPuzzleCompletePlaque(true);

    /// <summary>Called after the last move, for the board's own animation.</summary>
    protected virtual void OnCompleted(TModel model) { }

    protected virtual string CompletionTitle(TModel model) => $"{PuzzleDataManager.GetPuzzleName(puzzleType)}: {Numbers.OfPuzzle(puzzleID)}";

    /// <summary>Saves the puzzle immediately, together with the rewards or payments that belong to it.</summary>
    protected void Save()
    {
        if (RenderingForTexture || Model is not { NeedsSaving: true } model)
            return;
        model.MarkedErrors = [.. FindMarkedErrors(model)];
        PuzzleDataManager.instance?.SavePuzzle(puzzleType, puzzleID);
    }
}
