using Gridwise.Engine.Testing;

namespace Gridwise.Engine.Tests;

public sealed class InputFieldTests : IDisposable
{
    private readonly Driver driver = new();
    private readonly List<string> told = [];
    private readonly InputField field;

    public InputFieldTests()
    {
        var node = Node.At("field", null, 100, 100, 500, 100);
        node.Add<Panel>();
        field = node.Add<InputField>(made =>
        {
            made.Changed += value => told.Add($"changed {value}");
            made.Submitted += value => told.Add($"submitted {value}");
            made.Cancelled += () => told.Add("cancelled");
            made.Ended += value => told.Add($"ended {value}");
        });
        driver.World.Show(node);
        driver.Step();
    }

    public void Dispose() => driver.Dispose();

    [Fact]
    public void Keys_write_move_select_and_erase()
    {
        driver.Press(field);
        driver.Type("one two three");
        driver.Press(Key.Backspace, Key.Control);
        Assert.Equal("one two ", field.Value);
        driver.Press(Key.Home);
        driver.Press(Key.Right, Key.Shift, Key.Control);
        Assert.Equal("one ", field.Selected);
        driver.Press(Key.X, Key.Control);
        driver.Press(Key.End);
        driver.Press(Key.V, Key.Control);
        driver.Press(Key.Left);
        driver.Press(Key.Delete);
        Assert.Equal("two one", field.Value);
        driver.Press(Key.A, Key.Control);
        driver.Type("x");
        Assert.Equal("x", field.Value);
        driver.AssertNoErrors();
    }

    [Fact]
    public void A_letter_has_lines_that_the_caret_walks_through()
    {
        field.Rect.Height = 300;
        (field.Multiline, field.MaxLength) = (true, 400);
        driver.Press(field);
        driver.Type("first");
        driver.Press(Key.Enter);
        driver.Press(Key.Enter);
        driver.Type("third <b>");
        driver.Press(Key.Home);
        driver.Press(Key.Up);
        driver.Press(Key.Up);
        driver.Type("The ");
        driver.Press(Key.Down, Key.Shift);
        Assert.Equal("first\n", field.Selected);
        driver.Press(Key.End);
        driver.Press(Key.End, Key.Control);
        driver.World.Clipboard.Text = "!\r\n" + new string('x', 1000);
        driver.Press(Key.V, Key.Control);
        Assert.Equal("The first\n\nthird <b>!\n", field.Value[..^378]);
        Assert.Equal(400, field.Value.Length);
        // The caret is visible, and a click sets it at the visible text.
        driver.Press(field.Rect.ToCanvas(field.Rect.LocalMax - new System.Numerics.Vector2(2, 298)));
        Assert.Equal(400, field.Caret);
        driver.Press(Key.Home, Key.Control);
        driver.Press(field.Rect.ToCanvas(new(field.Rect.LocalMin.X + 30, field.Rect.LocalMax.Y - 60)));
        Assert.Equal(10, field.Caret);
        driver.Press(Key.Escape);
        Assert.Equal(400, field.Value.Length);
        driver.AssertNoErrors();
    }

    [Fact]
    public void Escape_brings_back_what_was_there_and_enter_keeps_it()
    {
        field.SetQuietly("Ann");
        driver.Press(field);
        driver.Type("a");
        driver.Press(Key.Escape);
        Assert.Equal(["changed Anna", "changed Ann", "cancelled", "ended Ann"], told);
        told.Clear();
        driver.Press(field);
        driver.Type("e");
        driver.Press(Key.Enter);
        driver.Type("no longer");
        Assert.Equal(["changed Anne", "submitted Anne", "ended Anne"], told);
    }

    [Fact]
    public void A_full_field_takes_no_more_and_a_masked_one_gives_nothing_away()
    {
        driver.World.Clipboard.Text = "se\ncret and more";
        (field.MaxLength, field.Masked) = (6, true);
        driver.Press(field);
        driver.Press(Key.V, Key.Control);
        Assert.Equal("secret", field.Value);
        Assert.Equal("••••••", field.Words.ShownText);
        driver.Press(Key.A, Key.Control);
        driver.Press(Key.C, Key.Control);
        Assert.Equal("se\ncret and more", driver.World.Clipboard.Text);
    }

    [Fact]
    public void The_pointer_sets_the_caret_and_selects_also_where_the_line_has_slid()
    {
        driver.Press(field);
        driver.Type("a line that is a good deal longer than its field");
        var end = field.Rect.ToCanvas(field.Rect.LocalMax) - new System.Numerics.Vector2(30, 50);
        driver.World.Clock.Advance(1);
        driver.Press(end);
        Assert.Equal(field.Value.Length, field.Caret);
        driver.Drag(end, end - new System.Numerics.Vector2(800, 0));
        Assert.True(field.Selected.Length > 20 && field.Value.EndsWith(field.Selected, StringComparison.Ordinal));
    }
}
