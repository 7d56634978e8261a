namespace Gridwise.Ui.Motion;

/// <summary>Writes a text letter by letter.</summary>
public sealed class cwAutoTeletype : Component
{
    private float time;

    /// <summary>The object's own text by default.</summary>
    public Text RichText { get => field ?? Get<Text>()!; set; }

    /// <summary>Seconds for the whole text.</summary>
    public float Duration { get; set; } = 1;

    /// <summary>Raised when all of it stands there.</summary>
    public event Action? Completed;

    public bool IsWriting { get; private set; }

    /// <summary>Begins with an empty line; 0 keeps the duration.</summary>
    public void Commence(float duration = 0)
    {
        if (duration > 0) Duration = duration;
        SetToStart();
        IsWriting = true;
    }

    /// <summary>Writes the rest at once.</summary>
    public void Finish() => time = Duration;

    public void SetToStart()
    {
        (time, IsWriting) = (0, false);
        RichText.VisibleCharacters = 0;
    }

    protected override void OnFrame()
    {
        if (!IsWriting) return;
        time += Clock.FrameTime;
        IsWriting = time < Duration;
        RichText.VisibleCharacters = IsWriting ? (int)(time / Duration * RichText.CharacterCount) : -1;
        if (!IsWriting) Completed?.Invoke();
    }
}
