namespace Gridwise.Events;

/// <summary>A piece of an event: it is won by solving the puzzle it lies on.</summary>
public class EventPiece(int index)
{
    public int Index => index;

    public bool Collected { get; set; }

    /// <summary>The puzzle it lies on, or null until one is found.</summary>
    public FoundPuzzleLocation? PuzzleLocation { get; set; }

    /// <summary>What shows it on pages, in the foot and with the reward; made when it is first needed.</summary>
    public EventTileBase? Tile { get; set; }

    public bool IsOn(PuzzleType type, int id) => !Collected && PuzzleLocation is { } place && place.type == type && place.ID == id;
}
