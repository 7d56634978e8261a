namespace Gridwise.Events;

/// <summary>The place on a cover, shelf or page tile where event pieces lie.</summary>
public sealed class EventTileContainer : Component
{
    public void AddTile(EventTileBase tile) => tile.Node.SetParent(Node);

    public void RemoveTiles() => Node.DestroyChildren();

    public void SetSingleScale(float scale) { }
}
