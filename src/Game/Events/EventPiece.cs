namespace Gridwise.Events;

/// <summary>A piece of an event. The player wins it by solving the puzzle it lies on.</summary>
public class EventPiece(int index)
{
    public int Index => index;

    public bool Collected { get; set; }

    /// <summary>The puzzle it lies on, or null until one was selected.</summary>
    public FoundPuzzleLocation? PuzzleLocation { get; set; }

    /// <summary>The tile that shows the piece on pages, in the footer and with the reward; created when first needed.</summary>
    public EventTileBase? Tile { get; set; }

    public bool IsOn(PuzzleType type, int id) => !Collected && PuzzleLocation is { } place && place.type == type && place.ID == id;
}
