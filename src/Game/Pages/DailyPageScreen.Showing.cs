namespace Gridwise.Pages;

/// <summary>The steps by which the page comes and goes.</summary>
public sealed partial class DailyPageScreen
{
    private static PlayerProgress? Progress => ScreenTransitions.instance?.playerProgressPanel;

    /// <summary>The page is about to come into view, from home or back from a game.</summary>
    public override void OnEntering(bool updatePanels)
    {
        canvasGroup.BlocksHits = false;
        BlockPageSwiping();
        activeDailyPage?.UpdateHilights();
        if (updatePanels)
            foreach (var view in Views) view.UpdatePanelIcons();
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
            if (!updatePanels) activeDailyPage?.RestorePageEventTiles();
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
    }

    /// <summary>Gives the bars the issue's colour, gliding or, before anybody has seen them, at once.</summary>
    public void TakeColors(float duration)
    {
        ScreenHeader?.SetMode(issue?.HasDate == false ? Header.BarMode.SpecialPage : Header.BarMode.DailyPage, duration);
        ColorProgress(duration);
    }

    /// <summary>The foot names the issue and takes the ground of its pages.</summary>
    public void EnteringSetupFooter()
    {
        if (issue is null) return;
        Foot.Color = Desk.Color = WideGround.Color = issue.HasDate ? Theme.Page : Theme.PageSpecial;
        IssueName.Value = Text.Escape(issue.HasDate ? StringTable.Get("page_issue", issue.Title) : issue.GetDisplayTitle());
        WideIssueName.Value = IssueName.Value;
        IssueCover.Texture = issue.coverTexture;
        IssueCover.Node.Active = !issue.HasDate && issue.coverTexture is not null;
        IssueProgress.Node.Active = !issue.HasDate && !issue.Intro;
        Column.Refresh();
    }

    public void EnsurePanelsEnabled()
    {
        activeDailyPage?.FadeInPanels(null);
        activeDailyPage?.EnableAllInput();
    }

    /// <summary>The page has come to rest in front of the player.</summary>
    public void OnVisible()
    {
        activeDailyPage?.FreezeMoreGames(false);
        if (issue is not null && page is not null) Analytics.Record_CurrentScreen("PAGE", $"{issue.Title}, Page {page.PageNumber}");
        totallyVisible = true;
        if (ManageIssues.instance is { HasNewSpecialIssue: true }) ScreenHeader?.issuesIcon?.ShowMessageAlert();
        else ScreenHeader?.issuesIcon?.HideMessageAlert();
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
            // The ring would lie on the banner.
            if (!bannerShows) World.Focus.LeadTo(next.Node);
        }
        if (isGuided)
        {
            autoClick = null;
            return;
        }
        UnblockPageSwiping();
        if (!bannerShows) PressAwaitedTile();
    }

    /// <summary>Enter alone opens the puzzle to go on with, unless the way home is offered.</summary>
    private void OfferTile()
    {
        var next = ScreenHeader?.hubButton is { AnswersEnter: true } ? null : activeDailyPage?.TileToPlay;
        foreach (var tile in activeDailyPage?.ActivePanels ?? []) tile.Get<Button>()?.AnswersEnter = tile == next;
    }

    /// <summary>The solved puzzle's page shows again behind the game, before the reward.</summary>
    public void OnShowingPuzzleComplete()
    {
        activePageWasRendering = false;
        canvasGroup.BlocksHits = false;
        BlockPageSwiping();
        activeDailyPage?.FadeInPanels(null);
        activeDailyPage?.UpdateHilights();
        AboutToShow();
        ColorForIssue();
    }

    public void AnimateCompletedPuzzle(PuzzleType type, int id)
    {
        if (activePuzzlePanel is { } tile) BackFromPuzzle(tile);
        activeDailyPage?.AnimateCompletedPuzzle(type, id);
    }

    /// <summary>True when this puzzle completed the page, whose celebration then runs.</summary>
    public bool AnimatePageCompleted()
    {
        if (!HasPageBeenCompleted()) return false;
        cantTurn.Hide();
        activeDailyPage!.AnimatePageCompleted();
        return true;
    }

    public void EnteringAfterPuzzleComplete() => Tutorial.Entering_DailyPage(true);

    public override void OnExiting()
    {
        activeDailyPage?.FreezeMoreGames(true);
        // What was asked about a tile goes with its page.
        PopupController.Instance?.HideCurrentPopup();
        OpenQuiz?.Leave();
        returningFromPuzzle = totallyVisible = false;
        BlockPageSwiping();
        cantTurn.Hide();
        Tutorial.Exiting_DailyPage();
    }

    /// <summary>The tile shows at once how far the player has come, and the keys go on from there. The page may point at another one now.</summary>
    private void BackFromPuzzle(Puzzle_Panel tile)
    {
        activePuzzlePanel = null;
        returningFromPuzzle = true;
        activeDailyPage?.puzzleContainer.Get<ArrowList>()?.Entrance = tile.Node;
        activeDailyPage?.UpdatePanelIcons();
        tile.renderDynamicTexture();
        activeDailyPage?.UpdateProgress(true);
    }

    /// <summary>Whoever presses a tile has seen the banner: the lower price holds at once, and no other tile opens by itself.</summary>
    public void EndBanner()
    {
        autoClick = null;
        if (!IsHOTPActive || page is null) return;
        page.DailyDiscountGiven = true;
        activeDailyPage!.ReducePrices(false);
        activeDailyPage.HotOffThePress!.Hide();
    }

    private void BannerFinished()
    {
        activeDailyPage?.ReducePrices(true);
        if (autoClick is null && !Layers.AwaitAnswer && activeDailyPage?.TileToPlay is { } next) World.Focus.LeadTo(next.Node);
        PressAwaitedTile();
    }

    /// <summary>The tile that the player was sent to opens if he has asked for that.</summary>
    private void PressAwaitedTile()
    {
        if (autoClick is not { } awaited || activeDailyPage is null) return;
        autoClick = null;
        activeDailyPage.UpdateHilights();
        activeDailyPage.AutoClick(awaited.Type, awaited.ID);
    }

    private void ColorForIssue()
    {
        if (IsActiveIssueDated) CurrencyPanel.instance?.ColorForDaily();
        else CurrencyPanel.instance?.ColorForSpecials();
        ColorProgress(Theme.Fade);
    }

    private static void ColorProgress(float duration) => Progress?.ColorClosed(IsActiveIssueDated ? Theme.DeepBlue : Theme.DeepGreen, duration);
}
