using System.Numerics;

namespace Gridwise.Engine;

/// <summary>How a single character differs from the rest of its text. The default value changes nothing.</summary>
public readonly record struct CharacterLook
{
    private readonly Vector2 growth;
    private readonly float fade;

    /// <summary>The distance from its normal position, y upwards.</summary>
    public Vector2 Offset { get; init; }

    /// <summary>The size, relative to the normal one. The character's centre stays in place.</summary>
    public Vector2 Scale
    {
        get => growth + Vector2.One;
        init => growth = value - Vector2.One;
    }

    /// <summary>The rotation in degrees about the character's centre, counter-clockwise.</summary>
    public float Rotation { get; init; }

    /// <summary>Replaces the text's colour.</summary>
    public Color? Color { get; init; }

    public float Alpha
    {
        get => 1 - fade;
        init => fade = 1 - value;
    }
}
