namespace Gridwise.Pictures;

/// <summary>A drawing that was selected for the stock.</summary>
/// <param name="Title">Shown while the picture is hidden, so it is a hint and not the answer.</param>
/// <param name="Marks">"colours" if the drawing isn't recognisable in one colour. "-12" excludes a size;
/// "-12ink" and "-12colours" exclude one of its two puzzles.</param>
public sealed record Choice(string Drawing, string Title, IReadOnlyList<string> Marks)
{
    /// <summary>Reads lines such as "owl | Awake at night | colours -10".</summary>
    public static IReadOnlyList<Choice> ReadAll(string file) =>
        [
            .. File.ReadLines(file)
                .Where(line => line.Length > 0)
                .Select(line => line.Split('|', StringSplitOptions.TrimEntries))
                .Select(parts => new Choice(parts[0], parts[1], parts.ElementAtOrDefault(2)?.Split(' ') ?? [])),
        ];

    public bool AllowsInk(int side) => !Marks.Contains("colours") && !Marks.Contains($"-{side}") && !Marks.Contains($"-{side}ink");

    public bool AllowsColors(int side) => !Marks.Contains($"-{side}") && !Marks.Contains($"-{side}colours");
}
