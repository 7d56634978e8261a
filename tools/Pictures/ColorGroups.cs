using SkiaSharp;

namespace Gridwise.Pictures;

/// <summary>Reduces the shades of a drawing to a few colours that are easy to distinguish, and not too close to white.</summary>
public sealed class ColorGroups
{
    private const double Alike = 0.13;
    private const double FromWhite = 0.17;

    /// <summary>Colours closer than this look the same to players, even if they have different shades.</summary>
    private const double Confused = 0.07;
    private static readonly Tint white = Tint.Of(SKColors.White);
    private readonly Dictionary<SKColor, (int Group, double Weight)> shades = [];

    private ColorGroups(IReadOnlyList<SKColor> colors) => Colors = colors;

    public IReadOnlyList<SKColor> Colors { get; }

    /// <summary>The number of a shade's group, from 1.</summary>
    public int Of(SKColor shade) => shades[shade].Group;

    /// <summary>The weight of a shade. Small details such as eyes count more than their surroundings.</summary>
    public double Weight(SKColor shade) => shades[shade].Weight;

    public static ColorGroups Of(SKColor[,] pixels, int most, int squareArea)
    {
        var areas = new Dictionary<SKColor, int>();
        foreach (var pixel in pixels)
        {
            if (pixel.Alpha >= 128)
                areas[pixel] = areas.GetValueOrDefault(pixel) + 1;
        }
        var groups = areas.OrderByDescending(shade => shade.Value).ThenBy(shade => (uint)shade.Key).Select(shade => new Group(shade.Key, shade.Value)).ToList();
        while (groups.Count > 1)
        {
            // First merge rare colours that are similar to another.
            var (first, second, cost) = Pairs(groups).MinBy(pair => pair.Cost);
            if (groups.Count <= most && groups[first].Tint.To(groups[second].Tint) > Alike && groups[second].Area > squareArea / 2 && cost > 0)
                break;
            groups[first].Take(groups[second]);
            groups.RemoveAt(second);
        }

        var colors = new List<SKColor>();
        var result = new ColorGroups(colors);
        var total = groups.Sum(group => group.Area);
        foreach (var group in groups)
        {
            var clear = Clear(group.Color);
            var index = colors.FindIndex(color => Tint.Of(color).To(Tint.Of(clear)) < Confused);
            if (index < 0)
            {
                index = colors.Count;
                colors.Add(clear);
            }
            var weight = group.Area < total * 0.08 ? 1.5 : 1;
            foreach (var shade in group.Shades)
                result.shades[shade] = (index + 1, weight);
        }
        return result;
    }

    private static IEnumerable<(int First, int Second, double Cost)> Pairs(List<Group> groups)
    {
        for (var first = 0; first < groups.Count; first++)
        {
            for (var second = first + 1; second < groups.Count; second++)
            {
                var (larger, smaller) = groups[first].Area >= groups[second].Area ? (first, second) : (second, first);
                yield return (larger, smaller, groups[first].Tint.To(groups[second].Tint) * Math.Pow(groups[smaller].Area, 0.3));
            }
        }
    }

    /// <summary>Darkens colours close to white, and makes white a pale blue-grey, as they would otherwise look like empty cells.</summary>
    private static SKColor Clear(SKColor color)
    {
        var tint = Tint.Of(color);
        if (tint.To(white) >= FromWhite)
            return color;
        if (Math.Sqrt(tint.Green * tint.Green + tint.Blue * tint.Blue) < 0.03)
            return new(0xB9, 0xC8, 0xDA);
        const float share = 0.88f;
        return new((byte)(color.Red * share), (byte)(color.Green * share), (byte)(color.Blue * share));
    }

    private sealed class Group(SKColor color, int area)
    {
        public SKColor Color { get; } = color;

        public Tint Tint { get; } = Tint.Of(color);

        public int Area { get; private set; } = area;

        public List<SKColor> Shades { get; } = [color];

        public void Take(Group other)
        {
            Area += other.Area;
            Shades.AddRange(other.Shades);
        }
    }
}
