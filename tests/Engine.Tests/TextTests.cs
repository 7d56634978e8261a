using Gridwise.Engine.Testing;

namespace Gridwise.Engine.Tests;

public sealed class TextTests : IDisposable
{
    private const string Story =
        "A morning paper that is pleasant to hold: printed matter on calm coloured desks, a well-known pencil beside it.\n\n"
        + "Warm, exact, never loud.  Incomprehensibilities.";

    private readonly Driver driver = new();

    public void Dispose() => driver.Dispose();

    [Theory]
    [InlineData("plain", "plain")]
    [InlineData("</b><size=28>Range<size=44>\n<b>Mar 1<b>\n</b></size>x", "Range\nMar 1\nx")]
    [InlineData("<size=\"60\">a</size><color=#cc3333>b</color><s><i>c</i></s><mspace=32>d</mspace><font=Figtree_500Medium>e</font>", "abcde")]
    [InlineData("5 <sprite name=\"coin\"> or <sprite=token>", "5 \uFFFC or \uFFFC")]
    [InlineData("3 < 4 > 2, <zz>, <b", "3 < 4 > 2, <zz>, <b")]
    [InlineData("a\u0336b\u0336\r\n", "ab\n")]
    [InlineData("&lt;b>Ann&lt;/b>", "<b>Ann</b>")]
    public void Tags_are_read_and_what_is_none_is_shown(string value, string shown)
    {
        var text = Show(600, 400, text => text.Value = value);
        Assert.Equal(shown, text.ShownText);
        driver.AssertNoErrors();
    }

    [Fact]
    public void Outside_words_show_as_they_stand()
    {
        const string name = "<b>&<size=900>Ann";
        Assert.Equal(name, Show(600, 50, text => (text.Value, text.Tags) = (name, false)).ShownText);
        Assert.Equal(name, Show(600, 50, text => text.Value = Text.Escape(name)).ShownText);
    }

    /// <summary>The game's own fonts have no Hebrew letters, so this needs a font of the system.</summary>
    [Fact]
    public void Hebrew_words_read_from_right_to_left()
    {
        Assert.SkipUnless(File.Exists("/usr/share/fonts/truetype/dejavu/DejaVuSans.ttf"), "This computer has no font for Hebrew.");
        var text = Show(600, 50, text => text.Value = "שלום 12");
        driver.StepUntil(() => text.Character(0).Min.X > text.Character(1).Min.X, 20, "the system's font");
        Assert.Equal([5, 6, 4, 3, 2, 1, 0], Enumerable.Range(0, 7).OrderBy(index => text.Character(index).Min.X));
    }

    [Theory]
    [InlineData(60)]
    [InlineData(200)]
    [InlineData(333)]
    [InlineData(2000)]
    public void Wrapping_loses_no_character_and_keeps_to_the_width(float width)
    {
        var text = Show(width, 3000, text => (text.Value, text.Wrap, text.Size) = (Story, true, 40));
        var (line, right) = (0, float.MinValue);
        for (var i = 0; i < text.CharacterCount; i++)
        {
            var character = text.Character(i);
            Assert.Equal(Story[i], character.Value);
            Assert.Equal(character.Value is not (' ' or '\n'), character.Visible);
            if (character.Line != line)
                (line, right) = (character.Line, float.MinValue);
            Assert.True(character.Line >= line && character.Min.X >= right - 0.01f, $"'{character.Value}' at {i} stands before its neighbour");
            Assert.InRange(character.Max.X, text.Rect.LocalMin.X, text.Rect.LocalMax.X + 0.1f);
            right = character.Max.X;
        }
        Assert.Equal(text.LineCount, line + 1);
    }

    [Fact]
    public void A_list_goes_on_below_its_words()
    {
        var text = Show(150, 300, text => (text.Value, text.Wrap, text.Size) = ("■ one two", true, 40));
        Assert.Equal(1, text.Character(6).Line);
        Assert.Equal(text.Character(2).Min.X, text.Character(6).Min.X, 0.1f);
    }

    [Fact]
    public void Centred_lines_are_about_as_long_as_each_other()
    {
        var text = Show(800, 300, text =>
        {
            text.Value = "Are you sure you want to restart this puzzle?";
            text.Wrap = true;
            text.Size = 40;
            text.Align = TextAlign.Centre;
        });
        Assert.Equal(2, text.LineCount);
        var words = Enumerable
            .Range(0, text.CharacterCount)
            .Select(text.Character)
            .GroupBy(static character => character.Line, static character => character.Value);
        Assert.All(words, static line => Assert.InRange(line.Count(), 18, 27));
    }

    [Fact]
    public void A_text_fits_the_size_it_asked_for()
    {
        var text = Show(10, 10, text => (text.Value, text.Wrap) = (Story, true));
        foreach (var width in new[] { 150f, 400, float.PositiveInfinity })
        {
            var wished = text.PreferredSize(width);
            Assert.True(wished.X <= width);
            text.Rect.Size = wished;
            Assert.Equal(wished.Y, text.PreferredHeight(wished.X));
            Assert.Equal(wished.Y, text.LineCount * 50, 0.01f);
        }
    }

