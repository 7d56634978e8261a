using SkiaSharp;

namespace Gridwise.Puzzles.Circuit;

/// <summary>Animates the glow of a confirmed path. It spreads from one bulb to the other, and disappears at once.</summary>
public sealed class PathLight
{
    private const float OnTime = 0.25f;
    private const float OffTime = 0.15f;

    private Glide reach;
    private Glide strength;

    /// <summary>The cells of the path.</summary>
    public IReadOnlyList<int> Path { get; private set; } = [];

    /// <summary>The brightness from 0 to 1.</summary>
    public float Strength => strength.Value;

    public void LightOn(IReadOnlyList<int> path, bool animate, float delay)
    {
        Path = path;
        if (strength.Goal < 1)
            reach.Set(0);
        strength.Set(1);
        reach.To(1, animate ? OnTime : 0, delay);
    }

    public void LightOff(bool animate) => strength.To(0, animate ? OffTime : 0);

    /// <summary>The brightness at one of the path's cells, counted from the start.</summary>
    public float StrengthAt(int place) => Strength * Math.Clamp(reach.Value * Path.Count - place, 0, 1);

    /// <summary>The line that the glow has covered so far, through the centres of the cells.</summary>
    public SKPath Way(Func<int, SKPoint> middleOf)
    {
        using var way = new SKPathBuilder();
        way.MoveTo(middleOf(Path[0]));
        var end = reach.Value * (Path.Count - 1);
        for (var i = 1; i <= end; i++)
            way.LineTo(middleOf(Path[i]));
        if ((int)end is var last && last < Path.Count - 1)
        {
            var (from, to) = (middleOf(Path[last]), middleOf(Path[last + 1]));
            way.LineTo(from.X + (to.X - from.X) * (end - last), from.Y + (to.Y - from.Y) * (end - last));
        }
        return way.Detach();
    }

    public bool Step(float frameTime) => reach.Step(frameTime) | strength.Step(frameTime);
}
