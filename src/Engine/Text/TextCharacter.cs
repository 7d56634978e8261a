using System.Numerics;

namespace Gridwise.Engine;

/// <summary>The place of one character in a text. Corners are relative to the object's pivot, y upwards.</summary>
/// <param name="Value">The character; U+FFFC stands for an inline picture.</param>
/// <param name="Min">The lower left corner.</param>
/// <param name="Max">The upper right corner.</param>
/// <param name="Line">The index of its line, from 0.</param>
/// <param name="Visible">False for spaces, line breaks, and characters that are cut off or not shown yet.</param>
public readonly record struct TextCharacter(char Value, Vector2 Min, Vector2 Max, int Line, bool Visible)
{
    public Vector2 Centre => (Min + Max) / 2;
}
