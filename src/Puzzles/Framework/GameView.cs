using System.Collections;

namespace Gridwise.Puzzles.Framework;

/// <summary>What every game shares: opening a puzzle, play time, saving, restart, completion and the miniature. A game adds its cells and its rules.</summary>
public abstract partial class GameView<TModel> : PuzzleRenderer where TModel : PuzzleData
{
    private byte[]? beforeSolution;
    private bool isFull;

    /// <summary>The puzzle in play, or the one drawn for a tile.</summary>
    protected TModel? Model { get; private set; }

    /// <summary>The size of the tile that is drawn now, for boards that leave out small writing.</summary>
    protected TileRecord.GridSize TileSize { get; private set; } = TileRecord.GridSize.Width2Height2;

    /// <summary>The solved puzzle has been handed over; the board takes nothing more.</summary>
    public bool announcedCompleted { get; private set; }

    /// <summary>Lies over the board while it takes no touch; set by the scene.</summary>
    public Node? InputBlocker { get; set; }

    /// <summary>False for games in which a move tells the player something.</summary>
    public virtual bool CanUndo => true;

    /// <summary>How long the finished board stays in view before the reward.</summary>
    protected virtual float CompletionDelay => 1.5f;

    /// <summary>How long the finished board shows alone, before "Puzzle complete!" lies over it.</summary>
    protected virtual float PlaqueDelay => 0;

    protected virtual int SubType => 0;

    /// <summary>The kind as it is measured.</summary>
    protected virtual PuzzleType AnalyticsKind => puzzleType;

    /// <summary>Builds the board for the model: cells, frame and keys.</summary>
    protected abstract void ShowBoard(TModel model);

    /// <summary>Shows every cell as the model has it, after undo, restart, a reveal or a change from elsewhere.</summary>
    protected abstract void ShowModel(TModel model);

    /// <summary>Shows what the player wrote in another ink.</summary>
    protected abstract void InkChanged(TModel model);

    /// <summary>Marks what is wrong.</summary>
    protected virtual void ShowErrors(TModel model) { }

    /// <summary>The player leaves, opens a panel or finishes: nothing stays selected.</summary>
    protected virtual void ClearSelection() { }

    /// <summary>Whether the player has nothing left to fill in, in games where such a board can still be wrong.</summary>
    protected virtual bool IsFull(TModel model) => false;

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
        // If the board is full already, the player is told so once the game is in view.
        isFull = true;
        // Without a choice, nothing is given away.
        if (!model.DifficultyChosen) model.SetDifficultyLevel(PuzzleDifficulty.Hard);
        var desk = Node.GetAbove<WideDesk>();
        desk?.LayPage();
        ShowBoard(model);
        ShowModel(model);
        desk?.Lay();
        UpdateHelperCosts();
        IMagazine.Current?.PuzzleStarted();
        if (!model.Awarded) Tournaments.Record_PuzzlePlaying(id, puzzleType, SubType, model.Difficulty);
    }

    /// <summary>Draws the puzzle of a tile. The model is read, never changed.</summary>
    public sealed override bool StartRenderingToTexture(TileRecord.GridSize gridSize)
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
        // Guarded, so that the player's entries are saved below even if this fails.
        World.Guard($"A second of {puzzleType} {Numbers.OfPuzzle(puzzleID)}", model.Tick);
        if (model.remotelyChanged && !Layers.AwaitAnswer)
        {
            model.remotelyChanged = false;
            var banner = IMagazine.Current?.puzzleUpdated;
            if (model.Completed)
            {
                banner?.ShowMessage(Popup_CloudSavePuzzleUpdated.MessageType.Closed);
                IMagazine.Current?.HideGame(0);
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
        isFull = false;
        TellIfFull();
        // The player has paid for these marks, and left.
        if (Model is { Completed: false, ErrorsAreKnown: true } model && AnyErrors(model)) ShowErrors(model);
    }

    /// <summary>The player leaves. It may come twice.</summary>
    public virtual void OnExiting()
    {
        Save();
        ClearSelection();
        StopTimer(ShowPlaque);
        IMagazine.Current?.DisplayPuzzleCompletePlaque(false);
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
        IMagazine.Current?.PuzzleStarted();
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

    /// <summary>
    /// The player's ink or the helpers' prices have changed. Has no caller that an editor finds: the settings and
    /// <c>GameState</c> send it to everything on screen with <see cref="Node.Broadcast"/>, which looks it up by name.
    /// </summary>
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
        else if (type == PopupController.WhichPopup.OutOfCoins) IMagazine.Current?.ShowCoins();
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
        // A solution that is only being shown doesn't count as solved.
        if (RenderingForTexture || announcedCompleted || beforeSolution is not null || Model is not { } model) return;
        if (!model.Completed && model.IsCompleted()) model.SetCompleted();
        if (!model.Completed)
        {
            TellIfFull();
            return;
        }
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
        IMagazine.Current?.ExitGame_ShowPuzzleCompleted(puzzleType, puzzleID, model, CompletionTitle(model), null, CompletionDelay, SubType);
    }

    /// <summary>The player has filled the last cell, and waits in vain for the end: something is wrong.</summary>
    private void TellIfFull()
    {
        var wasFull = isFull;
        isFull = Model is { Completed: false } model && IsFull(model);
        if (isFull && !wasFull) NoErrors?.Show(true);
    }

    private void ShowPlaque() => IMagazine.Current?.DisplayPuzzleCompletePlaque(true);

    /// <summary>The last move was made: the moment for the board's own celebration.</summary>
    protected virtual void OnCompleted(TModel model) { }

    protected virtual string CompletionTitle(TModel model) => $"{PuzzleDataManager.GetPuzzleName(puzzleType)}: {Numbers.OfPuzzle(puzzleID)}";

    /// <summary>Writes the puzzle now, so that it is saved together with what the player gains or pays for it.</summary>
    protected void Save()
    {
        if (RenderingForTexture || Model is not { NeedsSaving: true }) return;
        PuzzleDataManager.instance?.SavePuzzle(puzzleType, puzzleID);
    }
}
