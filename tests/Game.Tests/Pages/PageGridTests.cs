using System.Numerics;
using Gridwise.Player.Pages;

namespace Gridwise.Game.Tests.Pages;

public class PageGridTests
{
    [Theory]
    [InlineData(1344, 1616, true, 1)]
    [InlineData(1536, 1616, true, 1)]
    [InlineData(1080, 1920, false, 0.952f)]
    [InlineData(1200, 1500, true, 0.893f)]
    [InlineData(1536, 2299, false, 1.14f)]
    public void A_view_gets_the_grid_that_fits_it_best(float width, float height, bool fourByFour, float scale)
    {
        var grid = PageGrid.For(new Vector2(width, height));
        Assert.Equal(fourByFour, grid.FourByFour);
        Assert.Equal(scale, grid.Scale, 0.001f);
    }

    [Theory]
    [InlineData(1344, 1, 1, 1, 1, 16, 16, 304, 384)]
    [InlineData(1344, 2, 1, 1, 1, 352, 16, 304, 384)]
    [InlineData(1536, 1, 1, 2, 2, 44.8f, 16, 697.6f, 784)]
    [InlineData(1536, 4, 4, 1, 1, 1168, 1216, 323.2f, 384)]
    public void Tiles_share_the_spare_room_with_their_gaps(
        float width,
        int column,
        int row,
        int across,
        int down,
        float left,
        float top,
        float tileWidth,
        float tileHeight
    )
    {
        var area = PageGrid.For(new Vector2(width, 1616)).CellArea(column, row, across, down);
        Assert.Equal(left, area.Left, 0.01f);
        Assert.Equal(top, area.Top, 0.01f);
        Assert.Equal(tileWidth, area.Width, 0.01f);
        Assert.Equal(tileHeight, area.Height, 0.01f);
    }
}
