namespace Gridwise.Puzzles.Desk;

/// <summary>A part of a game's desk that looks otherwise on the wide sheet.</summary>
public interface ILaidOnBothSheets
{
    /// <summary>Is what it was on the page, whose place it has already.</summary>
    void LayOnPage();
}

/// <summary>A part of a game's desk that lays itself anew in the column of the wide sheet. Others are made smaller or larger as a whole.</summary>
public interface IColumnPart : ILaidOnBothSheets
{
    /// <summary>It is read, and lies at the top of the column. What the hand uses lies at its foot.</summary>
    bool IsRead => false;

    /// <summary>Lays itself out, no larger than this room, and tells its height; 0 if it has nothing to show here.</summary>
    float LayIn(float width, float height);
}
