namespace Gridwise.Ui.Motion;

/// <summary>Shows a text letter by letter.</summary>
public sealed class cwAutoTeletype : Component
{
    private float time;

    /// <summary>The text. By default, the one of the same object.</summary>
    public Text RichText
    {
        get => field ?? Get<Text>()!;
        set;
    }

    /// <summary>The seconds for the whole text.</summary>
    public float Duration { get; set; } = 1;

    /// <summary>Raised when the whole text is visible.</summary>
    public event Action? Completed;

    public bool IsWriting { get; private set; }

    /// <summary>Starts with no letter visible. A duration of 0 keeps the previous one.</summary>
    public void Commence(float duration = 0)
    {
        if (duration > 0)
            Duration = duration;
        SetToStart();
        IsWriting = true;
    }

    /// <summary>Shows the rest of the text at once.</summary>
    public void Finish() => time = Duration;

    public void SetToStart()
    {
        (time, IsWriting) = (0, false);
        RichText.VisibleCharacters = 0;
    }

    protected override void OnFrame()
    {
        if (!IsWriting)
            return;
        time += Clock.FrameTime;
        IsWriting = time < Duration;
        RichText.VisibleCharacters = IsWriting ? (int)(time / Duration * RichText.CharacterCount) : -1;
        if (!IsWriting)
            Completed?.Invoke();
    }
}
