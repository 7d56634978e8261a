using Gridwise.Engine.Testing;
using Gridwise.Player.Save;
using Gridwise.PlayerServices;
using Gridwise.Rules;
using Gridwise.Scenes;

namespace Gridwise.Game.Tests.PlayerServices;

public sealed class PrivacyConfigTests : IDisposable
{
    private readonly Driver driver = new(static world =>
    {
        AllScenes.Register();
        world.LoadScene("Puzzle Data");
        world.LoadScene("Services");
    });

    public void Dispose() => driver.Dispose();

    [Theory]
    [InlineData("""{"version":"1.2","privacyPolicyUrl":"https://example.org/privacy"}""", "1.2", "https://example.org/privacy")]
    [InlineData("""{"version":"1.2","privacyPolicyUrl":"file:///etc/passwd"}""", "1.2", "")]
    [InlineData("""{"version":"1.0"}""", "1.0", "")]
    [InlineData("""{"version":"0.9"}""", "1.0", "")]
    [InlineData("""{"version":"2.0"}""", "1.0", "")]
    [InlineData("""{"version":"new"}""", "1.0", "")]
    [InlineData("""{"privacyPolicyUrl":"https://example.org"}""", "1.0", "")]
    [InlineData("{\"version\":", "1.0", "")]
    [InlineData("null", "1.0", "")]
    public void Only_a_newer_set_of_rules_holds_and_leads_only_to_the_web(string text, string version, string page)
    {
        var file = Path.Combine(driver.Folder, "feed", "privacy", "PrivacyFlow.json");
        Directory.CreateDirectory(Path.GetDirectoryName(file)!);
        File.WriteAllText(file, text);
        driver.StepSeconds(8);
        PrivacyFlow.Instance!.ShowPrivacyPolicy();
        Assert.Equal((version, page), (PrivacyFlow.Instance.Config.version, driver.World.Browser.LastPage));
        driver.AssertNoErrors();
    }

    [Theory]
    [InlineData("\"on\":false", 0)]
    [InlineData("\"maxShowCount\":2", 2)]
    [InlineData("", 3)]
    public void A_publisher_says_how_often_players_are_asked_whether_they_agree(string rules, int times)
    {
        var file = Path.Combine(driver.Folder, "feed", "privacy", "PrivacyFlow.json");
        Directory.CreateDirectory(Path.GetDirectoryName(file)!);
        File.WriteAllText(
            file,
            "{\"version\":\"1.2\",\"privacyPolicyAndTargetedAdsPopupConfig\":{\"google\":{\"\":{\"on\":false},\"gridwise\":{"
                + rules
                + "}}},\"revokePopupConfig\":{\"google\":{\"\":{"
                + rules
                + "}}}}"
        );
        driver.StepUntil(static () => PrivacyFlow.Instance!.Config.version == "1.2", 20, "the rules");
        PrivacyFlow.Instance!.TargetedAdsSettingIsExposed = true;
        GameSaveManager.Stats.SetPuzzlesCompleted(PuzzleType.Sudoku, 10);
        driver.World.LoadScene("HUB");
        driver.Step();
        Assert.Equal(times, Enumerable.Range(0, 3).Count(static _ => PrivacyFlow.Instance!.Ask() is not null));
        // The other question is counted by itself.
        Assert.Equal(times > 0, PrivacyFlow.Instance.AsksBeforeEnd(Purpose.AdsThatSuit));
    }

    [Theory]
    [InlineData("", "ask ask ask")]
    [InlineData("\"on\":false", "end end end")]
    [InlineData("\"maxShowCount\":2", "ask ask end")]
    [InlineData("\"intraSessionFrequency\":2", "ask end ask")]
    [InlineData("\"intraSessionFrequency\":0", "ask end end")]
    public void A_publisher_says_how_often_is_asked_before_adverts_stop_to_suit(string rules, string expected)
    {
        var file = Path.Combine(driver.Folder, "feed", "privacy", "PrivacyFlow.json");
        Directory.CreateDirectory(Path.GetDirectoryName(file)!);
        File.WriteAllText(file, "{\"version\":\"1.2\",\"revokePopupConfig\":{\"id\":\"end\",\"google\":{\"\":{" + rules + "}}}}");
        driver.StepUntil(static () => PrivacyFlow.Instance!.Config.version == "1.2", 20, "the rules");
        Assert.Equal(
            expected,
            string.Join(' ', Enumerable.Range(0, 3).Select(static _ => PrivacyFlow.Instance!.AsksBeforeEnd(Purpose.AdsThatSuit) ? "ask" : "end"))
        );
        Assert.True(PrivacyFlow.Instance!.AsksBeforeEnd(Purpose.HowYouPlay));
    }

    [Fact]
    public void A_publishers_texts_replace_the_own_ones_as_far_as_they_go()
    {
        var config = PrivacyConfig.Read("""{"version":"1.1","revokePopupConfig":{"id":"x","localisations":{"english":{"strings":["<b>","",null]}}}}""")!;
        Assert.Equal([Engine.Text.Escape("<b>"), "two", "three", "four"], PrivacyConfig.Popup.Words(config.revokePopupConfig, "one", "two", "three", "four"));
        Assert.Equal(
            ["one"],
            PrivacyConfig.Popup.Words(
                PrivacyConfig.Read("""{"version":"1.1","revokePopupConfig":{"localisations":{"english":null}}}""")!.revokePopupConfig,
                "one"
            )
        );
    }
}
