using SkiaSharp;

namespace Gridwise.Puzzles.Circuit;

/// <summary>The light of a confirmed path. It runs from bulb to bulb when it comes on, and goes out all at once.</summary>
public sealed class PathLight
{
    private const float OnTime = 0.25f, OffTime = 0.15f;

    private Glide reach, strength;

    /// <summary>The cells of its path.</summary>
    public IReadOnlyList<int> Path { get; private set; } = [];

    /// <summary>How bright it is, 0 to 1.</summary>
    public float Strength => strength.Value;

    public void LightOn(IReadOnlyList<int> path, bool animate, float delay)
    {
        Path = path;
        if (strength.Goal < 1) reach.Set(0);
        strength.Set(1);
        reach.To(1, animate ? OnTime : 0, delay);
    }

    public void LightOff(bool animate) => strength.To(0, animate ? OffTime : 0);

    /// <summary>How bright it is at one of its cells, counted from the start.</summary>
    public float StrengthAt(int place) => Strength * Math.Clamp(reach.Value * Path.Count - place, 0, 1);

    /// <summary>The way it has run so far, through the middles of its cells.</summary>
    public SKPath Way(Func<int, SKPoint> middleOf)
    {
        using var way = new SKPathBuilder();
        way.MoveTo(middleOf(Path[0]));
        var end = reach.Value * (Path.Count - 1);
        for (var i = 1; i <= end; i++) way.LineTo(middleOf(Path[i]));
        if ((int)end is var last && last < Path.Count - 1)
        {
            var (from, to) = (middleOf(Path[last]), middleOf(Path[last + 1]));
            way.LineTo(from.X + (to.X - from.X) * (end - last), from.Y + (to.Y - from.Y) * (end - last));
        }
        return way.Detach();
    }

    public bool Step(float frameTime) => reach.Step(frameTime) | strength.Step(frameTime);
}
