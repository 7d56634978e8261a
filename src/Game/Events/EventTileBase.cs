namespace Gridwise.Events;

/// <summary>A small tile with a piece of an event, shown on covers, pages and puzzles.</summary>
public abstract class EventTileBase : Component
{
    /// <summary>Shows a piece that isn't won yet. Some kinds hide what is on it.</summary>
    public abstract void Show(PieceEvent theEvent, EventPiece piece);

    /// <summary>Removes the tile from where it is shown.</summary>
    public void RemoveFromScene(bool destroy)
    {
        if (Destroyed)
            return;
        Node.Active = false;
        if (destroy)
            Node.Destroy();
        else
            Node.SetParent(PuzzleEvents.UnplacedTileContainer);
    }
}
