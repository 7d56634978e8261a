namespace Gridwise.Events;

/// <summary>A small piece of a timed event that decorates a cover, a page or a tile.</summary>
public abstract class EventTileBase : Component;
