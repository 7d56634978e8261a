using Gridwise.Press.Composer;
using SkiaSharp;

namespace Gridwise.Press.Covers;

/// <summary>The scene of a special issue's cover, which also gives the issue the end of its name.</summary>
/// <param name="Number">Its place among all scenes.</param>
/// <param name="Scene">The name of its pictures: the ground, and what lies over the board.</param>
/// <param name="Words">The end of the name, such as "in the Garden".</param>
/// <param name="Tint">The board's second cell color.</param>
public sealed record CoverTheme(int Number, string Scene, string Words, SKColor Title, SKColor Subtitle, SKColor Tint)
{
    private static readonly CoverTheme[] all = ReadAll();

    /// <summary>The scene that greets newcomers.</summary>
    public static CoverTheme Welcome { get; } = all.First(theme => theme.Scene == "library") with { Words = "to Gridwise" };

    /// <summary>No two issues of a series share a theme, and neighbouring shelves begin with different ones.</summary>
    public static CoverTheme Of(Shelf shelf, int place) => all[(Shelf.All.TakeWhile(other => other != shelf).Count() + (place - 1) * 7) % all.Length];

    private static CoverTheme[] ReadAll()
    {
        using var reader = new StreamReader(CoverFiles.Open("covers.txt"));
        var lines = reader.ReadToEnd().Split('\n', StringSplitOptions.RemoveEmptyEntries | StringSplitOptions.TrimEntries);
        return [.. lines.Select((line, number) =>
        {
            var fields = line.Split('|', StringSplitOptions.TrimEntries);
            return new CoverTheme(number, fields[0], fields[1], SKColor.Parse(fields[2]), SKColor.Parse(fields[3]), SKColor.Parse(fields[4]));
        })];
    }
}
