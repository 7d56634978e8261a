namespace Gridwise.Pages;

/// <summary>Methods that other classes use to highlight, update or fade tiles of the page.</summary>
public sealed partial class DailyPage
{
    public void SetEventTile(PuzzleType type, int id, EventTileBase tile) => FindTile(type, id)?.SetEventTile(tile);

    public void RemoveEventTile(PuzzleType type, int id) => FindTile(type, id)?.RemoveEventTile();

    public void RestorePageEventTiles()
    {
        if (ActiveIssue is not { } issue)
            return;
        if (puzpanelType == Puzzle_Panel.PuzType.Special)
            PuzzleEvents.ShowingSpecialIssue_Page(issue, this);
        else
            PuzzleEvents.ShowingIssue_Page(issue, this);
    }

    /// <summary>Highlights the puzzles that the player searches for, or was sent to.</summary>
    public void UpdateHilights()
    {
        var issues = ManageIssues.instance;
        foreach (var tile in PuzzleTiles)
        {
            var slot = tile.puzzleOnAPage!;
            tile.Hilight(issues?.IsHilighted(slot) == true, issues?.ShouldWobble(slot) == true);
        }
    }

    /// <summary>Moves the highlight to the next unsolved puzzle, or sets it if there is none.</summary>
    public void HighlightNextPuzzle()
    {
        var tiles = PuzzleTiles.ToList();
        if (tiles.Count == 0)
            return;
        var lit = tiles.FindIndex(static tile => tile.IsLit);
        if (lit >= 0)
            tiles[lit].Hilight(false, false);
        var start = lit >= 0 ? lit : World.Random.Next(tiles.Count);
        Enumerable
            .Range(1, tiles.Count)
            .Select(step => tiles[(start + step) % tiles.Count])
            .FirstOrDefault(static tile => !tile.IsComplete())
            ?.Hilight(true, true);
    }

    /// <summary>Animates a discount on all prices.</summary>
    public void _TriggerTokenParticles()
    {
        var number = 0;
        foreach (var tile in PuzzleTiles)
            tile.CountDown(0.05f + 0.1f * ++number);
    }

    /// <summary>The tile to which the player was sent, or null.</summary>
    public Puzzle_Panel? MarkedTile => PuzzleTiles.FirstOrDefault(static tile => ManageIssues.instance?.ShouldWobble(tile.puzzleOnAPage!) == true);

    /// <summary>The tile to continue with. In order: the one the player was sent to, a begun puzzle, one with an event's piece, and one that needs no advert,
    /// where suggestions come first. Null if all are solved.</summary>
    public Puzzle_Panel? TileToPlay =>
        MarkedTile
        ?? PuzzleTiles
            .Where(static tile => tile.Badge != TileBadge.Missing && !tile.IsComplete())
            .MaxBy(static tile => (tile.Badge == TileBadge.InProgress, tile.eventTile is not null, tile.Badge != TileBadge.Show, tile.IsSuggested));

    /// <summary>Updates a puzzle that was continued on another computer, if it is on this page.</summary>
    public void RemoteUpdatePuzzle(PuzzleType type, int id)
    {
        if (FindTile(type, id) is not { } tile)
            return;
        tile.UpdateIt();
        UpdateProgress(false);
    }

    public int GetInProgressPuzzles() =>
        PuzzleTiles.Count(static tile => !Content.IsPuzzleCompleted(tile.PuzzleType, tile.PuzzleID, out var inProgress) && inProgress);

    /// <summary>Acts as if the puzzle's tile was clicked.</summary>
    public void AutoClick(PuzzleType type, int id) => FindTile(type, id)?.Clicked();

    public void UpdatePanelIcons()
    {
        foreach (var tile in PuzzleTiles)
            tile.UpdateIcons();
    }

    public void DisableAllInput()
    {
        foreach (var tile in activePanels)
            tile.DisableInput();
    }

    public void EnableAllInput()
    {
        foreach (var tile in activePanels)
            tile.EnableInput();
    }

    /// <summary>Fades all other tiles while a popup asks about one.</summary>
    public void FadeOutPanels(Puzzle_Panel? except)
    {
        foreach (var tile in activePanels)
            if (tile != except)
                tile.FadeOut();
        dailySnippet.FadeOut();
        moreGamesPanel.fader.Close();
    }

    public void FadeInPanels(Puzzle_Panel? except)
    {
        foreach (var tile in activePanels)
            if (tile != except)
                tile.FadeIn();
        dailySnippet.FadeIn();
        moreGamesPanel.fader.Open();
    }

    /// <summary>Pauses the offers while something covers the page.</summary>
    public void FreezeMoreGames(bool freeze) => moreGamesPanel.Freeze(freeze);

    public void RefreshMoreGames()
    {
        if (moreGamesPanel.Node.Active)
            moreGamesPanel.Refresh();
    }

    public void RevealSnippet(bool reveal)
    {
        if (reveal)
            dailySnippet.Reveal();
        else
            dailySnippet.Unreveal();
    }

    private Puzzle_Panel? FindTile(PuzzleType type, int id) => PuzzleTiles.FirstOrDefault(tile => tile.PuzzleType == type && tile.PuzzleID == id);
}
