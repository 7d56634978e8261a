namespace Gridwise.Pages;

/// <summary>The tile on which the magazine shows what else it has: one offer after the other, fading over.</summary>
public sealed class MoreGamePanel : Component
{
    private const float fade_duration = 0.4f, Retry = 10;
    private const int MostSkips = 10;

    /// <summary>All such tiles go through the offers together, also when the page turns.</summary>
    private static readonly WorldLocal<Turn> Shared = new(static () => new());

    private float fade_ElapsedTime;
    private MoreGameOffer? fade_A, fade_B;

    // Set by the scene.
    public IReadOnlyList<MoreGameOffer> items { get; set; } = [];
    public Tween fader { get; set; } = null!;
    public RectTransform Print { get; set; } = null!;

    /// <summary>Rests while the page is covered.</summary>
    public bool frozen { get; private set; }

    public void Show(int column, int row, int across, int down)
    {
        PageGrid.InUse.Place(Rect, column, row, across, down);
        DailySnippet.Fit(Print, Rect.Width);
        Node.Active = true;
        fader.Set(true);
        if (!items[Shared.Value.StartItem].Fill()) Switch();
        showPanel();
    }

    public void Hide() => Node.Active = false;

    public void Freeze(bool freeze)
    {
        frozen = freeze;
        if (freeze) showPanel();
    }

    /// <summary>What Enter would open stays until then.</summary>
    private bool HasKeyboard => World.Focus is { Visible: true, Current: { } control } && control.GetAbove<MoreGamePanel>() == this;

    protected override void OnFrame()
    {
        if (frozen) return;
        var turn = Shared.Value;
        // It counts on while the window rests, and that is no smooth time.
        if (!HasKeyboard && turn.panels_timeToSwitch > 0 && (turn.panels_timeToSwitch -= Clock.FrameTime) <= 0) Switch();
        if (fade_A is null) return;
        fade_ElapsedTime = Math.Min(fade_duration, fade_ElapsedTime + Clock.SmoothFrameTime);
        var share = Curve.Ease(fade_ElapsedTime / fade_duration);
        (fade_A.Group.Alpha, fade_B!.Group.Alpha) = (share, 1 - share);
        if (share >= 1) showPanel();
    }

    /// <summary>Goes on to the next offer that has something to show.</summary>
    private void Switch()
    {
        var turn = Shared.Value;
        var previousItem = turn.StartItem;
        turn.panels_timeToSwitch = Retry;
        for (var skip = 0; skip < MostSkips; skip++)
        {
            turn.StartItem = (turn.StartItem + 1) % items.Count;
            if (!items[turn.StartItem].Fill()) continue;
            turn.panels_timeToSwitch = items[turn.StartItem].Duration;
            if (turn.StartItem == previousItem) return;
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
        public float panels_timeToSwitch = 5;
    }
}
