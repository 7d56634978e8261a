using System.Collections;
using System.Numerics;
using SkiaSharp;

namespace Gridwise.Hub;

/// <summary>The panel with the suggestions for what to play next, the progress to the prize for following them, and the bonus cards won so far.</summary>
public sealed class HUBChallenges : Component, ISuggestions
{
    private const float SmallStep = 190;
    private const float LeastGap = 16;
    private const float LongGap = 100;
    private const float ListMargin = 10;
    private const float SlideTime = 0.3f;
    private const float SlideWay = 1536;

    private readonly HUBSuggestion?[] suggestions = new HUBSuggestion?[Tasks.MaxSuggestions];
    private readonly List<HUBSuggestion> shown = [];
    private readonly List<EventCard> events = [];
    private Routine? sliding;
    private float laidOut = -1;
    private Vector2 laidOutIn;

    /// <summary>The event whose small card was clicked, until its large one is visible.</summary>
    private EventCard? wanted;

    // Set by the scene.
    public required HUBPanel panel { get; init; }
    public required HUBBonusCards hubBonusCards { get; init; }
    public required CircularProgress todo_Progress { get; init; }
    public required Func<HUBSuggestion> MakeCard { get; init; }

    /// <summary>Scrolls the cards, as the open panel may not have space for all.</summary>
    public required ScrollView Scroller { get; init; }

    /// <summary>The area of the small cards in the closed panel, and that of the tickets in the open one.
    /// If there are few tickets, they spread over the area; if there are many, they continue below it.</summary>
    public SKRect Strip { get; set; }
    public SKRect List { get; set; }

    /// <summary>The place of the progress ring in the closed and in the open panel, and its scale in the open one.</summary>
    public Vector2 PrizePlace { get; set; }
    public Vector2 PrizeOpenPlace { get; set; }
    public float PrizeOpenScale { get; set; } = 1;

    public void FinalizeSetup()
    {
        LinkSuggestions(false);
        UpdateBonusCards(false);
    }

    /// <summary>Shows the current tasks. With "animate", the earlier ones slide out first, and the new ones fade in.</summary>
    public void LinkSuggestions(bool animate)
    {
        sliding?.Stop();
        sliding = animate ? Run(Replace()) : null;
        if (!animate)
            ShowTasks(false);
    }

    /// <summary>Shows the new tasks at once. Called when the player leaves, as the earlier ones may still be sliding out.</summary>
    public void EndSlide()
    {
        if (sliding is { Done: false })
            LinkSuggestions(false);
    }

    private IEnumerator Replace()
    {
        var cards = shown.ConvertAll(static card => (card.Rect, Group: card.Get<CanvasGroup>()!));
        cards.ForEach(static card => card.Group.BlocksHits = false);
        yield return Wait.While(() => panel.PanelOpened && panel.Openness < 1);
        yield return Animations.Steps(SlideTime, share =>
        {
            foreach (var (rect, group) in cards)
                (rect.Shift, group.Alpha) = (new(SlideWay * Curve.Smooth.At(share), 0), 1 - share);
        });
        ShowTasks(true);
    }

    private void ShowTasks(bool fadeIn)
    {
        shown.Clear();
        for (var slot = 0; slot < suggestions.Length; slot++)
        {
            var task = GameSaveManager.tasks.GetTask((Tasks.Task_SlotType)slot) is { completed: false, nowInvalid: false } open ? open : null;
            if (task is null)
            {
                if (suggestions[slot] is { } over)
                    over.Node.Active = false;
                continue;
            }
            var card = suggestions[slot] ??= MakeCard();
            shown.Add(card);
            var group = card.Get<CanvasGroup>()!;
            (card.Rect.Shift, group.Alpha, group.BlocksHits) = (default, 1, true);
            if (card.AssignedTask == task && card.Node.Active)
                continue;
            card.Setup(task);
            card.Node.Active = true;
            if (fadeIn && card.Get<Tween>() is { } fade)
            {
                fade.Set(false);
                fade.Open();
            }
        }
        shown.Sort(
            static (a, b) => (-(int)a.AssignedTask!.priority, a.AssignedTask.slotType).CompareTo((-(int)b.AssignedTask!.priority, b.AssignedTask.slotType))
        );
        PositionSuggestions();
        UpdateProgressCircle();
    }

