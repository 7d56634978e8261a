using System.Numerics;

namespace Gridwise.Engine;

/// <summary>Paints copies of the object's graphics behind them, in a single colour.</summary>
public abstract class GraphicEffect : Component
{
    private Color color = Color.Black.Fade(0.5f);

    public Color Color
    {
        get => color;
        set => Set(ref color, value);
    }

    /// <summary>The offsets of the copies, y upwards.</summary>
    internal abstract ReadOnlySpan<Vector2> Copies { get; }

    internal abstract float Reach { get; }

    private protected void Set<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value))
            return;
        field = value;
        Node?.Touch(NodeChange.Look);
    }

    private protected override void OnSwitched() => Node?.Touch(NodeChange.Look);
}
