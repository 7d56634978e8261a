using System.Numerics;

namespace Gridwise.Puzzles.Framework;

/// <summary>Where a touch on a board is now.</summary>
/// <param name="position">In canvas units.</param>
/// <param name="localPosition">From the board's top left corner, y downwards.</param>
/// <param name="activeObject">The topmost object below it, which may be another than the one it began on.</param>
/// <param name="tapCount">2 for the second of a double tap, else 1.</param>
/// <param name="byFinger">A finger covers what it touches; the mouse doesn't.</param>
public readonly record struct TouchData(Vector2 position, Vector2 localPosition, Node? activeObject, int tapCount, PointerButton button, bool byFinger);
