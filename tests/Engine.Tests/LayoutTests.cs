using System.Numerics;
using Gridwise.Engine.Testing;

namespace Gridwise.Engine.Tests;

public sealed class LayoutTests : IDisposable
{
    private readonly Driver driver = new();

    public void Dispose() => driver.Dispose();

    /// <summary>Each group of 400 x 200 has two or five children of 50 x 20, 100 x 40 and 100 x 100.
    /// The text lists the expected places: left, top, width, height.</summary>
    private static readonly Dictionary<string, (Action<Node> Group, string Places)> Arrangements = new()
    {
        ["row"] = (node => node.Add<HorizontalGroup>(row => row.Spacing = 10), "0 0 50 20 | 60 0 100 40"),
        ["row to the middle right"] = (
            node => node.Add<HorizontalGroup>(row => (row.Spacing, row.Align) = (10, Align.MiddleRight)),
            "240 90 50 20 | 300 80 100 40"
        ),
        ["row with padding in the centre"] = (
            node => node.Add<HorizontalGroup>(row => (row.Spacing, row.Align, row.Padding) = (10, Align.UpperCentre, new Padding(30, 35, 40, 5))),
            "115 35 50 20 | 175 35 100 40"
        ),
        ["column in the middle"] = (
            node => node.Add<VerticalGroup>(column => (column.Spacing, column.Align) = (10, Align.MiddleCentre)),
            "175 65 50 20 | 150 95 100 40"
        ),
        ["row by wishes"] = (node => Wishing(node, false), "0 0 80 200 | 90 0 120 200"),
        ["row that shares out what is left"] = (node => Wishing(node, true), "0 0 175 200 | 185 0 215 200"),
        ["row in too little room"] = (
            node =>
            {
                Wishing(node, true);
                node.Rect.Width = 135;
            },
            "0 0 50 200 | 60 0 75 200"
        ),
        ["grid of two columns"] = (
            node => node.Add<GridGroup>(grid => (grid.Columns, grid.CellSize, grid.Spacing) = (2, new(30, 30), new(5, 10))),
            "0 0 30 30 | 35 0 30 30 | 0 40 30 30 | 35 40 30 30 | 0 80 30 30"
        ),
        ["grid with each row in the middle"] = (
            node =>
                node.Add<GridGroup>(grid =>
                {
                    grid.Columns = 2;
                    grid.CellSize = new(30, 30);
                    grid.Spacing = new(10, 10);
                    grid.Align = Align.UpperCentre;
                    grid.AlignsEachRow = true;
                }),
            "165 0 30 30 | 205 0 30 30 | 165 40 30 30 | 205 40 30 30 | 185 80 30 30"
        ),
        ["grid as wide as fits, to the lower right"] = (
            node =>
                node.Add<GridGroup>(grid =>
                {
                    grid.Padding = new Padding(200, 0, 5, 5);
                    grid.CellSize = new(60, 50);
                    grid.Spacing = new(10, 10);
                    grid.Align = Align.LowerRight;
                }),
            "265 25 60 50 | 335 25 60 50 | 265 85 60 50 | 335 85 60 50 | 265 145 60 50"
        ),
        ["grid of two rows, filled up and to the left"] = (
            node =>
                node.Add<GridGroup>(grid =>
                {
                    grid.Rows = 2;
                    grid.CellSize = new(30, 30);
                    grid.Spacing = new(10, 10);
                    grid.StartAxis = LayoutAxis.Vertical;
                    grid.StartCorner = Corner.LowerRight;
                }),
            "80 40 30 30 | 80 0 30 30 | 40 40 30 30 | 40 0 30 30 | 0 40 30 30"
        ),
    };

    public static TheoryData<string> Kinds => [.. Arrangements.Keys];

    [Theory]
    [MemberData(nameof(Kinds))]
    public void Groups_arrange_their_children(string kind)
    {
        var (group, places) = Arrangements[kind];
        var node = driver.World.Show(Node.At("group", null, 100, 100, 400, 200));
        List<Node> children = [Node.At("a", node, 7, 7, 50, 20), Node.At("b", node, 9, 9, 100, 40)];
        Node.At("hidden", node, 0, 0, 999, 999).Active = false;
        var ignored = Node.At("ignored", node, 1, 2, 3, 4);
        ignored.Add<LayoutItem>(item => item.Ignored = true);
        while (children.Count < places.Split('|').Length)
            children.Add(new Node("more", node));
        group(node);
        driver.Step();

        Assert.Equal(places, string.Join(" | ", children.Select(Place)));
        Assert.Equal("1 2 3 4", Place(ignored));
        driver.AssertNoErrors();
    }

    private static void Wishing(Node node, bool expands)
    {
        node.Children[0].Add<LayoutItem>(item => (item.MinimumWidth, item.PreferredWidth) = (20, 80));
        node.Children[1].Add<LayoutItem>(item => (item.MinimumWidth, item.PreferredWidth) = (30, 120));
        node.Add<HorizontalGroup>(row => (row.Spacing, row.GivesWidth, row.GivesHeight, row.ExpandsWidth, row.ExpandsHeight) = (10, true, true, expands, true));
    }

    [Fact]
    public void A_nested_panel_grows_with_its_text_once_a_frame_or_at_once()
    {
        var panel = driver.World.Show(Node.At("panel", null, 0, 0, 300, 10));
        panel.Add<VerticalGroup>(column =>
        {
            column.Padding = new Padding(20);
            column.Spacing = 8;
            column.GivesWidth = true;
            column.GivesHeight = true;
            column.ExpandsWidth = true;
        });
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
        Node first = new("a", node);
        Node second = new("b", node);
        driver.Step();
        second.Rect.X += 5;
        driver.Step();
        Assert.Equal("105 0 100 100", Place(second));
        // A child that is scaled for a moment isn't moved when another one changes.
        second.Rect.Scale = new Vector2(2);
        first.Rect.Width = 50;
        driver.Step();
        second.Rect.Scale = Vector2.One;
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

    /// <summary>Simulates a text whose letters are 10 wide and 20 high.</summary>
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
