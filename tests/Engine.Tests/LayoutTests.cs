using System.Numerics;
using Gridwise.Engine.Testing;

namespace Gridwise.Engine.Tests;

public sealed class LayoutTests : IDisposable
{
    private readonly Driver driver = new();

    public void Dispose() => driver.Dispose();

    // Places are left, top, width, height in the group's own rectangle of 400 x 200, parted by "|".
    [Theory]
    [InlineData("row, its own sizes", "0 0 50 20 | 60 0 100 40")]
    [InlineData("row, middle right", "240 90 50 20 | 300 80 100 40")]
    [InlineData("row, padding, centre", "115 35 50 20 | 175 35 100 40")]
    [InlineData("row, wishes", "0 0 80 200 | 90 0 120 200")]
    [InlineData("row, shared out", "0 0 175 200 | 185 0 215 200")]
    [InlineData("row, too narrow", "0 0 20 200 | 30 0 30 200")]
    [InlineData("column, reversed, centre", "150 65 100 40 | 175 115 50 20")]
    [InlineData("grid, two columns", "0 0 30 30 | 35 0 30 30 | 0 40 30 30 | 35 40 30 30 | 0 80 30 30")]
    [InlineData("grid, as fits, lower right", "265 100 60 60 | 335 100 60 60 | 265 170 60 60 | 335 170 60 60 | 265 240 60 60")]
    [InlineData("grid, two rows, down first", "0 0 30 30 | 0 40 30 30 | 35 0 30 30 | 35 40 30 30 | 70 0 30 30")]
    public void Groups_arrange_their_children(string kind, string expected)
    {
        var node = driver.World.Show(Node.At("group", null, 100, 100, 400, 200));
        Node[] children = [Node.At("a", node, 7, 7, 50, 20), Node.At("b", node, 9, 9, 100, 40)];
        Node.At("hidden", node, 0, 0, 999, 999).Active = false;
        var ignored = Node.At("ignored", node, 1, 2, 3, 4);
        ignored.Add<LayoutItem>(item => item.Ignored = true);
        if (kind.StartsWith("grid", StringComparison.Ordinal))
            children = [.. children, new Node("c", node), new Node("d", node), new Node("e", node)];
        void Wish()
        {
            children[0].Add<LayoutItem>(item => (item.MinimumWidth, item.PreferredWidth) = (20, 80));
            children[1].Add<LayoutItem>(item => (item.MinimumWidth, item.PreferredWidth) = (30, 120));
        }
        switch (kind)
        {
            case "row, its own sizes": node.Add<HorizontalGroup>(row => row.Spacing = 10); break;
            case "row, middle right": node.Add<HorizontalGroup>(row => (row.Spacing, row.Align) = (10, Align.MiddleRight)); break;
            case "row, padding, centre": node.Add<HorizontalGroup>(row => (row.Spacing, row.Align, row.Padding) = (10, Align.UpperCentre, new Padding(30, 35, 40, 5))); break;
            case "row, wishes":
                Wish();
                node.Add<HorizontalGroup>(row => (row.Spacing, row.GivesWidth, row.GivesHeight, row.ExpandsHeight) = (10, true, true, true));
                break;
            case "row, shared out":
                Wish();
                node.Add<HorizontalGroup>(row => (row.Spacing, row.GivesWidth, row.GivesHeight, row.ExpandsWidth, row.ExpandsHeight) = (10, true, true, true, true));
                break;
            case "row, too narrow":
                Wish();
                node.Rect.Width = 50;
                node.Add<HorizontalGroup>(row => (row.Spacing, row.GivesWidth, row.GivesHeight, row.ExpandsHeight) = (10, true, true, true));
                break;
            case "column, reversed, centre": node.Add<VerticalGroup>(column => (column.Spacing, column.Align, column.Reversed) = (10, Align.MiddleCentre, true)); break;
            case "grid, two columns": node.Add<GridGroup>(grid => (grid.Columns, grid.CellSize, grid.Spacing) = (2, new(30, 30), new(5, 10))); break;
            case "grid, as fits, lower right":
                node.Rect.Width = 210;
                node.Rect.Height = 305;
                node.Rect.Place(0, 0, 400, 305);
                node.Add<GridGroup>(grid => (grid.Padding, grid.CellSize, grid.Spacing, grid.Align) = (new Padding(200, 0, 5, 5), new(60, 60), new(10, 10), Align.LowerRight));
                break;
            case "grid, two rows, down first": node.Add<GridGroup>(grid => (grid.Rows, grid.DownFirst, grid.CellSize, grid.Spacing) = (2, true, new(30, 30), new(5, 10))); break;
        }
        driver.Step();

        if (kind.Contains("reversed")) Array.Reverse(children);
        Assert.Equal(expected, string.Join(" | ", children.Select(Place)));
        Assert.Equal("1 2 3 4", Place(ignored));
        driver.AssertNoErrors();
    }

