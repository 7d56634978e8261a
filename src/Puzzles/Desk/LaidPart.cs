namespace Gridwise.Puzzles.Desk;

/// <summary>A part of a game's desk whose pieces its scene lays anew for each sheet.</summary>
public sealed class LaidPart : Component, IColumnPart
{
    /// <summary>For the column: given its width and the height that is free, lays the pieces and tells how high they are.</summary>
    public required Func<float, float, float> InColumn { get; init; }

    public required Action OnPage { get; init; }

    public bool IsRead { get; init; }

    public float LayIn(float width, float height) => InColumn(width, height);

    public void LayOnPage() => OnPage();
}
