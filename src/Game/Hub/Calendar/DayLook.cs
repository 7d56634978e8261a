namespace Gridwise.Hub;

/// <summary>The measures of a day cell, drawn on a square of this side and scaled to the cell.</summary>
/// <param name="Ring">The radius of the ring's middle line.</param>
/// <param name="Number">The size of the figures.</param>
/// <param name="Sun">The radius of the disc below today's number.</param>
/// <param name="Ground">What lies below the ring.</param>
public sealed record DayLook(float Side, float Ring, float Thickness, float Number, float Sun, Color Ground)
{
    /// <summary>A day of the month.</summary>
    public static readonly DayLook Calendar = new(102, 39.5f, 10, 44, 31, Color.Clear);

    /// <summary>Today, on its large button.</summary>
    public static readonly DayLook PlayToday = new(244, 104, 20, 92, 84, Color.Bytes(8, 84, 144));

    /// <summary>A page on white paper.</summary>
    public static readonly DayLook Paper = new(140, 57, 14, 54, 0, Color.Clear) { Ink = Theme.Ink, NotBegun = Color.Bytes(214, 221, 235) };

    public Color Ink { get; init; } = Theme.OnColour;

    /// <summary>The arcs of puzzles that wait.</summary>
    public Color NotBegun { get; init; } = Theme.OnColour;
}
