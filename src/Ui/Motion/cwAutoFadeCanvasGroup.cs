namespace Gridwise.Ui.Motion;

/// <summary>Fades all that its object's group holds in and out, and calls back once it is there.</summary>
public sealed class cwAutoFadeCanvasGroup : Component
{
    private Tween? fade;
    private Action? finished;

    public float startAlpha { get; set; }
    public float endAlpha { get; set; } = 1;
    public float inDuration { get; set; } = Theme.Fade;
    public float outDuration { get; set; } = Theme.Fade;

    public bool Fading => fade?.IsPlaying == true;

    /// <param name="finished">Isn't called if it stands there already, or is asked for something else on the way.</param>
    public void FadeIn(Action? finished = null) => Go(true, finished);

    public void FadeOut(Action? finished = null) => Go(false, finished);

    public void SetToStart() => Set(false);

    public void SetToEnd() => Set(true);

    private void Go(bool open, Action? whenDone)
    {
        finished = whenDone;
        var tween = Prepare();
        if (!tween.IsPlaying && tween.Progress == (open ? 1 : 0)) return;
        if (open) tween.Open();
        else tween.Close();
    }

    private void Set(bool open)
    {
        finished = null;
        Prepare().Set(open);
    }

    private Tween Prepare()
    {
        if (fade is null)
        {
            fade = Node.Add<Tween>();
            fade.OpenDone += () => finished?.Invoke();
            fade.CloseDone += () => finished?.Invoke();
        }
        (fade.ClosedAlpha, fade.OpenAlpha, fade.Duration, fade.CloseDuration) = (startAlpha, endAlpha, inDuration, outDuration);
        return fade;
    }
}
