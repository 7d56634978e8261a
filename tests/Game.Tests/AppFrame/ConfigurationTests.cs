using Gridwise.AppFrame;
using Gridwise.Engine.Testing;
using Gridwise.Game.Tests.Pages;

namespace Gridwise.Game.Tests.AppFrame;

/// <summary>A file beside the save sets prices and switches. A broken one never stops the game.</summary>
public sealed class ConfigurationTests
{
    private const string Good = """{"1.0":{"currency_start_coins":111},"1.2.2":{"currency_start_coins":222,"daily_puzzle_cost_today":{"none":{"tokens":1}}},"9.0.0":{"currency_start_coins":999}}""";

    [Fact]
    public void Values_hold_until_the_next_good_file()
    {
        using var magazine = new Magazine();
        var driver = magazine.Driver;
        var usual = GameConfigData.GetInt("currency_start_coins", 0);
        Assert.Equal(222, Start(Good));
        GameConfigData.GetCurrency(GameConfigData.Instance.GetJson("daily_puzzle_cost_today"), out _, out var tokens);
        Assert.Equal(1, tokens);
        foreach (var broken in new[] { "", "{", "[]", "null", """{"1.2.2":7}""", """{"9.0.0":{"currency_start_coins":999}}""" }) Assert.Equal((broken, 222), (broken, Start(broken)));
        foreach (var senseless in new[] { "4294967297", "\"many\"", "1.5", "null" }) Assert.Equal((senseless, usual), (senseless, Start($$$"""{"1.2.2":{"currency_start_coins":{{{senseless}}}}}""")));
        Assert.Equal(111, Start("""{"1.1.9":{"currency_start_coins":111},"1.0":{}}"""));
        Assert.Equal(usual, Start(null));

        int Start(string? text)
        {
            Restart(driver, AWSConfig.FileName, text);
            return GameConfigData.GetInt("currency_start_coins", 0);
        }
    }

    [Theory]
    [InlineData("""{"Enabled":true,"Settings":{"Audio_SFX":false}}""", false)]
    [InlineData("""{"Enabled":false,"Settings":{"Audio_SFX":false}}""", true)]
    [InlineData("""{"Enabled":true,"Settings":{"Audio_SFX":0,"Game_FrameRate":0}}""", true)]
    [InlineData("""{"Enabled":true,"Settings":null}""", true)]
    [InlineData("""{"Enabled":true""", true)]
    public void A_switch_is_on_unless_the_file_turns_it_off(string text, bool on)
    {
        using var magazine = new Magazine();
        Restart(magazine.Driver, "switches.json", text);
        Assert.Equal(on, CONFIGPU.GetBool("Audio_SFX", true));
        Assert.InRange(magazine.Driver.World.Clock.TargetFrameRate, 10, 240);
    }

    private static void Restart(Driver driver, string file, string? text)
    {
        driver.Close();
        var path = Path.Combine(driver.Folder, file);
        if (text is null) File.Delete(path);
        else File.WriteAllText(path, text);
        driver.Begin();
        driver.StepUntil(() => LoadGridwise.GamePlaying || PopupController.AnyVisible, 20, "the start of play");
        driver.AssertNoErrors();
    }
}
