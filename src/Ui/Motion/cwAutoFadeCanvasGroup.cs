namespace Gridwise.Ui.Motion;

/// <summary>Fades the object's group in and out.</summary>
public sealed class cwAutoFadeCanvasGroup : Component
{
    private Tween? fade;
    private Action? finished;

    public float startAlpha { get; set; }
    public float endAlpha { get; set; } = 1;
    public float inDuration { get; set; } = Theme.Fade;
    public float outDuration { get; set; } = Theme.Fade;

    public bool Fading => fade?.IsPlaying == true;

    /// <param name="finished">Called at the end. Not called if the group is already in that state, or if another fade starts before the end.</param>
    public void FadeIn(Action? finished = null) => Go(true, finished);

    public void FadeOut(Action? finished = null) => Go(false, finished);

    public void SetToStart() => Set(false);

    public void SetToEnd() => Set(true);

    private void Go(bool open, Action? whenDone)
    {
        finished = whenDone;
        var tween = Prepare();
        if (!tween.IsPlaying && tween.Progress == (open ? 1 : 0))
            return;
        if (open)
            tween.Open();
        else
            tween.Close();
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
        fade.ClosedAlpha = startAlpha;
        fade.OpenAlpha = endAlpha;
        fade.Duration = inDuration;
        fade.CloseDuration = outDuration;
        return fade;
    }
}