    [Theory]
    [InlineData(300, 60, false)]
    [InlineData(300, 200, true)]
    [InlineData(90, 400, true)]
    public void Shrinking_goes_as_far_as_needed_and_no_further(float width, float height, bool wrap)
    {
        var text = Show(width, height, text => (text.Value, text.Size, text.ShrinkTo, text.Wrap) = ("Once enabled, you must remain signed in", 60, 8, wrap));
        var size = text.ShownSize;
        Assert.InRange(size, 8.1f, 59);
        var lowest = float.MaxValue;
        for (var i = 0; i < text.CharacterCount; i++)
        {
            var character = text.Character(i);
            Assert.InRange(character.Max.X, text.Rect.LocalMin.X, text.Rect.LocalMax.X + 0.1f);
            if (i > 0 && char.IsLetter(text.ShownText[i - 1]) && char.IsLetter(character.Value))
                Assert.Equal(text.Character(i - 1).Line, character.Line);
            lowest = Math.Min(lowest, character.Min.Y);
        }
        Assert.True(lowest >= text.Rect.LocalMin.Y - size * 0.2f);

        // If the text is slightly larger, it no longer fits.
        text.ShrinkTo = 0;
        text.Size = size * 1.05f;
        var larger = text.PreferredSize(wrap ? width : float.PositiveInfinity);
        var brokenWord = Enumerable
            .Range(1, text.CharacterCount - 1)
            .Any(i => text.ShownText[i - 1] != ' ' && text.ShownText[i] != ' ' && text.Character(i).Line > text.Character(i - 1).Line);
        Assert.True(larger.X > width || larger.Y - 0.25f * text.Size > height || brokenWord);
    }

    [Theory]
    [InlineData("Things that you find in a lighthouse keeper's kitchen", "Things that you")]
    [InlineData("Incomprehensibilities", "Incomp")]
    public void A_title_of_any_length_keeps_to_its_place_and_comes_back_with_more_room(string title, string begins)
    {
        var text = Show(300, 80, text => (text.Value, text.Size, text.LineHeight, text.ShrinkTo, text.Wrap, text.Shortens) = (title, 64, 1, 40, true, true));
        Assert.StartsWith(begins, text.ShownText);
        Assert.EndsWith("…", text.ShownText);
        for (var i = 0; i < text.CharacterCount; i++)
            if (text.Character(i) is { Visible: true } character)
                Assert.True(text.Rect.LocalMin.X <= character.Min.X && character.Max.X <= text.Rect.LocalMax.X + 0.1f);
        text.Rect.Size = new(text.PreferredWidth, 80);
        Assert.Equal((title, 64f), (text.ShownText, text.ShownSize));
    }

    [Fact]
    public void Figures_are_of_one_width_unless_asked_otherwise()
    {
        var text = Show(600, 50, text => text.Value = "111");
        var ones = text.PreferredWidth;
        text.Value = "888";
        Assert.Equal(ones, text.PreferredWidth);
        text.Tabular = false;
        Assert.NotEqual(ones, text.PreferredWidth);
    }

    [Fact]
    public void A_font_is_read_once_and_a_missing_one_or_character_is_told_once_and_replaced()
    {
        var face = new Face("Nowhere_400");
        var text = Show(600, 50, text => (text.Value, text.Face) = ("any\u4E2D", face));
        Assert.True(text.Character(3).Max.X > text.Character(3).Min.X);
        text.Value = "other\u4E2D";
        Assert.True(text.PreferredWidth > 0);
        Assert.Single(driver.World.Log.Errors);
        Assert.Same(FontStore.Current.Find(Face.Figtree700), FontStore.Current.Find(new Face(Face.Figtree700.File)));
    }

    [Fact]
    public void Painting_an_unchanged_text_allocates_nothing()
    {
        var text = Show(600, 400, text => (text.Value, text.Wrap) = ($"<b>5</b> <sprite=coin> <s>and</s> {Story}", true));
        using var surface = SkiaSharp.SKSurface.Create(new SkiaSharp.SKImageInfo(600, 400));
        var painter = new Painter { Canvas = surface.Canvas };
        var size = new SkiaSharp.SKSize(600, 400);
        for (var i = 0; i < 50; i++)
            text.OnPaint(painter, size);
        var before = GC.GetAllocatedBytesForCurrentThread();
        for (var i = 0; i < 10; i++)
            text.OnPaint(painter, size);
        Assert.Equal(0, GC.GetAllocatedBytesForCurrentThread() - before);
    }

    private Text Show(float width, float height, Action<Text> set)
    {
        var node = Node.At("text", null, 100, 100, width, height);
        var text = node.Add(set);
        driver.World.Show(node);
        driver.Step();
        return text;
    }
}
