namespace Gridwise.Events;

/// <summary>A small piece of a timed event that decorates a cover, a page or a tile.</summary>
public abstract class EventTileBase : Component
{
    /// <summary>Shows a piece as it looks before it is won; what it will show may stay hidden.</summary>
    public abstract void Show(PieceEvent theEvent, EventPiece piece);

    /// <summary>Takes it off whatever shows it.</summary>
    public void RemoveFromScene(bool destroy)
    {
        if (Destroyed) return;
        Node.Active = false;
        if (destroy) Node.Destroy();
        else Node.SetParent(PuzzleEvents.UnplacedTileContainer);
    }
}
