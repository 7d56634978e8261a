using System.Numerics;

namespace Gridwise.Hub;

/// <summary>A suggestion as a ticket: a stub in the colour of its slot, and the reason to play.
/// In the closed panel, only the stub is shown, as a small card.</summary>
public sealed class HUBSuggestion : Component
{
    /// <summary>The progress of opening at which the text appears. Before that, there is no space for it.</summary>
    private const float WordsAfter = 0.7f;
    private const float LabelEdge = 5;

    private static readonly Vector2 SmallSign = new(44, 24);
    private static readonly Vector2 LargeSign = new(36, 36);
    private const float SmallSignSide = 92;
    private const float LargeSignSide = 108;

    /// <summary>The distance by which a page's ring moves to the right if neither a button nor a cover is beside it.</summary>
    private const float StandsAlone = 124;

    private const float TextLeft = 220;
    private const float TextWidth = 840;
    private const float TextBesideRing = 776;

    public required HUBTicket Ground { get; init; }
    public required Icon puzzleIcon { get; init; }
    public required Text Label { get; init; }
    public required CanvasGroup Paper { get; init; }
    public required Text description { get; init; }
    public required HUBDay hubDay { get; init; }
    public required HUBSpecialIssue specialIssue { get; init; }
    public required LevelBadge Badge { get; init; }
    public required Icon Picture { get; init; }
    public required Button PlayButton { get; init; }
    public required Icon Arrow { get; init; }

    public Tasks.Task? AssignedTask { get; private set; }

    public Color Color => Ground.Color;

    public void Setup(Tasks.Task task)
    {
        AssignedTask = task;
        (Ground.Color, Picture.Picture) = task.slotType switch
        {
            Tasks.Task_SlotType.slot2 => (Theme.SpecialTask, ""),
            Tasks.Task_SlotType.slot4 => (Theme.NewTask, "light-bulb"),
            Tasks.Task_SlotType.slot5 => (Theme.LevelTask, ""),
            Tasks.Task_SlotType.slot6 => (Theme.BegunTask, "lying-pencil"),
            Tasks.Task_SlotType.slot7 => (Theme.FavouriteTask, "red-heart"),
            _ => (Theme.DailyTask, ""),
        };
        // Turn the pencil's picture, so that it seems to write.
        var writes = task.slotType == Tasks.Task_SlotType.slot6;
        (Picture.Rect.Rotation, Picture.Rect.Scale) = (writes ? 35 : 0, new Vector2(writes ? 1.4f : 1));
        puzzleIcon.Picture = PuzzleDataManager.GetPuzzleIcon(task.puzzleType);
        var today = task.taskType is >= Tasks.Task_Type.suggestion_StartTodaysPage and <= Tasks.Task_Type.suggestion_CompleteTodaysPage;
        PlayButton.Node.Active = today;
        Arrow.Node.Active = !today;
        specialIssue.Node.Active = task.slotType == Tasks.Task_SlotType.slot2;
        hubDay.Node.Active = specialIssue.Node.Active || task.slotType == Tasks.Task_SlotType.slot1;
        hubDay.NamesMonth = !today;
        hubDay.Rect.Shift = new Vector2(today || specialIssue.Node.Active ? 0 : StandsAlone, 0);
        description.Rect.Place(TextLeft, 0, specialIssue.Node.Active ? TextBesideRing : TextWidth, HUBTicket.StubWidth);
        Badge.Node.Active = task.slotType == Tasks.Task_SlotType.slot5;
        Label.Value = task.slotType switch
        {
            Tasks.Task_SlotType.slot2 => StringTable.Get("suggestion_page", task.pageNumber + 1),
            Tasks.Task_SlotType.slot4 => StringTable.Get("suggestion_new"),
            Tasks.Task_SlotType.slot5 => StringTable.Get("suggestion_rank", NextLevel(task)),
            Tasks.Task_SlotType.slot6 => StringTable.Get("suggestion_begun"),
            Tasks.Task_SlotType.slot7 => StringTable.Get("suggestion_favorite"),
            _ when today => StringTable.Get("suggestion_today"),
            _ => NameDay(task.issue!.Date.AddDays(task.pageNumber)),
        };
        ShowTask(task);
    }

    /// <summary>Updates the progress of the page, the issue or the level.</summary>
    public void UpdateIfChanged()
    {
        if (AssignedTask is not { completed: false, nowInvalid: false } task)
            return;
        task.UpdateIfChanged();
        ShowTask(task);
    }

    /// <summary>Places the ticket between its place in the closed panel and that in the open one.</summary>
    /// <param name="covered">The width of the small card that is hidden by the one before it.</param>
    public void SetSize(Vector2 closedPlace, Vector2 openPlace, Vector2 openSize, float covered, float openness)
    {
        var place = Vector2.Lerp(closedPlace, openPlace, openness);
        var size = Vector2.Lerp(HUBTicket.SmallSize, openSize, openness);
        Rect.Place(place.X, place.Y, size.X, size.Y);
        Ground.Openness = openness;
        var sign = Vector2.Lerp(SmallSign + new Vector2(covered / 2, 0), LargeSign, openness);
        var side = float.Lerp(SmallSignSide, LargeSignSide, openness);
        puzzleIcon.Rect.Place(sign.X, sign.Y, side, side);
        Label.Rect.Place(
            covered + LabelEdge,
            HUBTicket.SmallSize.Y - HUBTicket.LabelHeight,
            HUBTicket.StubWidth - covered - 2 * LabelEdge,
            HUBTicket.LabelHeight
        );
        Label.Alpha = 1 - openness;
        Paper.Alpha = Math.Max(0, openness - WordsAfter) / (1 - WordsAfter);
        Paper.Node.Active = Paper.Alpha > 0;
    }

    public void Clicked_Card()
    {
        if (AssignedTask is { } task)
            Analytics.Record_SuggestionClicked((int)task.slotType);
        Clicked_Play();
    }

    public void Clicked_Play()
    {
        if (AssignedTask is not { issue: { } issue, puzzleID: not 0 } task)
            return;
        Sfx.Play("SelectPuzzle");
        ScreenTransitions.instance?.screen_HUB?.SetDefaultMode(HUBMode.Summary, null, null);
        task.DoingIt();
        ScreenTransitions.instance?.SelectPageAndPlayPuzzle(issue, task.pageNumber, task.puzzleType, task.puzzleID);
    }

    private void ShowTask(Tasks.Task task)
    {
        var detail = task.Detail.Length > 0 ? $"\n<size=32><color=#626E8A>{Text.Escape(task.Detail)}</color></size>" : "";
        description.Value = $"<b>{Text.Escape(task.Heading)}</b>{detail}";
        if (hubDay.Node.Active)
        {
            hubDay.Show(task.pageNumber + 1, task.issue?.GetPage(task.pageNumber), true);
            hubDay.HighlightPuzzle(task.puzzleType, task.puzzleID);
        }
        if (specialIssue.Node.Active && task.issue is { } issue)
            specialIssue.Configure(issue);
        if (Badge.Node.Active)
            (Badge.Level, Badge.Sign) = (NextLevel(task), puzzleIcon.Picture);
    }

    /// <summary>A past day, with the year unless it is this one.</summary>
    private static string NameDay(DateTime day) => StringTable.Date(day, day.Year == GameSaveManager.TimeNow().Year ? "MMM d" : "MMM d, yyyy");

    private static int NextLevel(Tasks.Task task) => Math.Max(1, GameSaveManager.Stats.getAchievementLevel(task.puzzleType)) + 1;
}
