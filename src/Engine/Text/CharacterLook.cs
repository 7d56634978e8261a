using System.Numerics;

namespace Gridwise.Engine;

/// <summary>How one character differs from the rest of its text. The default is no difference.</summary>
public readonly record struct CharacterLook
{
    private readonly Vector2 growth;
    private readonly float fade;

    /// <summary>How far it stands from its place, y upwards.</summary>
    public Vector2 Offset { get; init; }

    /// <summary>Its size about its own centre.</summary>
    public Vector2 Scale { get => growth + Vector2.One; init => growth = value - Vector2.One; }

    /// <summary>Degrees about its own centre, counter-clockwise.</summary>
    public float Rotation { get; init; }

    /// <summary>Takes the place of the text's colour.</summary>
    public Color? Color { get; init; }

    public float Alpha { get => 1 - fade; init => fade = 1 - value; }
}
