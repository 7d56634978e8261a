using Gridwise.Press.Composer;
using SkiaSharp;

namespace Gridwise.Press.Covers;

/// <summary>The scene of a special issue's cover, which also gives the issue the end of its name.</summary>
/// <param name="Words">The end of the name, such as "in the Garden".</param>
/// <param name="Paper">The background.</param>
/// <param name="Glow">The large disc behind the board.</param>
/// <param name="Ground">The strip below.</param>
/// <param name="Drawings">What stands around the board: the one at the lower left, the one on its upper edge, the one at the upper right.</param>
/// <param name="Tint">The board's second cell color.</param>
public sealed record CoverTheme(string Words, SKColor Paper, SKColor Glow, SKColor Ground, SKColor Title, SKColor Subtitle, SKColor Tint, string[] Drawings)
{
    private static readonly CoverTheme[] all =
    [
        new("in the Garden", new(252, 206, 92), new(255, 224, 140), new(236, 182, 62), new(33, 43, 66), new(122, 78, 16), new(226, 240, 214), ["herb", "sunflower", "honeybee"]),
        new("by the Sea", new(178, 226, 240), new(206, 238, 247), new(30, 112, 168), new(16, 66, 108), new(16, 66, 108), new(206, 238, 247), ["spiral-shell", "sailboat", "tropical-fish"]),
        new("with Coffee", new(214, 104, 76), new(226, 124, 94), new(176, 78, 54), new(255, 255, 255), new(84, 22, 10), new(250, 232, 208), ["hot-beverage", "cookie", "croissant"]),
        new("in the Mountains", new(150, 206, 190), new(184, 226, 212), new(58, 128, 98), new(20, 62, 56), new(20, 78, 66), new(216, 238, 226), ["evergreen-tree", "snow-capped-mountain", "deer"]),
        new("at the Fair", new(126, 82, 178), new(150, 108, 200), new(96, 58, 146), new(255, 255, 255), new(255, 214, 110), new(240, 226, 250), ["lollipop", "ferris-wheel", "balloon"]),
        new("on a Rainy Day", new(122, 146, 188), new(148, 170, 208), new(86, 110, 156), new(255, 255, 255), new(24, 40, 84), new(220, 230, 246), ["snail", "umbrella", "cloud-with-rain"]),
        new("under the Stars", new(47, 71, 116), new(66, 94, 150), new(28, 44, 82), new(255, 255, 255), new(255, 208, 104), new(222, 230, 250), ["owl", "star", "crescent-moon"]),
        new("in the Orchard", new(176, 210, 104), new(200, 226, 138), new(96, 146, 58), new(34, 62, 20), new(50, 86, 24), new(232, 244, 208), ["pear", "red-apple", "lady-beetle"]),
        new("on the Farm", new(240, 176, 110), new(248, 202, 146), new(176, 118, 20), new(78, 40, 12), new(112, 58, 14), new(252, 236, 208), ["ewe", "tractor", "hatching-chick"]),
    ];

    /// <summary>The scene that greets newcomers.</summary>
    public static CoverTheme Welcome { get; } =
        new("to Gridwise", new(95, 122, 191), new(120, 146, 210), new(61, 90, 144), new(255, 255, 255), new(255, 208, 104), new(226, 234, 252), ["pencil", "party-popper", "sparkles"]);

    /// <summary>No two issues of a series share a theme, and neighbouring shelves begin with different ones.</summary>
    public static CoverTheme Of(Shelf shelf, int place) => all[(Shelf.All.TakeWhile(other => other != shelf).Count() + (place - 1) * 4) % all.Length];
}
