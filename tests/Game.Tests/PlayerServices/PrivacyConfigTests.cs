using Gridwise.Engine.Testing;
using Gridwise.PlayerServices;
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
        for (var i = 0; i < 40; i++)
        {
            driver.StepSeconds(0.2);
            Thread.Sleep(5);
        }
        PrivacyFlow.Instance!.ShowPrivacyPolicy();
        Assert.Equal((version, page), (PrivacyFlow.Instance.Config.version, driver.World.Browser.LastPage));
        driver.AssertNoErrors();
    }

    [Fact]
    public void A_publishers_texts_replace_the_own_ones_as_far_as_they_go()
    {
        var config = PrivacyConfig.Read("""{"version":"1.1","revokePopupConfig":{"id":"x","localisations":{"english":{"strings":["<b>","",null]}}}}""")!;
        Assert.Equal([Engine.Text.Escape("<b>"), "two", "three", "four"], PrivacyConfig.Popup.Words(config.revokePopupConfig, "one", "two", "three", "four"));
        Assert.Equal(["one"], PrivacyConfig.Popup.Words(PrivacyConfig.Read("""{"revokePopupConfig":{"localisations":{"english":null}}}""")!.revokePopupConfig, "one"));
    }
}
