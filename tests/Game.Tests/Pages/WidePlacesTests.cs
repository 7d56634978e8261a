using Gridwise.Player.Content;
using Gridwise.Player.Pages;
using Gridwise.Press.Composer;
using Gridwise.Rules;

namespace Gridwise.Game.Tests.Pages;

public class WidePlacesTests
{
    [Fact]
    public void The_tiles_of_every_page_fill_the_wide_grid_too()
    {
        foreach (var template in PageTemplates.Daily.Concat(PageTemplates.Special).Concat(PageTemplates.Introduction))
        {
            var drawing = Draw(template, false);
            Assert.DoesNotContain('.', drawing);
            Assert.Equal(drawing, string.Join(' ', Draw(template, true).Split(' ').Select(static row => string.Concat(row.Reverse()))));
        }
        Assert.Equal("BBACD BBEFG HIJ**", Draw(PageTemplates.Daily[0], false));
        Assert.Equal("HHDGA HHDGB CEFIJ", Draw(PageTemplates.Special[0], false));
    }

    [Fact]
    public void A_long_tile_goes_to_a_puzzle_that_fills_it()
    {
        var page = new PageDefinition(1, 0, 2);
        page.AddPuzzle(PuzzleType.QuoteSlide, 0, 1, 0x0B0B, 0x0B0C, 0, 1);
        page.AddPuzzle(PuzzleType.Crossword, 0, 1, 0x150B, 0x0B0B, 0, 2);
        page.SettleWidePlaces();
        Assert.Equal([(PuzzleType.Crossword, 12), (PuzzleType.QuoteSlide, 11)], page.Puzzles.Select(static slot => (slot.Type, slot.WidePlace.Size)).Order());
    }

    /// <summary>Draws each tile with its letter. On the usual grid, these are in alphabetical order.</summary>
    private static string Draw(PageTemplate template, bool isOdd)
    {
        var rows = Enumerable.Range(0, 3).Select(static _ => ".....".ToCharArray()).ToArray();
        var places = WidePlaces.Find(
            [
                .. template.Tiles.Select(static tile => new WidePlaces.Tile(
                    tile.IsSnippet ? WidePlaces.Role.Quiz
                        : tile.IsOffers ? WidePlaces.Role.Offers
                        : WidePlaces.Role.Puzzle,
                    tile.Tall.SizeCode,
                    tile.Usual.CellCode,
                    tile.Usual.SizeCode
                )),
            ],
            isOdd
        );
        var letter = 'A';
        foreach (var (tile, (cell, size)) in template.Tiles.Zip(places))
        {
            var sign =
                tile.IsSnippet ? '*'
                : tile.IsOffers ? '+'
                : letter++;
            for (var x = cell / 10 - 1; x < cell / 10 - 1 + size / 10; x++)
            for (var y = cell % 10 - 1; y < cell % 10 - 1 + size % 10; y++)
            {
                Assert.Equal('.', rows[y][x]);
                rows[y][x] = sign;
            }
        }
        return string.Join(' ', rows.Select(static row => new string(row)));
    }
}
