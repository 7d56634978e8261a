using Gridwise.Press.Kinds;
using Gridwise.Press.Pictures;

namespace Gridwise.Press.Tests;

public sealed class PictureStockTests
{
    [Fact]
    public void Every_picture_can_be_told_apart_and_named_once()
    {
        Assert.Equal(PictureStock.All.Count, PictureStock.All.Select(static picture => picture.Title).Distinct().Count());
        Assert.All(PictureStock.All, static picture =>
        {
            // An unused colour would give the player a useless pen, and a repeated one a pointless choice.
            Assert.Equal(picture.Colors.Count, picture.Cells.Cast<byte>().Where(static cell => cell > 0).Distinct().Count());
            Assert.Equal(picture.Colors.Count, picture.Colors.Distinct().Count());
            if (picture.IsPainting)
                Assert.DoesNotContain((byte)0, picture.Cells.Cast<byte>());
            else
                Assert.All(picture.Colors, static color => Assert.True(color.Red + color.Green + color.Blue < 3 * 232, $"{color} is near white"));
        });
    }

    [Fact]
    public void Subjects_name_pictures_that_exist()
    {
        using var reader = new StreamReader(typeof(PictureStock).Assembly.GetManifestResourceStream("pictures/subjects.txt")!);
        var titles = reader.ReadToEnd().Split('\n', StringSplitOptions.RemoveEmptyEntries).SelectMany(static line => line.Split(" | ").Skip(1));
        Assert.Empty(titles.Except(PictureStock.All.Select(static picture => picture.Title)));
        Assert.All(PictureStock.All, static picture => Assert.NotNull(PictureStock.AnswerTo(picture.Title)));
    }

    [Fact]
    public void All_kinds_draw_on_one_deck()
    {
        var kinds = PrintedKinds.All.Where(static kind => kind.Stock == PictureStock.Name).ToArray();
        var desk = new PrintContext(5);
        var pictures = PictureStock.All.ToDictionary(static picture => picture.Title);
        var subjects = Enumerable
            .Range(0, 4)
            .SelectMany(_ => kinds.SelectMany(static kind => kind.Sizes, (kind, size) => PictureStock.SubjectOf(pictures[kind.Print(size, desk).Title])))
            .ToArray();
        // A subject must not repeat within a month, even under another title.
        Assert.Equal(subjects.Length, subjects.Distinct().Count());
    }
}
