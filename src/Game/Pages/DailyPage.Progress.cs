using System.Collections;
using System.Numerics;

namespace Gridwise.Pages;

/// <summary>The progress of the page, and the celebration when its last puzzle is solved.</summary>
public sealed partial class DailyPage
{
    private const float SettleTime = 1;
    private const float PlaqueTime = 0.5f;

    private bool showingPageCompleted;

    /// <summary>Shown above a completed page, and behind its tiles.</summary>
    public required Node completedPlaque { get; init; }
    public required CanvasGroup completedGround { get; init; }

    /// <summary>Whether all puzzles are solved, and the page shows that or is about to.</summary>
    public bool pageHasBeenCompleted { get; private set; }

    public bool HasPageBeenCompleted() => pageHasBeenCompleted;

    /// <summary>Updates the page's progress. If the last puzzle was just solved, the page is only shown as completed after the celebration.</summary>
    public void UpdateProgress(bool returnedFromGame)
    {
        if (ActivePage is not { } page)
            return;
        pageHasBeenCompleted = false;
        if (!todaysPage && page.DailyDiscountGiven)
            UpdatePrices();
        var wasShowing = showingPageCompleted;
        showingPageCompleted = page.IsComplete;
        if (!showingPageCompleted)
        {
            ShowCompletion(0, 0);
            return;
        }
        if (returnedFromGame && !wasShowing)
            pageHasBeenCompleted = true;
        else
            showPageCompleted();
    }

    public void showPageCompleted()
    {
        if (!showingPageCompleted)
            return;
        pageHasBeenCompleted = true;
        ShowCompletion(1, 1);
    }

    /// <summary>Lets the tiles move closer together, and the plaque grow below them.</summary>
    public void AnimatePageCompleted()
    {
        pageHasBeenCompleted = true;
        Run(animatePageCompleted());
    }

    /// <summary>Drops the seal of a solved puzzle onto its tile.</summary>
    public void AnimateCompletedPuzzle(PuzzleType type, int id) => FindTile(type, id)?.AnimateTicked();

    // For the developer panel.

    public void _CompletePage() => CompleteAll(PuzzleTiles, true);

    public void _NearlyCompletePage()
    {
        if (PuzzleTiles.FirstOrDefault() is not { } first || ActivePage is not { } page)
            return;
        Uncomplete(first);
        CompleteAll(PuzzleTiles.Skip(1), false);
        GameSaveManager.Stats.removeCompletedPage(page.dbID, page.Date, page.PageNumber);
        GameSaveManager.Stats.removeCompletedIssue(ActiveIssue!.dbID);
    }

    public void _UncompletePage()
    {
        if (ActivePage is not { } page)
            return;
        foreach (var tile in PuzzleTiles)
            Uncomplete(tile);
        GameSaveManager.Stats.removeCompletedPage(page.dbID, page.Date, page.PageNumber);
        GameSaveManager.tasks.BuildTasks(true);
        UpdateProgress(false);
    }

    private void CompleteAll(IEnumerable<Puzzle_Panel> tiles, bool book)
    {
        if (ActivePage is not { } page)
            return;
        foreach (var tile in tiles)
        {
            if (Content.IsPuzzleCompleted(tile.PuzzleType, tile.PuzzleID, out _))
                continue;
            Content.ForceCompleted(tile.PuzzleType, tile.PuzzleID, true);
            GameSaveManager.Stats.completedPuzzle_Remote(tile.PuzzleType, tile.PuzzleID);
            tile.UpdateIt();
        }
        if (book)
            GameSaveManager.Stats.completedPage(page.dbID, page.Date, page.PageNumber, out _, out _, true);
        UpdateProgress(false);
    }

    private static void Uncomplete(Puzzle_Panel tile)
    {
        Content.ForceUncompleted(tile.PuzzleType, tile.PuzzleID);
        tile.UpdateIt();
    }

    /// <summary>Lays the page out between its normal form (0) and its completed one (1). The plaque has its own progress.</summary>
    private void ShowCompletion(float share, float plaque)
    {
        PlaceContainer(share);
        completedGround.Alpha = share;
        completedGround.Node.Active = share > 0;
        completedPlaque.Active = plaque > 0;
        completedPlaque.Rect.Scale = new Vector2(plaque);
    }

    private void PlaceContainer(float completed)
    {
        // Leave more space for the plaque on the wide sheet, which is lower.
        var (small, rise) = PageGrid.InUse.Shape == PageShape.FiveByThree ? (0.89f, 57) : (0.92f, 78);
        var scale = PageGrid.InUse.Scale * float.Lerp(1, small, completed);
        puzzleContainer.Rect.Scale = new Vector2(scale);
        puzzleContainer.Rect.AnchoredPosition = new Vector2(0, rise * completed * scale);
    }

    private IEnumerator animatePageCompleted()
    {
        yield return null;
        yield return Wait.Seconds(0.4f);
        FadeInPanels(null);
        yield return Animations.Steps(SettleTime, share => ShowCompletion(Curve.Ease(share), 0));
        yield return Animations.Steps(PlaqueTime, share => ShowCompletion(1, Curve.Ease(share)));
    }
}
