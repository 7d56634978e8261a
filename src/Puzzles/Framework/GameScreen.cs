namespace Gridwise.Puzzles.Framework;

/// <summary>The screen of a game. It connects the view with the puzzle's data, and the header with undo and redo.</summary>
public abstract class GameScreen<TModel> : PuzzleScreen
    where TModel : PuzzleData
{
    /// <summary>The view in which the game is played.</summary>
    public required GameView<TModel> Game
    {
        get => (GameView<TModel>)puzzleRenderer!;
        set => puzzleRenderer = value;
    }

    /// <summary>The current kind of puzzle.</summary>
    protected abstract PuzzleType Kind { get; }

    /// <summary>The screen's name in usage records.</summary>
    protected virtual string RecordedName => Kinds.Of(Kinds.Of(Kind).CountsAs).PriceName.ToUpperInvariant();

    public override void OnEntering(bool reset)
    {
        Starting();
        if (PuzzleDataManager.instance is not { } content)
            return;
        if (reset)
            content.DeletePuzzle(Kinds.CountsAs(Kind), PuzzleID);
        var model = content.ImportPuzzle(Kind, PuzzleID) ? content.GetPuzzle<TModel>(Kind, PuzzleID) : null;
        if (model is null)
            World.Log.Error($"{Kind} {Numbers.OfPuzzle(PuzzleID)} can't be opened.");
        Game.puzzleType = Kind;
        Game.PlayGame(PuzzleID, model);
        if (ScreenHeader is { } header)
            ShowIn(header, model);
    }

    /// <summary>Shows the puzzle's name in the header, and connects undo and restart.</summary>
    public void ShowIn(Header header, TModel? model)
    {
        header.SetTitle(model is null ? PuzzleDataManager.GetPuzzleName(Kind) : Game.TitleOf(model), PuzzleID, model?.Difficulty ?? puzzleDifficulty);
        header.OfferHelp(GameSaveManager.Stats.GetPuzzleCount(Kind) == 0);
        header.EnableUndo(model, Game.CanUndo);
    }

    public override void OnEntered()
    {
        Analytics.Record_CurrentScreen("PUZZLE-" + RecordedName);
        Game.OnEntered();
    }

    public override void OnExiting() => Game.OnExiting();

    public override void Tick() => Game.Tick();
}
