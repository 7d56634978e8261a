namespace Gridwise.Events;

/// <summary>A kind of event, with the functions that create its parts.</summary>
/// <param name="Create">Creates an event of this kind.</param>
/// <param name="MakeTile">Creates the tile of a piece as the child of an object.</param>
/// <param name="MakeCard">Creates the card for the home screen and the reward.</param>
public sealed record EventKind(Func<PuzzleEvent> Create, Func<Node, EventTileBase> MakeTile, Func<Node, EventCard> MakeCard);
