using Gridwise.AppFrame;
using Gridwise.Engine;
using Gridwise.Engine.Testing;
using Gridwise.Game.Tests.Pages;
using Gridwise.Pages;
using Gridwise.Player.Pages;
using Gridwise.PlayerServices;
using Gridwise.Scenes;
using Gridwise.Ui;
using SkiaSharp;

namespace Gridwise.Game.Tests.PlayerServices;

/// <summary>Adds the publisher's other games to the feed of a small magazine.</summary>
public sealed class MoreGamesTests
{
    [Fact]
    public void A_game_that_is_installed_starts_and_one_that_isnt_opens_its_page()
    {
        Assert.SkipUnless(OperatingSystem.IsLinux(), "Elsewhere installed games aren't looked for.");
        AllScenes.Register();
        using var driver = new Driver(static world => world.LoadScene("Other games"));
        var (folder, ran) = (Directory.CreateDirectory(Path.Combine(driver.Folder, "applications")).FullName, Path.Combine(driver.Folder, "ran"));
        // Many games write to the terminal and keep running.
        var game = Path.Combine(driver.Folder, "fox.sh");
        File.WriteAllText(game, "sleep 1\necho Hello\necho Fox\ntouch \"${0%/*}/ran\"\n");
        File.WriteAllText(Path.Combine(folder, "gridwise-fox.desktop"), $"[Desktop Entry]\nType=Application\nName=Fox\nExec=sh \"{game}\"\n");
        const string places = "XDG_DATA_DIRS";
        var usual = Environment.GetEnvironmentVariable(places);
        Environment.SetEnvironmentVariable(places, driver.Folder);
        var list = MoreGamesList.Read(
            """
            {"games":[{"gameId":"gridwise","displayedGameIds":["fox","moss"]},
            {"gameId":"fox","icon":"fox.png","googleStoreUrl":"https://example.org/fox","googleBundleId":"gridwise-fox"},
            {"gameId":"moss","icon":"moss.png","googleStoreUrl":"https://example.org/moss","googleBundleId":"../applications/gridwise-fox"}]}
            """,
            "English",
            out _
        )!;
        Environment.SetEnvironmentVariable(places, usual);
        var page = driver.Find<MoreGames>();
        page.Clicked_Game(list.Games[0]);
        driver.StepUntil(() => File.Exists(ran), 20, "the other game");
        Assert.Equal("", driver.World.Browser.LastPage);
        page.Clicked_Game(list.Games[1]);
        driver.StepSeconds(1);
        Assert.Equal("https://example.org/moss", driver.World.Browser.LastPage);
    }

    [Fact]
    public void The_list_comes_and_goes_with_the_feed_and_leads_to_the_browser_by_keys_alone()
    {
        using var magazine = new Magazine(null, "Firebase_Database");
        var driver = magazine.Driver;
        magazine.Open(Magazine.Month, 13);
        Assert.Null(MoreGameOffer.OtherGames());

        // The second icon hasn't arrived yet.
        var feed = Directory.CreateDirectory(Path.Combine(driver.Folder, "feed", "moregames")).FullName;
        Draw("fox.png");
        Publish(1);
        driver.StepUntil(static () => MoreGameOffer.OtherGames() is not null, 30, "the first game");
        Draw("moss.png");
        driver.StepUntil(static () => MoreGamesAssistant.Instance!.Games.Count == 2, 120, "the second game");
        Magazine.Page.moreGamesPanel.Show(1, PageGrid.InUse.Rows, 2, 1);
        driver.StepUntil(() => driver.TryFind("Other games") is not null, 60, "their turn on the page's tile");
        driver.StepSeconds(1);
        Assert.NotNull(driver.TryFind("New"));
        driver.World.Focus.Show(driver.FindAll<Button>().First(static button => button.Node.GetAbove<MoreGamePanel>() is not null).Node);
        // The offer doesn't change while its button has the focus.
        driver.StepSeconds(20);
        driver.Press(Key.Enter);
        driver.StepSeconds(1);
        Assert.False(MoreGameOffer.OtherGames()!.IsNew);
        driver.Press(Key.Enter);
        Assert.Equal("https://example.org/fox", driver.World.Browser.LastPage);
        driver.World.Focus.Show(driver.Find<Button>("Moss").Node);
        driver.Press(Key.Enter);
        Assert.Equal("https://example.org/moss", driver.World.Browser.LastPage);
        driver.Press(Key.Escape);
        driver.StepSeconds(1);
        Assert.True(Layers.PlayerIsFree);

        // An incomplete list changes nothing. If the list is removed, an open page closes.
        Publish(2);
        driver.StepUntil(static () => MoreGameOffer.OtherGames()!.IsNew, 30, "something new");
        MoreGameOffer.OtherGames()!.Open();
        File.WriteAllText(Path.Combine(feed, "moregames.json"), "{");
        driver.StepSeconds(12);
        Assert.True(ScreenTransitions.instance!.moreGames!.IsOpen);
        File.Delete(Path.Combine(feed, "moregames.json"));
        driver.StepUntil(static () => MoreGameOffer.OtherGames() is null, 30, "the end");
        driver.StepSeconds(1);
        Assert.True(Layers.PlayerIsFree);
        driver.AssertNoErrors();

        void Draw(string name)
        {
            using var icon = new SKBitmap(64, 64);
            File.WriteAllBytes(Path.Combine(feed, name), icon.Encode(SKEncodedImageFormat.Png, 100).ToArray());
        }

        void Publish(int revision) =>
            File.WriteAllText(
                Path.Combine(feed, "moregames.json"),
                $$$$"""
                {"games":[{"gameId":"gridwise","revision":{{{{revision}}}},"displayedGameIds":["fox","moss"]},
                {"gameId":"fox","icon":"fox.png","googleStoreUrl":"https://example.org/fox","localisations":{"english":{"strings":["Fox","Lead it home."]}}},
                {"gameId":"moss","icon":"moss.png","googleStoreUrl":"https://example.org/moss","localisations":{"english":{"strings":["Moss"]}}}]}
                """
            );
    }

