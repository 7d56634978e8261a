namespace Gridwise.Engine;

/// <summary>Which part of an <see cref="Image"/> is visible.</summary>
public enum ImageFill
{
    Whole,

    /// <summary>Only the part between two fractions of the width, from the left.</summary>
    Across,

    /// <summary>Only the part between two fractions of the height, from the bottom.</summary>
    Up,

    /// <summary>Only the sector between two fractions of a full turn, clockwise from the top.</summary>
    Round,
}
