namespace Gridwise.Engine;

/// <summary>The colours by which a control tints its graphic in each state, and the seconds that a change takes.</summary>
public readonly record struct Tints(Color Normal, Color Highlighted, Color Pressed, Color Chosen, Color Disabled, float FadeTime = 0.1f)
{
    /// <summary>4 % lighter under the pointer, 6 % darker when pressed, 45 % opaque when disabled.</summary>
    public static readonly Tints Default = new(Color.White, Color.White.Shade(1.04f), Color.White.Shade(0.94f), Color.White, Color.White.Fade(0.45f));

    /// <summary>For a control that shows its state in its own way.</summary>
    public static readonly Tints None = new(Color.White, Color.White, Color.White, Color.White, Color.White, 0);

    /// <summary>For a white graphic that gets its whole colour from the tint: one colour with the usual shades, and another one when chosen.</summary>
    public static Tints Of(Color ground, Color chosen) => new(ground, ground.Shade(1.04f), ground.Shade(0.94f), chosen, ground.Fade(ground.A * 0.45f));

    public Color For(ControlState state) =>
        state switch
        {
            ControlState.Highlighted => Highlighted,
            ControlState.Pressed => Pressed,
            ControlState.Chosen => Chosen,
            ControlState.Disabled => Disabled,
            _ => Normal,
        };
}
