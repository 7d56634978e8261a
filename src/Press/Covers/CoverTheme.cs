using Gridwise.Press.Composer;
using SkiaSharp;

namespace Gridwise.Press.Covers;

/// <summary>The theme of a special issue's cover, with its scene and the second part of the name.</summary>
/// <param name="Number">The index among all themes.</param>
/// <param name="Scene">The name of its pictures: the background, and the foreground that covers part of the board.</param>
/// <param name="Words">The second part of the name, such as "in the Garden".</param>
/// <param name="Tint">The second colour for cells of the board.</param>
public sealed record CoverTheme(int Number, string Scene, string Words, SKColor Title, SKColor Subtitle, SKColor Tint)
{
    private static readonly CoverTheme[] all = ReadAll();

    /// <summary>The theme of the introduction.</summary>
    public static CoverTheme Welcome { get; } = all.First(theme => theme.Scene == "library") with { Words = "to Gridwise" };

    /// <summary>Chooses the theme of an issue. All issues of a series have different ones, and neighbouring shelves start with different ones.</summary>
    public static CoverTheme Of(Shelf shelf, int place) => all[(Shelf.All.TakeWhile(other => other != shelf).Count() + (place - 1) * 7) % all.Length];

    private static CoverTheme[] ReadAll()
    {
        using var reader = new StreamReader(CoverFiles.Open("covers.txt"));
        var lines = reader.ReadToEnd().Split('\n', StringSplitOptions.RemoveEmptyEntries | StringSplitOptions.TrimEntries);
        return
        [
            .. lines.Select(
                (line, number) =>
                {
                    var fields = line.Split('|', StringSplitOptions.TrimEntries);
                    return new CoverTheme(number, fields[0], fields[1], SKColor.Parse(fields[2]), SKColor.Parse(fields[3]), SKColor.Parse(fields[4]));
                }
            ),
        ];
    }
}
