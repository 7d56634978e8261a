using System.Numerics;
using SkiaSharp;

namespace Gridwise.Hub;

/// <summary>The suggestions for what to play next, the way to the prize for following them, and the cards won with it.</summary>
public sealed class HUBChallenges : Component, ISuggestions
{
    private const float SmallStep = 190, LeastGap = 16, LongGap = 100, ListMargin = 10;

    private readonly HUBSuggestion?[] suggestions = new HUBSuggestion?[Tasks.MaxSuggestions];
    private readonly List<HUBSuggestion> shown = [];
    private readonly List<EventCard> events = [];
    private float laidOut = -1;
    private Vector2 laidOutIn;

    /// <summary>The event whose small card was pressed, until its large one shows.</summary>
    private EventCard? wanted;

    // Set by the scene.
    public HUBPanel panel { get; set; } = null!;
    public HUBBonusCards hubBonusCards { get; set; } = null!;
    public CircularProgress todo_Progress { get; set; } = null!;
    public Func<HUBSuggestion> MakeCard { get; set; } = null!;

    /// <summary>The window onto the cards and what moves in it: the open panel can have more than it has room for.</summary>
    public ScrollView Scroller { get; set; } = null!;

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

    /// <summary>Puts an event's card before all others.</summary>
    public void AddEventSuggestion(EventCard card)
    {
        card.Node.SetParent(Scroller.Content);
        card.Node.Active = true;
        events.Add(card);
        // What there is to do for it stands on the large card.
        card.Get<Button>()?.Clicked += () =>
        {
            wanted = card;
            panel.Pressed();
        };
        PositionSuggestions();
    }

    public void RemoveEventSuggestion(EventCard card)
    {
        if (!events.Remove(card)) return;
        card.Node.Destroy();
        PositionSuggestions();
    }

    /// <summary>The player comes home, or has gone on with a puzzle: the pages of the suggestions look different.</summary>
    public void UpdateSuggestions()
    {
        foreach (var card in shown) card.UpdateIfChanged();
    }

    public void UpdateBonusCards(bool setScrollToStart) => hubBonusCards.UpdateBonusCards(setScrollToStart);

    /// <summary>A boost is over. In view its card counts down and goes by itself; out of view it is taken away.</summary>
    public void BoostEnded()
    {
        if (!hubBonusCards.Node.ActiveInTree) UpdateBonusCards(false);
    }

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

    /// <summary>A panel that opens at once has its size only a moment later.</summary>
    protected override void OnFrame()
    {
        if (panel.Openness != laidOut || panel.Rect.Size != laidOutIn) PositionSuggestions();
    }

    private void Invalidate(Predicate<Tasks.Task> wanted)
    {
        foreach (var task in GameSaveManager.tasks.ActiveTasks)
            if (!task.completed && wanted(task)) task.InvalidateIt();
        if (GameSaveManager.tasks.ReplaceInvalidTasks()) LinkSuggestions(false);
    }

    /// <summary>The small cards fill the strip, each lying a little over the next; few tickets spread over the list, and many scroll.</summary>
    private void PositionSuggestions()
    {
        (laidOut, laidOutIn) = (panel.Openness, panel.Rect.Size);
        var count = events.Count + shown.Count;
        var small = HUBTicket.SmallSize.X;
        var step = count > 1 ? Math.Min(SmallStep, (Strip.Width - small) / (count - 1)) : SmallStep;
        var ticket = new Vector2(List.Width, HUBTicket.StubWidth);
        // In a narrow window the list has more room than they need.
        var spare = Math.Max(List.Height, Math.Min(List.Height + World.Longer, shown.Count * (ticket.Y + LongGap))) - shown.Count * ticket.Y;
        var gap = events.Count == 0 && shown.Count > 1 ? Math.Max(LeastGap, spare / shown.Count) : LeastGap;

        // In the open panel the cards pass below the ring and the bonus cards.
        var top = float.Lerp(0, List.Top - ListMargin, laidOut);
        Scroller.Rect.Place(0, top, panel.Rect.Width, Math.Max(Strip.Bottom + ListMargin, panel.Rect.Height - top));
        Scroller.ByHand = laidOut >= 1;
        if (laidOut < 1) Scroller.Position = default;
        Scroller.Get<Mask>()!.Enabled = laidOut > 0;

        var below = List.Top - top;
        for (var i = 0; i < events.Count; i++)
        {
            events[i].SetSize(Closed(i), new Vector2(List.Left, below), new Vector2(List.Width, events[i].OpenHeight), Covered(i), laidOut);
            events[i].Node.ToBack();
            below += events[i].OpenHeight + LeastGap;
        }
        for (var i = 0; i < shown.Count; i++)
        {
            var place = events.Count + i;
            shown[i].SetSize(Closed(place), new Vector2(List.Left, below), ticket, Covered(place), laidOut);
            shown[i].Node.ToBack();
            below += ticket.Y + gap;
        }
        Scroller.Content!.Rect.Place(0, 0, panel.Rect.Width, Math.Max(Scroller.Rect.Height, laidOut >= 1 ? below : 0));

        var prize = Vector2.Lerp(PrizePlace, PrizeOpenPlace, laidOut);
        todo_Progress.Rect.Place(prize.X, prize.Y, todo_Progress.Rect.Width, todo_Progress.Rect.Height);
        todo_Progress.Rect.Scale = new Vector2(float.Lerp(1, PrizeOpenScale, laidOut));

        if (laidOut < 1 || wanted is null) return;
        if (events.Contains(wanted)) Scroller.Reveal(wanted.Node);
        wanted = null;

        float Covered(int place) => place == 0 ? 0 : Math.Max(0, small - step);

        Vector2 Closed(int place) => new(Strip.Left + place * step, Strip.Top - top);
    }
}
