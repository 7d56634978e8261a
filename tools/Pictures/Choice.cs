namespace Gridwise.Pictures;

/// <summary>A drawing chosen for the stock.</summary>
/// <param name="Title">What the player reads while the picture is still hidden: a hint, not the answer.</param>
/// <param name="Marks">"colours": nobody would recognise it in a single colour. "-12": not in this size; "-12ink" and "-12colours" rule out one of the two.</param>
public sealed record Choice(string Drawing, string Title, IReadOnlyList<string> Marks)
{
    /// <summary>Reads lines such as "owl | Awake at night | colours -10".</summary>
    public static IReadOnlyList<Choice> ReadAll(string file) =>
    [
        .. File.ReadLines(file).Where(line => line.Length > 0)
            .Select(line => line.Split('|', StringSplitOptions.TrimEntries))
            .Select(parts => new Choice(parts[0], parts[1], parts.ElementAtOrDefault(2)?.Split(' ') ?? [])),
    ];

    public bool AllowsInk(int side) => !Marks.Contains("colours") && !Marks.Contains($"-{side}") && !Marks.Contains($"-{side}ink");

    public bool AllowsColors(int side) => !Marks.Contains($"-{side}") && !Marks.Contains($"-{side}colours");
}
