namespace Gridwise.Ui.Spare;

/// <summary>Changes a graphic's colour back and forth, including its shadow and its outline.</summary>
public sealed class cwAutoPulse : Component
{
    private Swing swing;

    /// <summary>The graphic. By default, the one of the same object.</summary>
    public Graphic? GraphicObject
    {
        get => field ?? Get<Graphic>();
        set;
    }
    public OutlineEffect? GraphicOutline { get; set; }
    public ShadowEffect? GraphicShadow { get; set; }
    public Color StartColor { get; set; }
    public Color EndColor { get; set; }

    /// <summary>The seconds from one colour to the other.</summary>
    public float Duration { get; set; } = 1;

    /// <summary>Starts with the first colour. A duration of 0 keeps the previous one.</summary>
    public void Commence(float duration = 0)
    {
        if (duration > 0)
            Duration = duration;
        swing = default;
        Enabled = true;
        Show();
    }

    /// <summary>Returns to the first colour and stops.</summary>
    public void Stop()
    {
        swing = default;
        Enabled = false;
        Show();
    }

    protected override void OnFrame()
    {
        swing.Step(Clock.FrameTime, Duration);
        Show();
    }

    private void Show()
    {
        var color = Color.Lerp(StartColor, EndColor, swing.At(Duration));
        if (GraphicObject is not null)
            GraphicObject.Color = color;
        if (GraphicShadow is not null)
            GraphicShadow.Color = color;
        if (GraphicOutline is not null)
            GraphicOutline.Color = color;
    }
}
