using Gridwise.Engine.Testing;
using Gridwise.Ui;

namespace Gridwise.Game.Tests.Ui;

public sealed class WordsTests : IDisposable
{
    private readonly Driver driver = new();

    public void Dispose() => driver.Dispose();

    [Fact]
    public void Arguments_take_their_places_and_a_missing_text_shows_its_name()
    {
        Assert.Equal("12 more coins required", StringTable.Count("pop_more_coins", 12));
        Assert.Equal("1 more coin required", StringTable.Count("pop_more_coins", 1));
        Assert.Equal("[hello] [5] [x]", StringTable.Get("hello", 5, "x"));
    }

    [Theory]
    [InlineData("git:1a2b3c4d5e6f", "1a2b3c4")]
    [InlineData("git:aea9810a4b3f369486f097bfd4d96dd1c03fd8dc\n", "aea9810")]
    [InlineData("SVN:1234", "1234")]
    [InlineData("12345", "12345")]
    [InlineData("hg:abcdef0", "<unknown>")]
    [InlineData("git:", "<unknown>")]
    [InlineData("", "<unknown>")]
    public void The_revision_is_short_whoever_wrote_it(string text, string revision) => Assert.Equal(revision, VCSRevision.Parse(text));
}
