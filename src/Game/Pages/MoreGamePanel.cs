namespace Gridwise.Pages;

/// <summary>The tile that shows what else there is to play. It fades from one offer to the next.</summary>
public sealed class MoreGamePanel : Component
{
    private const float fade_duration = 0.4f;
    private const float Retry = 10;
    private const int MostSkips = 10;

    /// <summary>The position in the list of offers. All such tiles share it, so that the order continues when the page turns.</summary>
    private static readonly WorldLocal<Turn> Shared = new(static () => new());

    private float fade_ElapsedTime;
    private MoreGameOffer? fade_A;
    private MoreGameOffer? fade_B;

    // Set by the scene.
    public IReadOnlyList<MoreGameOffer> items { get; set; } = [];
    public required Tween fader { get; init; }
    public required RectTransform Print { get; init; }

    /// <summary>Whether the tile is paused, as something covers the page.</summary>
    public bool frozen { get; private set; }

    public void Show(int column, int row, int across, int down)
    {
        PageGrid.InUse.Place(Rect, column, row, across, down);
        DailySnippet.Fit(Print, Rect.Width);
        Node.Active = true;
        fader.Set(true);
        Refresh();
    }

    /// <summary>Updates the offer, as the player may have begun what it shows.</summary>
    public void Refresh()
    {
        if (!items[Shared.Value.StartItem].Fill())
            Switch();
        showPanel();
    }

    public void Hide() => Node.Active = false;

    public void Freeze(bool freeze)
    {
        frozen = freeze;
        if (freeze)
            showPanel();
    }

    /// <summary>Whether the tile has the keyboard focus. Then the offer doesn't change, so that Enter opens the one that is shown.</summary>
    private bool HasKeyboard => World.Focus is { Visible: true, Current: { } control } && control.GetAbove<MoreGamePanel>() == this;

    protected override void OnFrame()
    {
        if (frozen)
            return;
        var turn = Shared.Value;
        // Use the real frame time here, as it includes the time in which the game was idle.
        if (!HasKeyboard && turn.panels_timeToSwitch > 0 && (turn.panels_timeToSwitch -= Clock.FrameTime) <= 0)
            Switch();
        if (fade_A is null)
            return;
        fade_ElapsedTime = Math.Min(fade_duration, fade_ElapsedTime + Clock.SmoothFrameTime);
        var share = Curve.Ease(fade_ElapsedTime / fade_duration);
        (fade_A.Group.Alpha, fade_B!.Group.Alpha) = (share, 1 - share);
        if (share >= 1)
            showPanel();
    }

    /// <summary>Switches to the next offer that is available.</summary>
    private void Switch()
    {
        var turn = Shared.Value;
        var previousItem = turn.StartItem;
        turn.panels_timeToSwitch = Retry;
        for (var skip = 0; skip < MostSkips; skip++)
        {
            turn.StartItem = (turn.StartItem + 1) % items.Count;
            if (!items[turn.StartItem].Fill())
                continue;
            turn.panels_timeToSwitch = items[turn.StartItem].Duration;
            if (turn.StartItem == previousItem)
                return;
            (fade_A, fade_B, fade_ElapsedTime) = (items[turn.StartItem], items[previousItem], 0);
            fade_A.Node.Active = fade_B.Node.Active = true;
            fade_A.Group.BlocksHits = fade_B.Group.BlocksHits = false;
            return;
        }
    }

    private void showPanel()
    {
        fade_A = fade_B = null;
        for (var i = 0; i < items.Count; i++)
        {
            var shown = i == Shared.Value.StartItem;
            items[i].Node.Active = items[i].Group.BlocksHits = shown;
            items[i].Group.Alpha = shown ? 1 : 0;
        }
    }

    private sealed class Turn
    {
        public int StartItem;
        public float panels_timeToSwitch = 8;
    }
}
