namespace Gridwise.Ui.Motion;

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

    protected override void OnFrame()
    {
        swing.Step(Clock.FrameTime, Duration);
        var color = Color.Lerp(StartColor, EndColor, swing.At(Duration));
        if (GraphicObject is not null) GraphicObject.Color = color;
        if (GraphicShadow is not null) GraphicShadow.Color = color;
        if (GraphicOutline is not null) GraphicOutline.Color = color;
    }
}
