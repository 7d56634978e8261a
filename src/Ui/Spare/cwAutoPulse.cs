namespace Gridwise.Ui.Spare;

/// <summary>Lets the colour of a graphic, of its shadow and of its outline go to and fro.</summary>
public sealed class cwAutoPulse : Component
{
    private Swing swing;

    /// <summary>The object's own graphic by default.</summary>
    public Graphic? GraphicObject { get => field ?? Get<Graphic>(); set; }
    public OutlineEffect? GraphicOutline { get; set; }
    public ShadowEffect? GraphicShadow { get; set; }
    public Color StartColor { get; set; }
    public Color EndColor { get; set; }

    /// <summary>Seconds from one colour to the other.</summary>
    public float Duration { get; set; } = 1;

    /// <summary>Starts from the first colour; 0 keeps the duration.</summary>
    public void Commence(float duration = 0)
    {
        if (duration > 0) Duration = duration;
        swing = default;
        Enabled = true;
        Show();
    }

    /// <summary>Goes back to the first colour and stays.</summary>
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
        if (GraphicObject is not null) GraphicObject.Color = color;
        if (GraphicShadow is not null) GraphicShadow.Color = color;
        if (GraphicOutline is not null) GraphicOutline.Color = color;
    }
}
