namespace Gridwise.Wallet;

/// <summary>A panel of the reward that folds up to its head and opens again.</summary>
public sealed class PuzzleComplete_Panel : Component
{
    private float shown = -1, alphaBefore = 1;

    // Set by the scene.

    /// <summary>Runs from closed to open; the panel grows with it.</summary>
    public Tween openClosedAnimator { get; set; } = null!;
    public CanvasGroup Group { get; set; } = null!;

    /// <summary>What only the open panel has.</summary>
    public CanvasGroup Inside { get; set; } = null!;

    /// <summary>What stands there while it is closed.</summary>
    public CanvasGroup? Brief { get; set; }
    public Button expandButton { get; set; } = null!;
    public Icon expandIcon { get; set; } = null!;

    /// <summary>Keeps the panel in view while it grows.</summary>
    public cwScrollToEnsureVisible Tracker { get; set; } = null!;

    public float ClosedHeight { get; private set; }
    public float OpenedHeight { get; private set; }
    public float OpenedHeightDifference => OpenedHeight - ClosedHeight;

    public bool IsOpen => openClosedAnimator.IsOpen;

    /// <summary>It shares its room with others, and scrolls with them.</summary>
    public bool IsStacked => Node.Parent == Tracker.View.Content;

    public void SetHeights(float closed, float opened)
    {
        (ClosedHeight, OpenedHeight) = (closed, opened);
        Arrange(openClosedAnimator.Progress);
    }

    public void OpenIfClosed()
    {
        if (IsOpen) return;
        alphaBefore = Group.Alpha;
        Sfx.Play("LittleScroll");
        Inside.Node.Active = true;
        openClosedAnimator.Open();
        if (IsStacked) Tracker.TrackObject(Node);
    }

    public void Close()
    {
        if (!IsOpen) return;
        Sfx.Play("LittleScroll");
        openClosedAnimator.Close();
        Tracker.TrackObject(null);
    }

    public void Set(bool open, float alpha)
    {
        openClosedAnimator.Set(open);
        Group.Alpha = alphaBefore = alpha;
        Arrange(open ? 1 : 0);
    }

    public void Clicked_ShrinkExpand()
    {
        if (openClosedAnimator.IsPlaying) return;
        alphaBefore = 1;
        if (IsOpen) Close();
        else OpenIfClosed();
    }

    /// <summary>Another panel may have begun to open since.</summary>
    protected override void OnCreated() => openClosedAnimator.OpenDone += () =>
    {
        if (Tracker.Tracked == Node) Tracker.StopTrackingWhenVisible();
    };

    protected override void OnFrame()
    {
        if (openClosedAnimator.Progress != shown) Arrange(openClosedAnimator.Progress);
    }

    private void Arrange(float progress)
    {
        shown = progress;
        var share = Curve.Ease(progress);
        Rect.Height = float.Lerp(ClosedHeight, OpenedHeight, share);
        expandIcon.Rect.Rotation = 180 * (1 - share);
        Inside.Alpha = share;
        Inside.Node.Active = share > 0;
        if (Brief is not null)
        {
            Brief.Alpha = 1 - share;
            Brief.Node.Active = share < 1;
        }
        if (IsOpen) Group.Alpha = float.Lerp(alphaBefore, 1, share);
    }
}
