namespace Gridwise.Events;

/// <summary>A kind of event, and the scene's ways to make what is seen of it.</summary>
/// <param name="Create">An event of this kind.</param>
/// <param name="MakeTile">The tile of a piece, into the given object.</param>
/// <param name="MakeCard">The card for the home screen and the reward.</param>
public sealed record EventKind(Func<PuzzleEvent> Create, Func<Node, EventTileBase> MakeTile, Func<Node, EventCard> MakeCard);
