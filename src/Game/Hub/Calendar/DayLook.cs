namespace Gridwise.Hub;

/// <summary>The sizes of a day cell, for a square with this side. They are scaled to the actual cell.</summary>
/// <param name="Ring">The radius of the ring's middle line.</param>
/// <param name="Number">The font size of the day's number.</param>
/// <param name="Sun">The radius of the disc below today's number.</param>
/// <param name="Ground">The colour behind the ring.</param>
public sealed record DayLook(float Side, float Ring, float Thickness, float Number, float Sun, Color Ground)
{
    /// <summary>The look of a day in the month.</summary>
    public static readonly DayLook Calendar = new(102, 39.5f, 10, 44, 31, Color.Clear);

    /// <summary>The look of today on its large button.</summary>
    public static readonly DayLook PlayToday = new(244, 104, 20, 92, 84, Color.Bytes(8, 84, 144));

    /// <summary>The look of a page on white paper.</summary>
    public static readonly DayLook Paper = new(140, 57, 14, 54, 0, Color.Clear) { Ink = Theme.Ink, NotBegun = Color.Bytes(214, 221, 235) };

    public Color Ink { get; init; } = Theme.OnColour;

    /// <summary>The colour of arcs for puzzles that haven't been begun.</summary>
    public Color NotBegun { get; init; } = Theme.OnColour;
}