    /// <summary>If one game is invalid, the other is still shown.</summary>
    [Theory]
    [InlineData("null")]
    [InlineData("{}")]
    [InlineData("""{"gameId":"a"}""")]
    [InlineData("""{"gameId":"a","icon":"a.png"}""")]
    [InlineData("""{"gameId":"a","icon":"../../preferences.json","googleStoreUrl":"https://example.org"}""")]
    [InlineData("""{"gameId":"a","icon":"..\\preferences.json","googleStoreUrl":"https://example.org"}""")]
    [InlineData("""{"gameId":"a","icon":"/etc/hosts","googleStoreUrl":"https://example.org"}""")]
    [InlineData("""{"gameId":"a","icon":"a.png","googleStoreUrl":"file:///usr/bin/reboot"}""")]
    [InlineData("""{"gameId":"a","icon":"a.png","googleStoreUrl":"market://details?id=a"}""")]
    [InlineData("""{"gameId":"a","icon":"a.png","googleStoreUrl":"https://example.org","google":{"display":false}}""")]
    public void A_game_that_lacks_something_is_left_out(string game)
    {
        using var driver = new Driver();
        var list = MoreGamesList.Read(
            $$$"""
            {"localisations":null,"games":[{{{game}}},{"gameId":"gridwise","displayedGameIds":["a","b","c",null]},{"gameId":"b","icon":"b.png","googleStoreUrl":"http://example.org","localisations":{"english":null}}]}
            """,
            "English",
            out _
        );
        Assert.Equal("b.png", Assert.Single(list!.Games).Icon);
    }

    [Fact]
    public void What_a_store_says_of_a_game_holds_and_those_in_the_players_language_come_first()
    {
        using var driver = new Driver();
        var list = MoreGamesList.Read(
            """
            {"games":[{"gameId":"gridwise","displayedGameIds":["b"],"revision":3,"google":{"displayedGameIds":["a","b","c"],"revision":4}},
            {"gameId":"a","icon":"a.png","googleStoreUrl":"https://example.org","supportedLanguages":["english"]},
            {"gameId":"b","icon":"b.png","googleStoreUrl":"https://example.org","supportedLanguages":["english","german"],"google":{"icon":"other.png","iconVersion":2}},
            {"gameId":"c","icon":"c.png","googleStoreUrl":"https://example.org","supportedLanguages":["german"],"localisations":{"english":{"strings":["C"]},"german":{"strings":["Ce"]}}}]}
            """,
            "German",
            out _
        )!;
        Assert.Equal(
            (4, "other.png 2, c.png 0 Ce, a.png 0"),
            (list.Revision, string.Join(", ", list.Games.Select(static game => $"{game.Icon} {game.IconVersion} {game.Title}".Trim())))
        );
    }
}