    /// <summary>Adds an event's card before all others.</summary>
    public void AddEventSuggestion(EventCard card)
    {
        card.Node.SetParent(Scroller.Content);
        card.Node.Active = true;
        events.Add(card);
        // The small card opens the panel, where the event's large card explains what to do.
        card.Get<Button>()?.Clicked += () =>
        {
            if (panel.PanelOpened)
            {
                card.Clicked();
                return;
            }
            wanted = card;
            panel.Pressed();
        };
        PositionSuggestions();
    }

    public void RemoveEventSuggestion(EventCard card)
    {
        if (!events.Remove(card))
            return;
        card.Node.Destroy();
        PositionSuggestions();
    }

    /// <summary>Updates the page previews of the suggestions, after the player has come home or has played.</summary>
    public void UpdateSuggestions()
    {
        foreach (var card in shown)
            card.UpdateIfChanged();
    }

    public void UpdateBonusCards(bool setScrollToStart) => hubBonusCards.UpdateBonusCards(setScrollToStart);

    /// <summary>Updates the cards after a boost has ended. Visible cards remove themselves when their countdown ends.</summary>
    public void BoostEnded()
    {
        if (!hubBonusCards.Node.ActiveInTree)
            UpdateBonusCards(false);
    }

    private void UpdateProgressCircle() => todo_Progress.Show(Tasks.totalTasksToGetAPrize - GameSaveManager.tasks.tasksRemainingBeforePrize);

    /// <summary>Replaces all suggestions after a puzzle was removed from its page.</summary>
    public void PuzzleHidden() => Invalidate(static _ => true);

    public void IssueHidden(Issue issue) => Invalidate(task => task.issue == issue);

    /// <summary>Whether a puzzle is one of the suggestions, and the colours of its card.</summary>
    public bool IsPuzzleASuggestion(PuzzleType type, int id, out Color suggestionColor, out Color titleColor)
    {
        // If several suggestions are for this puzzle, prefer any other to the one for begun puzzles.
        var card = shown
            .Where(card => card.AssignedTask!.puzzleType == type && card.AssignedTask.puzzleID == id)
            .MinBy(static card => card.AssignedTask!.slotType == Tasks.Task_SlotType.slot6);
        (suggestionColor, titleColor) = card is null ? (Color.White, Color.Black) : (card.Color, Theme.OnColour);
        return card is not null;
    }

    /// <summary>Lays the cards out again when the panel's size changes. If a panel opens without animation, that is one frame later.</summary>
    protected override void OnFrame()
    {
        if (panel.Openness != laidOut || panel.Rect.Size != laidOutIn)
            PositionSuggestions();
    }

    private void Invalidate(Predicate<Tasks.Task> wanted)
    {
        foreach (var task in GameSaveManager.tasks.ActiveTasks)
            if (!task.completed && wanted(task))
                task.InvalidateIt();
        if (GameSaveManager.tasks.ReplaceInvalidTasks())
            LinkSuggestions(false);
    }

    /// <summary>Places the cards: small ones overlap on the strip, tickets spread over the list, or scroll if there are many.</summary>
    private void PositionSuggestions()
    {
        (laidOut, laidOutIn) = (panel.Openness, panel.Rect.Size);
        var count = events.Count + shown.Count;
        var small = HUBTicket.SmallSize.X;
        var step = count > 1 ? Math.Min(SmallStep, (Strip.Width - small) / (count - 1)) : SmallStep;
        var ticket = new Vector2(List.Width, HUBTicket.StubWidth);
        // In a narrow window, the list is higher than the tickets need.
        var spare = Math.Max(List.Height, Math.Min(List.Height + World.Longer, shown.Count * (ticket.Y + LongGap))) - shown.Count * ticket.Y;
        var gap = events.Count == 0 && shown.Count > 1 ? Math.Max(LeastGap, spare / shown.Count) : LeastGap;

        // In the open panel, the cards are below the ring and the bonus cards.
        var top = float.Lerp(0, List.Top - ListMargin, laidOut);
        Scroller.Rect.Place(0, top, panel.Rect.Width, Math.Max(Strip.Bottom + ListMargin, panel.Rect.Height - top));
        Scroller.ByHand = laidOut >= 1;
        if (laidOut < 1)
            Scroller.Position = default;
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

        if (laidOut < 1 || wanted is null)
            return;
        if (events.Contains(wanted))
            Scroller.Reveal(wanted.Node);
        wanted = null;

        float Covered(int place) => place == 0 ? 0 : Math.Max(0, small - step);

        Vector2 Closed(int place) => new(Strip.Left + place * step, Strip.Top - top);
    }
}
