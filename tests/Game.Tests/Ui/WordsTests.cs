using System.Runtime.CompilerServices;
using System.Text;
using System.Text.Json;
using System.Text.RegularExpressions;
using Gridwise.Engine.Testing;
using Gridwise.Player.Configuration;
using Gridwise.Player.Words;

namespace Gridwise.Game.Tests.Ui;

public sealed class WordsTests : IDisposable
{
    private readonly Driver driver = new();

    public void Dispose() => driver.Dispose();

    /// <summary>The names of texts are written in the code. Only their last part may vary: a kind of puzzle, a plural form, or a part in braces.</summary>
    [Fact]
    public void Every_name_in_the_code_has_words_and_all_words_are_read()
    {
        var assets = driver.World.Options.AssetFolder;
        var source = string.Concat(
            Directory
                .EnumerateFiles(SourceFolder(), "*.cs", SearchOption.AllDirectories)
                .Where(static file => !file.Contains("/obj/", StringComparison.Ordinal))
                .Select(File.ReadAllText)
        );
        var missing = Regex
            .Matches(source, """StringTable\.(?:Get|Count)\("([^"{]+)["]""")
            .Select(static call => call.Groups[1].Value)
            .Where(static name => StringTable.FindString(name) is null)
            .ToList();
        Assert.Empty(missing);

        var composed = Regex.Matches(source, """\$"(\w+_[\w.]*)\{""").Select(static start => start.Groups[1].Value).ToHashSet();
        var unread =
            from file in Directory.EnumerateFiles(Path.Combine(assets, "texts"), "*.json", SearchOption.AllDirectories)
            let area = Path.GetFileNameWithoutExtension(file)
            from entry in JsonDocument.Parse(File.ReadAllBytes(file)).RootElement.EnumerateObject()
            let name = Regex.Replace(entry.Name, "\\.(one|help)$", "")
            where
                !source.Contains($"{area}_{name}", StringComparison.Ordinal)
                && !(char.IsUpper(area[0]) && source.Contains($"\"{name}\"", StringComparison.Ordinal))
                && !composed.Any(start => $"{area}_{name}".StartsWith(start, StringComparison.Ordinal))
            select $"{area}_{entry.Name}";
        Assert.Empty(unread);
    }

    private static string SourceFolder([CallerFilePath] string thisFile = "") => Path.Combine(Path.GetDirectoryName(thisFile)!, "../../../src");

    [Fact]
    public void Arguments_take_their_places_and_a_missing_text_shows_its_name()
    {
        Assert.Equal("12 more coins required", StringTable.Count("pop_more_coins", 12));
        Assert.Equal("1 more coin required", StringTable.Count("pop_more_coins", 1));
        Assert.Equal("[hello] [5] [x]", StringTable.Get("hello", 5, "x"));
    }

    [Fact]
    public void Another_language_has_its_own_files_and_the_rest_stays_English()
    {
        var assets = Directory.CreateTempSubdirectory("gridwise-");
        Write("texts/button.json", "{ \"yes\": \"Yes\", \"no\": \"No\", \"days\": \"{0} days\" }");
        Write("languages/German/texts/button.json", "{ \"yes\": \"Ja\", \"no\": \"\", \"days\": \"{3} Tage\" }");
        Write("languages/German/texts/date.json", "{ \"days.short\": \"So Mo Di Mi Do Fr Sa\", \"order\": \"{1}. {0}\", \"order.year\": \"{1}. {0} {2}\" }");
        Write("languages/German/pictures/flag.svg", "<svg viewBox=\"0 0 7 7\"/>");
        using (var game = new Driver(new DriverOptions { AssetFolder = assets.FullName }))
        {
            Assert.False(game.World.Localisation.SetPreferredLanguage("French"));
            Assert.True(game.World.Localisation.SetPreferredLanguage("german"));
            Assert.Equal(("Ja", "No", "5 days"), (StringTable.Get("button_yes"), StringTable.Get("button_no"), StringTable.Get("button_days", 5)));
            Assert.Equal(
                ("Di, 13. Oct", "Di, 13. October 2026"),
                (StringTable.Date(new(2026, 10, 13), "ddd, MMM d"), StringTable.Date(new(2026, 10, 13), "ddd, MMMM dd, yyyy"))
            );
            Assert.True(game.World.Pictures.Contains("flag"));
        }
        assets.Delete(true);

        void Write(string name, string text)
        {
            var file = new FileInfo(Path.Combine(assets.FullName, name));
            file.Directory!.Create();
            File.WriteAllText(file.FullName, text, Encoding.UTF8);
        }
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
