namespace Gridwise.Engine;

/// <summary>Which part of an <see cref="Image"/> is seen.</summary>
public enum ImageFill
{
    /// <summary>All of it is seen.</summary>
    Whole,
    /// <summary>Between two shares of the width, from the left.</summary>
    Across,
    /// <summary>Between two shares of the height, from the bottom.</summary>
    Up,
    /// <summary>Between two shares of a turn, clockwise from the top.</summary>
    Round,
}
