using Gridwise.Hub;
using Gridwise.Overview;

namespace Gridwise.Game.Tests.Hub;

public class ChartTests
{
    /// <summary>Small kinds, and those that come later, get a minimum width at the expense of the large ones.</summary>
    [Theory]
    [InlineData(new[] { 40, 2, 58 }, new[] { 0.4f - 0.0075f, 0.035f, 0.58f - 0.0075f })]
    [InlineData(new[] { 50, 40, 2, 2, 2, 2, 2 }, new[] { 0.4625f, 0.3625f, 0.035f, 0.035f, 0.035f, 0.035f, 0.035f })]
    [InlineData(new[] { 10, 0 }, new[] { 0.965f, 0.035f })]
    public void The_pie_is_shared_out_fairly(int[] soFar, float[] shares) =>
        Assert.Equal(shares, HUBStatPieChart.ShareOut([.. soFar.Select(count => (count, count + 1))]), static (a, b) => Math.Abs(a - b) < 1e-5f);

    [Theory]
    [InlineData(new[] { 50, 40, 2 }, new[] { 0.509348f, 0.400652f, 0.09f })]
    [InlineData(new[] { 0, 0, 5 }, new[] { 0.09f, 0, 0.91f })]
    public void A_bar_has_room_for_every_number(int[] counts, float[] shares) =>
        Assert.Equal(shares, HUBStatBarChart.ShareOut(counts), static (a, b) => Math.Abs(a - b) < 1e-5f);

    [Theory]
    [InlineData(0, 0, 6, 0, 0, 270)]
    [InlineData(3, 3, 3, 90, 90, 90)]
    [InlineData(1, 2, 9, 52, 109, 109)]
    [InlineData(1, 2, 1, 52, 104, 52)]
    public void A_shelfs_dots_share_their_strip(int completed, int begun, int open, float first, float second, float third) =>
        Assert.Equal([first, second, third], HUBMiniProgressStack.ShareOut(completed, begun, open));
}
