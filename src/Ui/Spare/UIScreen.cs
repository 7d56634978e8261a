using System.Collections;

namespace Gridwise.Ui.Spare;

/// <summary>A panel that slides in from its initial position outside the screen, and back.</summary>
public class UIScreen : BaseComponent
{
    private const float Pause = 0.25f;
    private const float SlideTime = 0.25f;

    private Tween slide = null!;
    private CanvasGroup group = null!;

    /// <summary>Raised when the panel starts to appear or disappear. The argument tells whether it is animated.</summary>
    public event Action<bool>? onShowScreen,
        onHideScreen;

    public void Show(bool animate)
    {
        Move(true, animate);
        onShowScreen?.Invoke(animate);
    }

    public void Hide(bool animate)
    {
        Move(false, animate);
        onHideScreen?.Invoke(animate);
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        group = Get<CanvasGroup>() ?? Node.Add<CanvasGroup>();
        slide = Node.Add<Tween>(tween => (tween.ClosedPosition, tween.Duration, tween.Curve) = (Rect.AnchoredPosition, SlideTime, Curve.Linear));
        slide.OpenDone += () =>
        {
            group.BlocksHits = true;
            OnShowCRCompleted();
        };
        slide.CloseDone += () =>
        {
            group.Alpha = 0;
            OnHideCRCompleted();
        };
        // A wide window would show it beside the page.
        (group.BlocksHits, group.Alpha) = (false, 0);
    }

    /// <summary>Called when the panel has slid in.</summary>
    protected virtual void OnShowCRCompleted() { }

    /// <summary>Called when the panel has slid out.</summary>
    protected virtual void OnHideCRCompleted() { }

    private void Move(bool show, bool animate)
    {
        StopRoutines();
        group.BlocksHits = show && !animate;
        if (show)
            group.Alpha = 1;
        else if (!animate)
            group.Alpha = 0;
        if (animate)
            Run(Slide(show));
        else
            slide.Set(show);
    }

    private IEnumerator Slide(bool show)
    {
        yield return Wait.Seconds(Pause);
        if (show)
            slide.Open();
        else
            slide.Close();
    }
}
