namespace Gridwise.Pages;

/// <summary>Turns pages by swiping, with the arrows in the footer, and with the arrow keys.</summary>
public sealed partial class DailyPageScreen
{
    private DailyPage? activeDailyPage;
    private DailyPage? switchingPage;
    private PageDefinition? page;
    private PageDefinition? switchingPageDef;
    private Issue? issue;
    private Issue? switchingIssue;
    private (Issue Issue, PageDefinition Page)? wanted;
    private bool activePageWasRendering;

    /// <summary>Tells the player why there is no page in that direction.</summary>
    public required Toast cantTurn { get; init; }

    /// <summary>The footer, which doesn't move with the pages.</summary>
    public required Panel Foot { get; init; }

    /// <summary>The background beside and between pages.</summary>
    public required Panel Desk { get; init; }

    /// <summary>The background around the tiles on the wide sheet.</summary>
    public required Panel WideGround { get; init; }
    public required Text IssueName { get; init; }

    /// <summary>The issue's name between the arrows on the wide sheet.</summary>
    public required Text WideIssueName { get; init; }
    public required RawImage IssueCover { get; init; }
    public required Shape IssueProgress { get; init; }

    /// <summary>The column beside the tiles on the wide sheet; set by the scene.</summary>
    public PageColumn Column { get; set; } = null!;

    /// <summary>The arrows in the footer.</summary>
    public required Button[] TurnButtons { get; init; }

    private bool pageSwipeAllowed = true;

    public bool IsPageSwiping() => pageSwipe.IsDragging();

    public void BlockPageSwiping() => pageSwipe.Enable(false);

    public void UnblockPageSwiping() => pageSwipe.Enable(pageSwipeAllowed);

    /// <summary>Keeps the player on this page until <see cref="EnablePageSwiping"/> is called.
    /// In between, <see cref="UnblockPageSwiping"/> has no effect.</summary>
    public void DisablePageSwiping()
    {
        AllowPageSwiping(false);
        BlockPageSwiping();
    }

    public void EnablePageSwiping()
    {
        AllowPageSwiping(true);
        if (totallyVisible)
            UnblockPageSwiping();
    }

    private void AllowPageSwiping(bool allowed)
    {
        pageSwipeAllowed = allowed;
        foreach (var button in TurnButtons)
            button.Interactable = allowed;
    }

    public void DisableAllInput()
    {
        canvasGroup.BlocksHits = false;
        activeDailyPage?.DisableAllInput();
    }

    public void EnableAllInput()
    {
        canvasGroup.BlocksHits = true;
        activeDailyPage?.EnableAllInput();
    }

    public void TurnBack() => pageSwipe.Turn(PageSwipe.TurnDirection.Left);

    public void TurnForward() => pageSwipe.Turn(PageSwipe.TurnDirection.Right);

    /// <summary>Turns directly to any page, even in another month.</summary>
    public void TurnTo(Issue target, int index)
    {
        if (target.GetPage(index) is not { } chosen || chosen == page || issue is null || page is null)
            return;
        wanted = (target, chosen);
        if (target == issue ? index < issue.LookupPageIndex(page) : target.Date < issue.Date)
            TurnBack();
        else
            TurnForward();
        wanted = null;
    }

    protected override void OnFrame()
    {
        var back = World.Input.WasPressed(Key.Left) || World.Input.WasPressed(Key.PageUp);
        var forward = World.Input.WasPressed(Key.Right) || World.Input.WasPressed(Key.PageDown);
        // In an open menu, these keys aren't meant for the page.
        if (!back && !forward || !totallyVisible || !canvasGroup.BlocksHits || !Layers.PlayerIsFree)
            return;
        if (back)
            TurnBack();
        else
            TurnForward();
    }

    private void PageSwipeStarted(PageSwipe swiper)
    {
        Sfx.Play("LittleScroll");
        canvasGroup.BlocksHits = !swiper.Dragging;
        TurningCover.Active = true;
        if (activeDailyPage is not { } current)
            return;
        var back = swiper.Direction == PageSwipe.TurnDirection.Left;
        var whyNot = "";
        if ((wanted?.Page ?? FindNeighbour(back, out whyNot)) is not { } target)
        {
            if (whyNot.Length > 0)
                cantTurn.Show(whyNot);
            swiper.BlockTurn();
            swiper.SetMoveableObjects(current.Rect, null);
            return;
        }
        cantTurn.Hide();
        activePageWasRendering = current.CancelDynamicViewRendering();
        (switchingIssue, switchingPageDef) = (wanted?.Issue ?? issue!, target);
        switchingPage = current == dailyPage ? dailyPage2 : dailyPage;
        switchingPage.Node.Active = true;
        switchingPage.AssignPage(target, switchingIssue, false);
        switchingPage.BuildTextures();
        swiper.SetMoveableObjects(current.Rect, switchingPage.Rect);
    }

    private void PageSwipeFinished(PageSwipe swiper)
    {
        if (activeDailyPage is { } old && switchingPage is { } shown)
        {
            // If a tile had the keyboard focus, move it to a tile of the new page.
            if (
                World.Focus is { Visible: true, Current: { } focused }
                && focused.GetAbove<DailyPage>() == old
                && shown.ActivePanels.FirstOrDefault(static tile => tile.HasPuzzle) is { } tile
            )
                World.Focus.Show(tile.Node);
            old.Node.Active = false;
            activeDailyPage = shown;
            page = switchingPageDef;
            if (switchingIssue != issue)
                ManageIssues.instance?.SetActiveIssue(issue = switchingIssue);
            old.ClearPage();
            shown.ShowDate();
            EnteringSetupFooter();
            (switchingPage, switchingPageDef) = (null, null);
            ScreenTransitions.instance?.PageChangedViaSwipe(issue!, page!);
            Tutorial.Changed_DailyPage();
            OfferTile();
        }
        canvasGroup.BlocksHits = true;
        TurningCover.Active = false;
    }

    private void PageSwipeCancelled(PageSwipe swiper)
    {
        canvasGroup.BlocksHits = true;
        TurningCover.Active = false;
        if (switchingPage is { } incoming)
        {
            incoming.CancelDynamicViewRendering();
            incoming.ClearPage();
            incoming.Node.Active = false;
        }
        (switchingPage, switchingPageDef) = (null, null);
        if (!activePageWasRendering)
            return;
        activePageWasRendering = false;
        activeDailyPage?.ResumeRenderingTextures();
    }

    /// <summary>The next page in a direction, or the reason why there is none.</summary>
    private PageDefinition? FindNeighbour(bool back, out string whyNot)
    {
        whyNot = "";
        if (issue is null || page is null)
            return null;
        var target = issue.GetPage(issue.LookupPageIndex(page) + (back ? -1 : 1));
        if (target is null)
        {
            whyNot = (back, issue.HasDate) switch
            {
                (true, true) => StringTable.Get("page_first.month"),
                (true, false) => StringTable.Get("page_first"),
                (false, true) => StringTable.Get("page_last.month"),
                (false, false) => StringTable.Get("page_last"),
            };
            return null;
        }
        if (back || !issue.HasDate || issue.Date.AddDays(target.PageNumber - 1) <= GameSaveManager.TimeNow().Date)
            return target;
        whyNot = StringTable.Get("page_tomorrow");
        return null;
    }
}