    [Fact]
    public void A_nested_panel_grows_with_its_text_once_a_frame_or_at_once()
    {
        var panel = driver.World.Show(Node.At("panel", null, 0, 0, 300, 10));
        panel.Add<VerticalGroup>(column => (column.Padding, column.Spacing, column.GivesWidth, column.GivesHeight, column.ExpandsWidth) = (new Padding(20), 8, true, true, true));
        panel.Add<FitContent>(fit => fit.Height = Fit.Preferred);
        var words = new Node("words", panel).Add<Words>(text => text.Letters = 60);
        var row = new Node("row", panel);
        row.Add<HorizontalGroup>(group => (group.Spacing, group.GivesHeight) = (4, true));
        Node.At("icon", row, 0, 0, 50, 50).Add<LayoutItem>(item => item.PreferredHeight = 70);
        driver.Step();

        // 60 letters of 10 x 20 in 260 units take three lines.
        Assert.Equal(["20 20 260 60", "20 88 260 70"], panel.Children.Select(Place));
        Assert.Equal(178, panel.Rect.Height);

        words.Letters = 20;
        Assert.Equal(178, panel.Rect.Height);
        LayoutSystem.RebuildNow(panel);
        Assert.Equal(138, panel.Rect.Height);
        row.Active = false;
        driver.Step();
        Assert.Equal(60, panel.Rect.Height);

        var asleep = Node.At("asleep", null, 0, 0, 100, 100);
        asleep.Add<HorizontalGroup>(group => group.Align = Align.LowerRight);
        var inside = new Node("inside", asleep) { Rect = { Size = new Vector2(30, 40) } };
        LayoutSystem.RebuildNow(asleep);
        Assert.Equal("70 60 30 40", Place(inside));
    }

    [Fact]
    public void A_group_works_only_where_something_changed_and_leaves_all_in_place_when_off()
    {
        var node = driver.World.Show(Node.At("group", null, 0, 0, 400, 200));
        var group = node.Add<HorizontalGroup>();
        Node first = new("a", node), second = new("b", node);
        driver.Step();
        second.Rect.X += 5;
        driver.Step();
        Assert.Equal("105 0 100 100", Place(second));
        first.Rect.Width = 50;
        driver.Step();
        Assert.Equal("50 0 100 100", Place(second));

        group.Enabled = false;
        first.Rect.Width = 300;
        second.ToBack();
        driver.Step();
        Assert.Equal("50 0 100 100", Place(second));
        group.Enabled = true;
        driver.Step();
        Assert.Equal(["0 0 100 100", "100 0 300 100"], node.Children.Select(Place));
    }

    [Fact]
    public void Keeping_its_place_an_object_can_change_its_parent()
    {
        var turned = driver.World.Show(Node.At("turned", null, 300, 500, 400, 200));
        turned.Rect.Rotation = 30;
        turned.Rect.Scale = new Vector2(2, 2);
        var moved = driver.World.Show(Node.At("moved", null, 700, 900, 120, 80));
        moved.Rect.Rotation = -15;
        var corner = moved.Rect.ToCanvas(moved.Rect.LocalMin);
        moved.SetParent(turned, keepPlace: true);
        Assert.True(Vector2.Distance(corner, moved.Rect.ToCanvas(moved.Rect.LocalMin)) < 0.01f);
        Assert.Equal(0.5f, moved.Rect.Scale.X, 4);
        Assert.Equal(-45, moved.Rect.Rotation, 2);
        Assert.True(Vector2.Distance(new(20, 30), moved.Rect.FromCanvas(moved.Rect.ToCanvas(new(20, 30)))) < 0.01f);
    }

    private static string Place(Node node)
    {
        var parent = node.Parent!.Rect;
        var (min, max) = (node.Rect.LocalPosition + node.Rect.LocalMin, node.Rect.LocalPosition + node.Rect.LocalMax);
        return FormattableString.Invariant($"{min.X - parent.LocalMin.X:0.##} {parent.LocalMax.Y - max.Y:0.##} {max.X - min.X:0.##} {max.Y - min.Y:0.##}");
    }

    /// <summary>Stands for a text whose letters are 10 wide and 20 high.</summary>
    private sealed class Words : Component, IPreferredSize
    {
        private int letters;

        public int Letters
        {
            get => letters;
            set
            {
                letters = value;
                LayoutSystem.Changed(Node);
            }
        }

        public float PreferredWidth => letters * 10;

        public float PreferredHeight(float width) => MathF.Ceiling(PreferredWidth / width) * 20;
    }
}
