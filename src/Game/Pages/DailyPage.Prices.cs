namespace Gridwise.Pages;

/// <summary>The prices of a page's puzzles, and the discount on its first visit.</summary>
public sealed partial class DailyPage
{
    /// <summary>The banner that announces today's page on the first visit; set by the scene.</summary>
    public Toast? HotOffThePress { get; set; }

    /// <summary>Calculates the price of every tile.</summary>
    public void UpdatePrices()
    {
        if (ActivePage is not { } page)
            return;
        // Today's page may have become a past one since it was laid out.
        puzpanelType = KindOf(page);
        var again = Prices.Again;
        var reduced = puzpanelType == Puzzle_Panel.PuzType.Special ? 0 : Prices.OnToday;
        var price = puzpanelType switch
        {
            Puzzle_Panel.PuzType.Special => ActiveIssue is { FreeToPlay: false } ? Prices.OnSpecial : 0,
            _ when page.DailyDiscountGiven || puzpanelType == Puzzle_Panel.PuzType.Todays && !HasDiscountToAnnounce(page) => reduced,
            _ => Prices.OnPast,
        };
        var sponsored = ChooseSponsored(page);
        var kind = (todaysPage ? Settings.ShowForTodaysTiles : Settings.ShowForPastTiles).Value.Equals(
            nameof(AdFormat.Interstitial),
            StringComparison.OrdinalIgnoreCase
        )
            ? AdFormat.Interstitial
            : AdFormat.Rewarded;
        foreach (var tile in PuzzleTiles)
        {
            tile.MakeSponsored(sponsored.Contains(tile) ? kind : null);
            if (Content.IsPuzzleCompleted(tile.PuzzleType, tile.PuzzleID, out var inProgress))
                tile.TokensToPlay = again;
            else
                tile.TokensToPlay = inProgress ? 0 : price;
            tile.ReducedTokenPrice = reduced;
            tile.SetDailyType(puzpanelType);
            tile.IntroPuzzle = ActiveIssue?.Intro == true;
            tile.UpdateIcons();
        }
    }

    /// <summary>Lowers all prices at once, or with an animation, one tile after the other in the mixed order of the page's slots.</summary>
    public void ReducePrices(bool animate)
    {
        if (ActivePage is not { } page)
            return;
        if (animate)
            page.DailyDiscountGiven = true;
        var number = 0;
        foreach (var tile in PuzzleTiles.OrderBy(tile => page.Puzzles.IndexOf(tile.puzzleOnAPage!)))
            tile.ReducePrice(animate ? 0.05f + 0.1f * ++number : -1);
    }

    /// <summary>Shows the banner on the first visit to today's page. False if it has none.</summary>
    public bool ShowHotOffThePress()
    {
        if (HotOffThePress is not { } banner || ActivePage is not { Date: > 0 } page || !IsToday(page) || !HasDiscountToAnnounce(page))
            return false;
        banner.Show();
        Layers.Show(LayerKind.Question, banner, static () => true, static () => ScreenTransitions.instance?.GoHome());
        return true;
    }

    /// <summary>Starts a puzzle, after its tile has handled price and difficulty.</summary>
    public void PlayPuzzle(Puzzle_Panel tile, PuzzleDifficulty difficulty)
    {
        GameSaveManager.tasks.PlayingPuzzle(tile.PuzzleType, tile.PuzzleID);
        if (DailyPageScreen.instance is not { } screen)
            return;
        if (!GameState.IsSwitching() && ActiveIssue is { } issue && ActivePage is { } page)
        {
            if (puzpanelType != Puzzle_Panel.PuzType.Special)
                page.DailyDiscountGiven = true;
            if (screen.PlayPuzzle(tile, issue, page, difficulty))
            {
                Music.StartNewTune("Hopeful Ambient");
                return;
            }
        }
        // No game has opened, so show the page again.
        FadeInPanels(null);
        screen.EnableAllInput();
    }

    /// <summary>Selects the tiles that can be unlocked with an advert: first one of the player's favourite kinds, then random ones.
    /// They stay the same all day, and aren't replaced after use.</summary>
    private List<Puzzle_Panel> ChooseSponsored(PageDefinition page)
    {
        const int together = 3;
        var number = puzpanelType == Puzzle_Panel.PuzType.Special ? 0 : (todaysPage ? Settings.TodaysTilesForShows : Settings.PastTilesForShows).Value;
        var used = number > 0 ? page.Puzzles.Where(static puzzle => Transactions.WasUnlockedForShow(puzzle.Type, puzzle.ID)).ToList() : [];
        if (used.Count >= number)
            return [];
        // Leave out puzzles solved on this page, so that solving them doesn't change the selection.
        var favourites = PuzzleDataManager
            .ReleasedPuzzleTypes.OrderByDescending(type =>
                GameSaveManager.Stats.GetPuzzleCount(type) - page.Puzzles.Count(puzzle => puzzle.Type == type && Content.IsPuzzleAwarded2(type, puzzle.ID))
            )
            .ToList();
        var lot = new SeededRandom(page.dbID);
        var tiles = PuzzleTiles.OrderBy(tile => favourites.IndexOf(tile.PuzzleType) / together).ToList();
        List<Puzzle_Panel> chosen = [];
        while (chosen.Count < number && tiles.Count > 0)
        {
            chosen.Add(tiles[lot.Next(chosen.Count == 0 ? Math.Min(together, tiles.Count) : tiles.Count)]);
            tiles.Remove(chosen[^1]);
        }
        return [.. chosen.Where(tile => !used.Exists(puzzle => (puzzle.Type, puzzle.ID) == (tile.PuzzleType, tile.PuzzleID))).Take(number - used.Count)];
    }

    private static bool HasDiscountToAnnounce(PageDefinition page) =>
        !page.DailyDiscountGiven
        && Prices.OnPast > Prices.OnToday
        && GameSaveManager.Stats.numWelcomeMessagesShown > 0
        && !Tutorial.IsDailyPageTutorialActive()
        && Settings.Game_HotOffThePress.Value;
}
