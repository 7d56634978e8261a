namespace Gridwise.Puzzles.Desk;

/// <summary>A part of a game's screen that is arranged by functions of its scene.</summary>
public sealed class CustomColumnPart : Component, IColumnPart
{
    /// <summary>Arranges the part in the column. Gets the column's width and the available height, and returns the height that it uses.</summary>
    public required Func<float, float, float> InColumn { get; init; }

    public required Action OnPage { get; init; }

    public bool IsRead { get; init; }

    public float LayIn(float width, float height) => InColumn(width, height);

    public void LayOnPage() => OnPage();
}
