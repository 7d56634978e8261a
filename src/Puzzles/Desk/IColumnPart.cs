namespace Gridwise.Puzzles.Desk;

/// <summary>A part of a game's screen that looks different on the wide sheet.</summary>
public interface IResponsivePart
{
    /// <summary>Restores the look that it has on the page. Its position has already been restored.</summary>
    void LayOnPage();
}

/// <summary>A part of a game's screen with a layout of its own for the column of the wide sheet. All other parts are only scaled.</summary>
public interface IColumnPart : IResponsivePart
{
    /// <summary>Whether the part is only for reading. Such parts are at the top of the column, and controls at the bottom.</summary>
    bool IsRead => false;

    /// <summary>Whether the part gets the additional height of a tall window. <see cref="LayIn"/> then arranges it there, too.</summary>
    bool Grows => false;

    /// <summary>Arranges the part within this width and height, and returns the height that it uses; 0 to hide it.</summary>
    float LayIn(float width, float height);
}
