namespace Gridwise.Player.Engagement;

/// <summary>Chooses the suggestion for each slot.</summary>
public sealed partial class Tasks
{
    private const int EnoughForFavourites = 21;
    private const int FavouriteKinds = 5;

    private static ManageIssues Issues => ManageIssues.instance!;

    private static PuzzleDataManager Content => PuzzleDataManager.instance!;

    private static Statistics Stats => GameSaveManager.Stats;

    /// <summary>Chooses a suggestion for a slot. Random choices stay the same all day, even after a restart.</summary>
    public Task? DecideTask(Task_SlotType slot)
    {
        if (ManageIssues.instance is null || PuzzleDataManager.instance is null)
            return null;
        var lot = new SeededRandom(Statistics.GetCompressedDate(GameSaveManager.TimeNow()) * (MaxSuggestions + 1) + (int)slot);
        return slot switch
        {
            Task_SlotType.slot1 => DecideDailyPage(lot),
            Task_SlotType.slot2 => DecideSpecialIssue(),
            Task_SlotType.slot4 => DecideNewKind(lot),
            Task_SlotType.slot5 => DecideAchievement(lot),
            Task_SlotType.slot6 => DecideUnfinished(lot),
            Task_SlotType.slot7 => DecideFavourite(),
            _ => null,
        };
    }

    private static Task? DecideDailyPage(Random lot)
    {
        if (!Issues.FindToday(out var issue, out var index))
            return null;
        var page = issue!.Pages[index];
        var open = Unfinished(page);
        if (open.Count == 0)
            return DecideEarlierPage();
        var total = page.GetTotalPuzzles();
        if (!page.HasBeenStarted())
            return Suggest(Task_Type.suggestion_StartTodaysPage, Favourite(open), 1);
        if (open.Count == 1)
            return Suggest(Task_Type.suggestion_CompleteTodaysPage, open[0], total);
        var unknown = open.FindAll(puzzle => Stats.GetPuzzleCount(puzzle.Type) == 0 && !Content.IsPuzzleInProgress(puzzle.Type, puzzle.ID));
        return Suggest(Task_Type.suggestion_ProgressTodaysPage, unknown.Count > 0 ? unknown[lot.Next(unknown.Count)] : Favourite(open), total - open.Count + 1);

        Task Suggest(Task_Type why, PuzzleOnAPage puzzle, int number) => Make(Task_SlotType.slot1, why, Priority.High, puzzle, issue, index, number);
    }

    private static Task? DecideEarlierPage()
    {
        if (Playable(Issues.AnyMonthlyIssuePage_OnePuzzleAwayFromCompletion()) is { } last)
        {
            var why =
                last.issue!.Compute_PuzzlesAwayFromCompletingMonth() == 1 ? Task_Type.suggestion_CompleteMonth
                : Issues.Compute_PuzzlesAwayFromCompletingWeek(last.issue.Date.AddDays(last.page)) == 1 ? Task_Type.suggestion_CompleteWeek
                : Task_Type.suggestion_CompleteWeeklyPage;
            return Make(Task_SlotType.slot1, why, Priority.Low, last);
        }
        if (Playable(Issues.AnyMonthlyIssuePageNotCompleted()) is not { } found)
            return null;
        var page = found.issue!.Pages[found.page];
        return Make(
            Task_SlotType.slot1,
            Task_Type.suggestion_ProgressWeeklyPage,
            Priority.Low,
            found,
            page.GetTotalPuzzles() - page.GetUnfinishedPuzzlesCount() + 1
        );
    }

    /// <summary>Continues the special issue with the most progress: on its started page with the most solved puzzles, or else on its next page.
    /// If no special issue was started, suggests a new one.</summary>
    private static Task? DecideSpecialIssue()
    {
        if (Issues.hubSpecials?.MostCompleteSpecialIssue is not { } issue)
            return DecideNewSpecialIssue();
        var pages = issue.Pages.Select((page, index) => (Page: page, Index: index, Open: Unfinished(page))).Where(page => page.Open.Count > 0).ToList();
        var begun = pages.Where(page => page.Page.HasBeenStarted()).ToList();
        if (begun.Count > 0)
        {
            var (page, index, open) = begun.MaxBy(page => page.Page.Awarded);
            var total = page.GetTotalPuzzles();
            if (open.Count == 1)
                return Suggest(pages.Count == 1 ? Task_Type.suggestion_CompleteSpecialIssue : Task_Type.suggestion_CompleteSpecialPage, open[0], index, total);
            return Suggest(
                Task_Type.suggestion_ProgressSpecialPage,
                open.FindLast(puzzle => Content.IsPuzzleInProgress(puzzle.Type, puzzle.ID)) ?? open[0],
                index,
                total - open.Count + 1
            );
        }
        return pages.Count > 0 ? Suggest(Task_Type.suggestion_StartSpecialPage, pages[0].Open[0], pages[0].Index, 1) : DecideNewSpecialIssue();

        Task Suggest(Task_Type why, PuzzleOnAPage puzzle, int page, int number) => Make(Task_SlotType.slot2, why, Priority.Medium, puzzle, issue, page, number);
    }

