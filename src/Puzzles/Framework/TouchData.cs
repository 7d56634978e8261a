using System.Numerics;

namespace Gridwise.Puzzles.Framework;

/// <summary>The current state of a touch on a board.</summary>
/// <param name="position">The position in canvas units.</param>
/// <param name="localPosition">The position relative to the board's top left corner, y downwards.</param>
/// <param name="start">Where the touch has started, also relative to the board.</param>
/// <param name="activeObject">The topmost object under the pointer, which may not be the one where the touch has started.</param>
/// <param name="tapCount">2 for the second tap of a double tap, otherwise 1.</param>
/// <param name="byFinger">Whether it is a finger, which hides what it touches, and not the mouse.</param>
public readonly record struct TouchData(
    Vector2 position,
    Vector2 localPosition,
    Vector2 start,
    Node? activeObject,
    int tapCount,
    PointerButton button,
    bool byFinger
);
