namespace Gridwise.Pages;

/// <summary>The steps in which the page is shown and hidden.</summary>
public sealed partial class DailyPageScreen
{
    private static PlayerProgress? Progress => ScreenTransitions.instance?.playerProgressPanel;

    /// <summary>Called before the page becomes visible, from the home screen or after a game.</summary>
    public override void OnEntering(bool updatePanels)
    {
        canvasGroup.BlocksHits = false;
        BlockPageSwiping();
        activeDailyPage?.UpdateHilights();
        if (updatePanels)
            foreach (var view in Views)
                view.UpdatePanelIcons();
        activePageWasRendering = false;
        AboutToShow();
        if (activePuzzlePanel is { } tile)
        {
            PuzzleEvents.ShowingPage_Panel(tile);
            BackFromPuzzle(tile);
            Tutorial.Entering_DailyPage(true);
        }
        else
        {
            returningFromPuzzle = false;
            Tutorial.Entering_DailyPage(false);
            if (!updatePanels)
                activeDailyPage?.RestorePageEventTiles();
        }
    }

    public void AboutToShow()
    {
        BannerAds.Instance?.Look();
        if (issue is not null)
        {
            TakeColors(Theme.PanelTime);
            ScreenHeader?.SetGameScreen(this);
        }
        activeDailyPage?.ShowDate();
        activeDailyPage?.RefreshMoreGames();
    }

    /// <summary>Applies the issue's colour to the header and the level bar, with an animation of this duration.</summary>
    public void TakeColors(float duration)
    {
        ScreenHeader?.SetMode(issue?.HasDate == false ? Header.BarMode.SpecialPage : Header.BarMode.DailyPage, duration);
        ColorProgress(duration);
    }

    /// <summary>Shows the issue's name in the footer, and applies the pages' background colour.</summary>
    public void EnteringSetupFooter()
    {
        if (issue is null)
            return;
        Foot.Color = Desk.Color = WideGround.Color = issue.HasDate ? Theme.Page : Theme.PageSpecial;
        IssueName.Value = Text.Escape(issue.HasDate ? StringTable.Get("page_issue", issue.Title.ToUpperInvariant()) : issue.GetDisplayTitle());
        WideIssueName.Value = IssueName.Value;
        IssueCover.Texture = issue.coverTexture;
        IssueCover.Node.Active = !issue.HasDate && issue.coverTexture is not null;
        IssueProgress.Node.Active = !issue.HasDate;
        Column.Refresh();
    }

    public void EnsurePanelsEnabled()
    {
        activeDailyPage?.FadeInPanels(null);
        activeDailyPage?.EnableAllInput();
    }

    /// <summary>Called when the page is fully visible.</summary>
    public void OnVisible()
    {
        foreach (var view in Views)
            view.FreezeMoreGames(false);
        if (issue is not null && page is not null)
            Analytics.Record_CurrentScreen("PAGE", $"{issue.Title}, Page {page.PageNumber}");
        totallyVisible = true;
        if (ManageIssues.instance is { HasNewSpecialIssue: true })
            ScreenHeader?.issuesIcon?.ShowMessageAlert();
        else
            ScreenHeader?.issuesIcon?.HideMessageAlert();
        IssueProgress.Repaint();
        Column.Refresh();
        EnableAllInput();
        ColorForIssue();
        var bannerShows = false;
        if (!returningFromPuzzle)
        {
            activeDailyPage?.UpdatePrices();
            bannerShows = activeDailyPage?.ShowHotOffThePress() == true;
        }
        activeDailyPage?.UpdateHilights();
        var next = returningFromPuzzle ? activeDailyPage?.MarkedTile : activeDailyPage?.TileToPlay;
        returningFromPuzzle = false;
        var isGuided = Tutorial.Entered_DailyPage();
        OfferTile();
        if (next is not null)
        {
            activeDailyPage!.puzzleContainer.Get<ArrowList>()?.Entrance = next.Node;
            // The banner would cover the focus ring.
            if (!bannerShows)
                World.Focus.LeadTo(ScreenHeader?.hubButton is { AnswersEnter: true } home ? home.Node : next.Node);
        }
        if (isGuided)
        {
            autoClick = null;
            return;
        }
        UnblockPageSwiping();
        if (!bannerShows)
            PressAwaitedTile();
    }

