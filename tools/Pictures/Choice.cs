namespace Gridwise.Pictures;

/// <summary>A drawing chosen for the stock.</summary>
/// <param name="Title">What the player reads while the picture is still hidden: a hint, not the answer.</param>
/// <param name="OnlyColors">Nobody would recognise it in a single colour.</param>
/// <param name="Without">Sides in which it isn't recognised.</param>
public sealed record Choice(string Drawing, string Title, bool OnlyColors, IReadOnlyList<int> Without)
{
    /// <summary>Reads lines such as "owl | Awake at night | colours -10".</summary>
    public static IReadOnlyList<Choice> ReadAll(string file) =>
    [
        .. File.ReadLines(file).Where(line => line.Length > 0).Select(line =>
        {
            var parts = line.Split('|', StringSplitOptions.TrimEntries);
            var marks = parts.ElementAtOrDefault(2)?.Split(' ') ?? [];
            return new Choice(parts[0], parts[1], marks.Contains("colours"), [.. marks.Where(mark => mark.StartsWith('-')).Select(mark => int.Parse(mark.AsSpan(1)))]);
        }),
    ];
}
