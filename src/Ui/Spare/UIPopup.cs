using System.Collections;
using System.Numerics;

namespace Gridwise.Ui.Spare;

/// <summary>A small popup above a screen. It reports the number of the button that was pressed.</summary>
public class UIPopup : BaseComponent
{
    /// <summary>The result of pressing beside the popup.</summary>
    public const int CLOSE = 0;

    /// <summary>Raised when any popup opens, closes or is answered.</summary>
    public static readonly WorldEvent<UIPopup> onShow = new();
    public static readonly WorldEvent<UIPopup> onHide = new();
    public static readonly WorldEvent<(UIPopup Popup, int Result)> onInvokedAction = new();

    private const float PopTime = 0.2f;
    private const float Swell = 0.03f;

    private CanvasGroup group = null!;

    /// <summary>The popup's central object.</summary>
    public required Node Content { get; init; }

    /// <summary>Called with the result. It also has to hide the popup if that is wanted.</summary>
    public Action<int>? Answered { get; set; }

    public void Show()
    {
        Play(true, null);
        OnShow();
        onShow.Raise(this);
    }

    public void Hide(Action? onDone = null)
    {
        onHide.Raise(this);
        OnHide();
        Play(false, onDone);
    }

    /// <summary>Reports a button's number. Ignored while the popup is opening or closing.</summary>
    public void InvokeAction(int result)
    {
        if (!group.Interactable || Answered is not { } answered)
            return;
        answered(result);
        onInvokedAction.Raise((this, result));
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        group = Get<CanvasGroup>() ?? Node.Add<CanvasGroup>();
        (group.Alpha, group.BlocksHits, group.Interactable) = (0, false, false);
    }

    protected virtual void OnShow() { }

    protected virtual void OnHide() { }

    private void Play(bool show, Action? onDone)
    {
        StopRoutines();
        (group.BlocksHits, group.Interactable) = (show, false);
        Run(Pop());

        IEnumerator Pop()
        {
            for (var time = 0f; time < PopTime; time += Clock.FrameTime)
            {
                var share = time / PopTime;
                group.Alpha = show ? share : 1 - share;
                Content.Rect.Scale = new Vector2(1 + Swell * MathF.Sin(share * MathF.PI));
                yield return null;
            }
            (group.Alpha, group.Interactable) = (show ? 1 : 0, show);
            Content.Rect.Scale = Vector2.One;
            onDone?.Invoke();
        }
    }
}
