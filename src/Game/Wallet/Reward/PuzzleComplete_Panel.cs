namespace Gridwise.Wallet;

/// <summary>A panel of the reward screen that can be collapsed to its header.</summary>
public sealed class PuzzleComplete_Panel : Component
{
    private float shown = -1;
    private float alphaBefore = 1;

    // Set by the scene.

    /// <summary>The progress of opening, which determines the panel's height.</summary>
    public required Tween openClosedAnimator { get; init; }
    public required CanvasGroup Group { get; init; }

    /// <summary>Content that is only visible in the open panel.</summary>
    public required CanvasGroup Inside { get; init; }

    /// <summary>Content that is only visible in the collapsed panel.</summary>
    public CanvasGroup? Brief { get; set; }
    public required Button expandButton { get; init; }
    public required Icon expandIcon { get; init; }

    /// <summary>Scrolls to keep the panel visible while it opens or closes.</summary>
    public required cwScrollToEnsureVisible Tracker { get; init; }

    public float ClosedHeight { get; private set; }
    public float OpenedHeight { get; private set; }
    public float OpenedHeightDifference => OpenedHeight - ClosedHeight;

    public bool IsOpen => openClosedAnimator.IsOpen;

    /// <summary>Whether the panel is in the scrolling column with others.</summary>
    public bool IsStacked => Node.Parent == Tracker.View.Content;

    public void SetHeights(float closed, float opened)
    {
        (ClosedHeight, OpenedHeight) = (closed, opened);
        Arrange(openClosedAnimator.Progress);
    }

    public void OpenIfClosed()
    {
        if (IsOpen)
            return;
        alphaBefore = Group.Alpha;
        Sfx.Play("LittleScroll");
        Inside.Node.Active = true;
        openClosedAnimator.Open();
        Track();
    }

    public void Close()
    {
        if (!IsOpen)
            return;
        Sfx.Play("LittleScroll");
        openClosedAnimator.Close();
        Track();
    }

    public void Set(bool open, float alpha)
    {
        openClosedAnimator.Set(open);
        Group.Alpha = alphaBefore = alpha;
        Arrange(open ? 1 : 0);
    }

    public void Clicked_ShrinkExpand()
    {
        if (openClosedAnimator.IsPlaying)
            return;
        alphaBefore = 1;
        if (IsOpen)
            Close();
        else
            OpenIfClosed();
    }

    protected override void OnCreated()
    {
        openClosedAnimator.OpenDone += StopTracking;
        openClosedAnimator.CloseDone += StopTracking;
    }

    protected override void OnFrame()
    {
        if (openClosedAnimator.Progress != shown)
            Arrange(openClosedAnimator.Progress);
    }

    private void Track()
    {
        if (IsStacked)
            Tracker.TrackObject(Node);
    }

    /// <summary>Only stop scrolling if no other panel has begun to open or close since.</summary>
    private void StopTracking()
    {
        if (Tracker.Tracked == Node)
            Tracker.StopTrackingWhenVisible();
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
        if (IsOpen)
            Group.Alpha = float.Lerp(alphaBefore, 1, share);
    }
}
