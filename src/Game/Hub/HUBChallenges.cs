using System.Numerics;
using SkiaSharp;

namespace Gridwise.Hub;

/// <summary>The suggestions for what to play next, the way to the prize for following them, and the cards won with it.</summary>
public sealed class HUBChallenges : Component
{
    private const float SmallStep = 190, LeastGap = 16;

    private readonly HUBSuggestion?[] suggestions = new HUBSuggestion?[Tasks.MaxSuggestions];
    private readonly List<HUBSuggestion> shown = [];
    private float laidOut = -1;

    // Set by the scene.
    public HUBPanel panel { get; set; } = null!;
    public HUBBonusCards hubBonusCards { get; set; } = null!;
    public CircularProgress todo_Progress { get; set; } = null!;
    public Func<HUBSuggestion> MakeCard { get; set; } = null!;

    /// <summary>Where the small cards stand while the panel is closed, and in the open one the area that few tickets spread over; many go on below it.</summary>
    public SKRect Strip { get; set; }
    public SKRect List { get; set; }

    /// <summary>Where the ring to the prize stands in the closed and in the open panel, and how much larger it is there.</summary>
    public Vector2 PrizePlace { get; set; }
    public Vector2 PrizeOpenPlace { get; set; }
    public float PrizeOpenScale { get; set; } = 1;

    public void FinalizeSetup()
    {
        LinkSuggestions(false);
        UpdateBonusCards(false);
    }

    /// <summary>Shows the tasks as they are now; new ones can fade in.</summary>
    public void LinkSuggestions(bool animate)
    {
        shown.Clear();
        for (var slot = 0; slot < suggestions.Length; slot++)
        {
            var task = GameSaveManager.tasks.GetTask((Tasks.Task_SlotType)slot) is { completed: false, nowInvalid: false } open ? open : null;
            if (task is null)
            {
                if (suggestions[slot] is { } over) over.Node.Active = false;
                continue;
            }
            var card = suggestions[slot] ??= MakeCard();
            shown.Add(card);
            if (card.AssignedTask == task && card.Node.Active) continue;
            card.Setup(task);
            card.Node.Active = true;
            if (animate && card.Get<Tween>() is { } fade)
            {
                fade.Set(false);
                fade.Open();
            }
        }
        shown.Sort(static (a, b) => (-(int)a.AssignedTask!.priority, a.AssignedTask.slotType).CompareTo((-(int)b.AssignedTask!.priority, b.AssignedTask.slotType)));
        PositionSuggestions();
        UpdateProgressCircle();
    }

    /// <summary>The player comes home, or has gone on with a puzzle: the pages of the suggestions look different.</summary>
    public void UpdateSuggestions()
    {
        foreach (var card in shown) card.UpdateIfChanged();
    }

    public void UpdateBonusCards(bool setScrollToStart) => hubBonusCards.UpdateBonusCards(setScrollToStart);

    public void UpdateProgressCircle() => todo_Progress.Show(Tasks.totalTasksToGetAPrize - GameSaveManager.tasks.tasksRemainingBeforePrize);

    /// <summary>A puzzle was taken out of its page: all suggestions are chosen anew.</summary>
    public void PuzzleHidden() => Invalidate(static _ => true);

    public void IssueHidden(Issue issue) => Invalidate(task => task.issue == issue);

    /// <summary>Whether a puzzle is one of the suggestions, and the colours of its card.</summary>
    public bool IsPuzzleASuggestion(PuzzleType type, int id, out Color suggestionColor, out Color titleColor)
    {
        // What was begun gives way to the other reasons to play a puzzle.
        var card = shown.Where(card => card.AssignedTask!.puzzleType == type && card.AssignedTask.puzzleID == id).MinBy(static card => card.AssignedTask!.slotType == Tasks.Task_SlotType.slot6);
        (suggestionColor, titleColor) = card is null ? (Color.White, Color.Black) : (card.Color, Theme.OnColour);
        return card is not null;
    }

    protected override void OnFrame()
    {
        if (panel.Openness != laidOut) PositionSuggestions();
    }

    private void Invalidate(Predicate<Tasks.Task> wanted)
    {
        foreach (var task in GameSaveManager.tasks.ActiveTasks)
            if (!task.completed && wanted(task)) task.InvalidateIt();
        if (GameSaveManager.tasks.ReplaceInvalidTasks()) LinkSuggestions(false);
    }

    /// <summary>The small cards fill the strip, each lying a little over the next; few tickets spread over the list.</summary>
    private void PositionSuggestions()
    {
        laidOut = panel.Openness;
        var count = shown.Count;
        var small = HUBTicket.SmallSize.X;
        var step = count > 1 ? Math.Min(SmallStep, (Strip.Width - small) / (count - 1)) : SmallStep;
        var ticket = new Vector2(List.Width, HUBTicket.StubWidth);
        var spare = List.Height - count * ticket.Y;
        var gap = count > 1 ? Math.Max(LeastGap, spare / count) : LeastGap;
        for (var i = 0; i < count; i++)
        {
            shown[i].SetSize(new Vector2(Strip.Left + i * step, Strip.Top), new Vector2(List.Left, List.Top + i * (ticket.Y + gap)), ticket, i == 0 ? 0 : Math.Max(0, small - step), laidOut);
            shown[i].Node.ToBack();
        }
        var place = Vector2.Lerp(PrizePlace, PrizeOpenPlace, laidOut);
        todo_Progress.Rect.Place(place.X, place.Y, todo_Progress.Rect.Width, todo_Progress.Rect.Height);
        todo_Progress.Rect.Scale = new Vector2(float.Lerp(1, PrizeOpenScale, laidOut));
    }
}
