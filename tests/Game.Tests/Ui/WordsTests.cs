using System.Text.Json;
using Gridwise.Engine.Testing;
using Gridwise.Ui;

namespace Gridwise.Game.Tests.Ui;

public sealed class WordsTests : IDisposable
{
    private readonly Driver driver = new();

    public void Dispose() => driver.Dispose();

    [Fact]
    public void Every_key_has_words_and_all_words_have_a_key()
    {
        using var file = JsonDocument.Parse(File.ReadAllBytes(Path.Combine(driver.World.Options.AssetFolder, "texts", "english.json")));
        Assert.Equal(Enum.GetNames<LocalizedTextKey>().Order(), file.RootElement.GetProperty("keys").EnumerateObject().Select(static entry => entry.Name).Order());
        Assert.All(Enum.GetValues<LocalizedTextKey>(), static key => Assert.False(string.IsNullOrWhiteSpace(StringTable.Get(key))));
    }

    [Fact]
    public void Arguments_take_their_places_and_a_missing_text_shows_its_name()
    {
        Assert.Equal("1500 coins", StringTable.Get(LocalizedTextKey.pop_cost_coins, 1500));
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
