using System.Numerics;

namespace Gridwise.Engine;

/// <summary>One character of a laid-out text. Corners are measured from the object's pivot, y upwards.</summary>
/// <param name="Value">The character; U+FFFC stands for an inline picture.</param>
/// <param name="Min">The lower left corner.</param>
/// <param name="Max">The upper right corner.</param>
/// <param name="Line">The line it stands in, from 0.</param>
/// <param name="Visible">False for what paints nothing: spaces, line breaks, and what was cut or is not to be seen yet.</param>
public readonly record struct TextCharacter(char Value, Vector2 Min, Vector2 Max, int Line, bool Visible)
{
    public Vector2 Centre => (Min + Max) / 2;
}