    private static Task? DecideNewSpecialIssue()
    {
        foreach (var (_, type) in FavouriteFirst)
            if (Issues.FindUnplayedInSpecials(type) is { } found)
                return Make(Task_SlotType.slot2, Task_Type.suggestion_StartSpecialIssue, Priority.Medium, found, 1);
        return null;
    }

    private Task? DecideNewKind(Random lot)
    {
        for (var kinds = Stats.GetUnplayedPuzzleTypes().FindAll(IsPlayable); kinds.Count > 0; )
            if (FindNearest(Task_SlotType.slot4, Draw(kinds, lot)) is { } found)
                return Make(Task_SlotType.slot4, Task_Type.suggestion_SuggestedNewPuzzle, Priority.Unused, found);
        return null;
    }

    private Task? DecideAchievement(Random lot)
    {
        for (var kinds = Stats.FindAchievementsOnePuzzleAway().FindAll(type => IsPlayable(type) && Stats.GetPuzzleCount(type) > 0); kinds.Count > 0; )
            if (FindNearest(Task_SlotType.slot5, Draw(kinds, lot)) is { } found)
                return Make(Task_SlotType.slot5, Task_Type.suggestion_LevelUpAchievement, Priority.Low, found);
        return null;
    }

    private Task? DecideUnfinished(Random lot)
    {
        var taken = Others(Task_SlotType.slot6).Select(task => (task.puzzleType, task.puzzleID)).ToList();
        return Playable(Issues.FindUnfinishedPuzzle(taken, lot: lot)) is { } found
            ? Make(Task_SlotType.slot6, Task_Type.suggestion_UnfinishedPuzzle, Priority.Unused, found)
            : null;
    }

    private Task? DecideFavourite()
    {
        if (Stats.PuzzlesCompleted < EnoughForFavourites)
            return null;
        foreach (var (_, type) in FavouriteFirst.Take(FavouriteKinds))
        {
            if (FindNearest(Task_SlotType.slot7, type) is not { } found)
                continue;
            var begun = Content.IsPuzzleInProgress(type, found.ID);
            return Make(
                Task_SlotType.slot7,
                begun ? Task_Type.suggestion_FavoritePuzzleInProgress : Task_Type.suggestion_FavoritePuzzleNew,
                Priority.Unused,
                found
            );
        }
        return null;
    }

    /// <summary>The playable kinds, starting with the one that the player has solved most often.</summary>
    private static IEnumerable<(int Count, PuzzleType Type)> FavouriteFirst =>
        Stats.GetCompletedPuzzlesInDescendingOrder().Where(kind => IsPlayable(kind.Type));

    private FoundPuzzleLocation? FindNearest(Task_SlotType slot, PuzzleType type) =>
        Issues.FindNearestPuzzleType(type, ignoreIDs: [.. Others(slot).Where(task => task.puzzleType == type).Select(task => task.puzzleID)]);

    private IEnumerable<Task> Others(Task_SlotType slot) => activeTasks.Where(task => task.slotType != slot && !task.nowInvalid);

    private static PuzzleOnAPage Favourite(List<PuzzleOnAPage> puzzles) => puzzles.MaxBy(puzzle => Stats.GetPuzzleCount(puzzle.Type))!;

    private static List<PuzzleOnAPage> Unfinished(PageDefinition page) => page.GetUnfinishedPuzzles(out _).FindAll(puzzle => IsPlayable(puzzle.Type));

    /// <summary>False for kinds that this version of the game doesn't know. Pages from a later version may contain some.</summary>
    private static bool IsPlayable(PuzzleType type) => ModelKinds.Find(type) is not null;

    private static FoundPuzzleLocation? Playable(FoundPuzzleLocation? found) => found is not null && IsPlayable(found.type) ? found : null;

    private static T Draw<T>(List<T> from, Random lot)
    {
        var place = lot.Next(from.Count);
        var drawn = from[place];
        from.RemoveAt(place);
        return drawn;
    }

    private static Task Make(Task_SlotType slot, Task_Type why, Priority priority, FoundPuzzleLocation found, int number = 0) =>
        new Task
        {
            slotType = slot,
            taskType = why,
            priority = priority,
            puzzleType = found.type,
            puzzleID = found.ID,
            issue = found.issue,
            pageNumber = found.page,
        }.Counting(number, number == 0 ? 0 : found.issue!.Pages[found.page].GetTotalPuzzles());

    private static Task Make(Task_SlotType slot, Task_Type why, Priority priority, PuzzleOnAPage puzzle, Issue issue, int page, int number) =>
        Make(
            slot,
            why,
            priority,
            new FoundPuzzleLocation
            {
                type = puzzle.Type,
                ID = puzzle.ID,
                issue = issue,
                page = page,
            },
            number
        );
}
