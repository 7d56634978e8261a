/*
 * Holds colour sets for medals and gemstones. The fixed sets are built once and shared, and their
 * rims and faces run from a lighter colour to a darker one. Stone builds a new set at each call
 * around the golden rim and line, so only its face and ink vary.
 */
namespace Gridwise.Ui;

/// <summary>The colours of a medal: its rim, its face, and the lines and text on it.</summary>
public sealed record Metal(Gradient Rim, Gradient Face, Color Line, Color Ink)
{
    /// <summary>
    /// Stone borrows this rim and line, so changing either one recolours the gemstones too. The ink
    /// follows the theme instead of being fixed here.
    /// </summary>
    public static readonly Metal Gold = new(
        Gradient.Down(Color.Bytes(255, 216, 110), Color.Bytes(232, 164, 36)),
        Gradient.Down(Color.Bytes(255, 226, 142), Color.Bytes(250, 200, 84)),
        Color.Bytes(214, 150, 30),
        Theme.OnGold
    );
    public static readonly Metal Silver = new(
        Gradient.Down(Color.Bytes(244, 247, 252), Color.Bytes(156, 168, 190)),
        Gradient.Down(Color.Bytes(250, 252, 255), Color.Bytes(204, 213, 229)),
        Color.Bytes(136, 149, 174),
        Color.Bytes(58, 70, 98)
    );
    public static readonly Metal Bronze = new(
        Gradient.Down(Color.Bytes(236, 172, 120), Color.Bytes(160, 88, 44)),
        Gradient.Down(Color.Bytes(246, 200, 158), Color.Bytes(214, 142, 92)),
        Color.Bytes(150, 82, 40),
        Color.Bytes(92, 44, 16)
    );
    public static readonly Metal Platinum = new(
        Gradient.Down(Color.Bytes(226, 250, 255), Color.Bytes(110, 168, 190)),
        Gradient.Down(Color.Bytes(242, 255, 255), Color.Bytes(176, 222, 234)),
        Color.Bytes(92, 150, 172),
        Color.Bytes(24, 74, 96)
    );

    /// <summary>A coloured gemstone with a golden rim.</summary>
    public static Metal Stone(Color light, Color dark, Color? ink = null) => new(Gold.Rim, Gradient.Down(light, dark), Gold.Line, ink ?? Theme.OnColour);
}