    /// <summary>Lets Enter open the puzzle to continue with, unless it already leads home.</summary>
    private void OfferTile()
    {
        var next = ScreenHeader?.hubButton is { AnswersEnter: true } ? null : activeDailyPage?.TileToPlay;
        foreach (var tile in activeDailyPage?.ActivePanels ?? [])
            tile.Get<Button>()?.AnswersEnter = tile == next;
    }

    /// <summary>Shows the page of the solved puzzle behind the game, before the reward opens.</summary>
    public void OnShowingPuzzleComplete()
    {
        activePageWasRendering = false;
        canvasGroup.BlocksHits = false;
        BlockPageSwiping();
        activeDailyPage?.FadeInPanels(null);
        activeDailyPage?.UpdateHilights();
        // The page already fades in with the solved board.
        activePuzzlePanel?.renderDynamicTexture();
        AboutToShow();
        ColorForIssue();
        // The event is shown again on the way back, with the piece that was just won.
        Footer.instance?.HideActiveEvent();
    }

    public void AnimateCompletedPuzzle(PuzzleType type, int id)
    {
        if (activePuzzlePanel is { } tile)
            BackFromPuzzle(tile);
        activeDailyPage?.AnimateCompletedPuzzle(type, id);
    }

    /// <summary>Celebrates the page if this puzzle has completed it. False if not.</summary>
    public bool AnimatePageCompleted()
    {
        if (!HasPageBeenCompleted())
            return false;
        cantTurn.Hide();
        activeDailyPage!.AnimatePageCompleted();
        return true;
    }

    public void EnteringAfterPuzzleComplete() => Tutorial.Entering_DailyPage(true);

    public override void OnExiting()
    {
        activeDailyPage?.FreezeMoreGames(true);
        // Close a popup or quiz that belongs to this page.
        PopupController.Instance?.HideCurrentPopup();
        OpenQuiz?.Leave();
        returningFromPuzzle = totallyVisible = false;
        BlockPageSwiping();
        cantTurn.Hide();
        Tutorial.Exiting_DailyPage();
    }

    /// <summary>Updates the tile of the puzzle just played, and moves the keyboard focus there.</summary>
    private void BackFromPuzzle(Puzzle_Panel tile)
    {
        activePuzzlePanel = null;
        returningFromPuzzle = true;
        activeDailyPage?.puzzleContainer.Get<ArrowList>()?.Entrance = tile.Node;
        activeDailyPage?.UpdatePanelIcons();
        tile.renderDynamicTexture();
        activeDailyPage?.UpdateProgress(true);
    }

    /// <summary>Ends the banner when a tile is clicked: the discount applies at once, and no other tile opens by itself.</summary>
    public void EndBanner()
    {
        autoClick = null;
        if (!IsHOTPActive || page is null)
            return;
        page.DailyDiscountGiven = true;
        activeDailyPage!.ReducePrices(false);
        activeDailyPage.HotOffThePress!.Hide();
    }

    private void BannerFinished()
    {
        activeDailyPage?.ReducePrices(true);
        if (autoClick is null && !Layers.AwaitAnswer && activeDailyPage?.TileToPlay is { } next)
            World.Focus.LeadTo(next.Node);
        PressAwaitedTile();
    }

    /// <summary>Opens the puzzle to which the player was sent, if requested.</summary>
    private void PressAwaitedTile()
    {
        if (autoClick is not { } awaited || activeDailyPage is null)
            return;
        autoClick = null;
        activeDailyPage.UpdateHilights();
        activeDailyPage.AutoClick(awaited.Type, awaited.ID);
    }

    private void ColorForIssue()
    {
        if (IsActiveIssueDated)
            CurrencyPanel.instance?.ColorForDaily();
        else
            CurrencyPanel.instance?.ColorForSpecials();
        ColorProgress(Theme.Fade);
    }

    private static void ColorProgress(float duration) => Progress?.ColorClosed(IsActiveIssueDated ? Theme.DeepBlue : Theme.DeepGreen, duration);
}
