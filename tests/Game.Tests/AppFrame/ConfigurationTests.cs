using System.Net;
using System.Text;
using System.Text.Json;
using Gridwise.Adverts;
using Gridwise.AppFrame;
using Gridwise.Engine;
using Gridwise.Engine.Testing;
using Gridwise.Game.Tests.Pages;
using Gridwise.Player.Configuration;
using Gridwise.Player.Save;
using Gridwise.Server.Tests.Stage;
using Gridwise.Ui;

namespace Gridwise.Game.Tests.AppFrame;

/// <summary>A file beside the save can set prices and switches. An invalid one never stops the game.</summary>
public sealed class ConfigurationTests
{
    private const string Good =
        """{"1.0":{"currency_start_coins":111},"1.2.2":{"currency_start_coins":222,"daily_puzzle_cost_today":{"none":{"Tokens":1}}},"9.0.0":{"currency_start_coins":999}}""";

    [Fact]
    public void Values_hold_until_the_next_good_file()
    {
        using var magazine = new Magazine();
        var driver = magazine.Driver;
        var usual = GameConfigData.GetInt("currency_start_coins", 0);
        Assert.Equal(222, Start(Good));
        GameConfigData.GetCurrency(GameConfigData.Instance.GetJson("daily_puzzle_cost_today"), out _, out var tokens);
        Assert.Equal(1, tokens);
        foreach (var broken in new[] { "", "{", "[]", "null", """{"1.2.2":7}""", """{"9.0.0":{"currency_start_coins":999}}""" })
            Assert.Equal((broken, 222), (broken, Start(broken)));
        foreach (var senseless in new[] { "4294967297", "2147483647", "-7", "\"many\"", "1.5", "null", "\"\\ud800\"" })
            Assert.Equal((senseless, usual), (senseless, Start($$$"""{"1.2.2":{"currency_start_coins":{{{senseless}}}}}""")));
        Assert.Equal(111, Start("""{"1.1.9":{"currency_start_coins":111},"1.0":{}}"""));
        Assert.Equal(usual, Start(null));

        int Start(string? text)
        {
            Restart(driver, AWSConfig.FileName, text);
            return GameConfigData.GetInt("currency_start_coins", 0);
        }
    }

    /// <summary>Older names of settings are valid until the newer ones are used. A notice in the document only arrives once.</summary>
    [Fact]
    public void A_document_has_letters_and_settings_by_their_older_names()
    {
        using var magazine = new Magazine();
        var driver = magazine.Driver;
        const string letter = """
            "notices":[{"ID":901,"PublishStatus":2,"container":{"Height":420},"title":{"Message":"Hello"},"content":{"button":{"Message":"Help","Action":"open.helpshift.Sudoku"}},"control":{"allowDelete":true}},{"ID":"x"}]
            """;
        Restart(driver, AWSConfig.FileName, $$$"""{"1.0":{"interstitial_timebetweenads":40,"daily_video_ads":3,{{{letter}}}}}""");
        Assert.Equal((40, 3), (InterstitialAds.minimum_time_between_ads, VideoAds.Instance!.ShowsLeft));
        var letters = ScreenTransitions.instance!.notices!;
        Assert.True(letters.IsShowingNotice(901));
        letters.Show();
        driver.StepSeconds(1);
        driver.Press("Help");
        driver.StepSeconds(1);
        Assert.NotNull(driver.TryFind("Sudoku"));
        driver.Press(Key.Escape);
        driver.StepSeconds(1);
        letters.RemoveNotice(901);
        Restart(driver, AWSConfig.FileName, $$$"""{"1.0":{"interstitial_timebetweenads":40,"ads_time_between_interstitials":50,{{{letter}}}}}""");
        Assert.Equal((50, false), (InterstitialAds.minimum_time_between_ads, ScreenTransitions.instance!.notices!.IsShowingNotice(901)));
    }

    /// <summary>Switches that a publisher sets for a certain computer apply from the next start on, as long as that is allowed.</summary>
    [Fact]
    public void A_testers_switches_come_from_the_feed()
    {
        using var magazine = new Magazine(null, "Firebase_Database");
        var driver = magazine.Driver;
        var folder = Directory.CreateDirectory(Path.Combine(driver.Folder, "feed", CONFIGPU.HostedList)).FullName;
        File.WriteAllText(
            Path.Combine(folder, $"{CloudSaveManager.ComputerName}.json"),
            """{"Enabled":true,"TestName":"blue","Settings":{"Game_FrameRate":30}}"""
        );
        File.WriteAllText(Path.Combine(folder, "another.json"), """{"Enabled":true,"Settings":{"Game_FrameRate":20}}""");
        driver.StepSeconds(12);
        foreach (var allowed in new[] { true, false })
        {
            CONFIGPU.Allowed = allowed;
            Restart(driver, "switches.json", null);
            Assert.Equal((allowed ? 30 : 60, allowed ? "blue" : null), (Settings.Game_FrameRate.Value, CONFIGPU.GetTestName()));
        }
    }

    [Fact]
    public void A_value_that_the_publisher_withdraws_gives_way_to_the_one_before()
    {
        using var magazine = new Magazine(null, "Firebase_Database");
        var driver = magazine.Driver;
        var value = Path.Combine(Directory.CreateDirectory(Path.Combine(driver.Folder, "feed", "Values")).FullName, "review_firstavailable_puzzles.json");
        File.WriteAllText(value, "9");
        Restart(driver, AWSConfig.FileName, """{"1.0":{"review_firstavailable_puzzles":7}}""");
        driver.StepUntil(static () => Settings.ReviewFromPuzzle.Value == 9, 60, "the value");
        File.Delete(value);
        driver.World.Clock.Date += TimeSpan.FromMinutes(31);
        driver.World.NotifyFocus(false);
        driver.World.NotifyFocus(true);
        driver.StepUntil(static () => Settings.ReviewFromPuzzle.Value == 7, 60, "the one before");
    }

    /// <summary>A document that breaks the start is only used once. Then the previous one applies until the document changes.</summary>
    [Fact]
    public void The_last_good_document_is_one_that_a_start_has_worked_with()
    {
        using var magazine = new Magazine();
        var driver = magazine.Driver;
        Restart(driver, AWSConfig.FileName, Good);
        var today = driver.World.Clock.Date;
        driver.Close();
        const string refused = """{"1.0":{"currency_start_coins":13}}""";
        File.WriteAllText(Path.Combine(driver.Folder, AWSConfig.FileName), refused);
        driver.Begin();
        driver.StepUntil(static () => Settings.StartCoins.Value == 13, 20, "the new document");
        Assert.False(LoadGridwise.GamePlaying);
        Assert.True(AWSConfig.FallBack());
        driver.Close();
        foreach (var (coins, document) in new[] { (222, null), (222, null), (14, """{"1.0":{"currency_start_coins":14}}""") })
        {
            if (document is not null)
                File.WriteAllText(Path.Combine(driver.Folder, AWSConfig.FileName), document);
            driver.Begin();
            driver.StepUntil(static () => LoadGridwise.GamePlaying || Layers.AwaitAnswer, 20, "the start of play");
            Assert.Equal(coins, Settings.StartCoins.Value);
            Assert.False(AWSConfig.FallBack());
            driver.Close();
        }
        // The start may have failed for another reason, so the document gets another chance the next day.
        File.WriteAllText(Path.Combine(driver.Folder, AWSConfig.FileName), refused);
        foreach (var (day, coins) in new[] { (today, 14), (today.AddDays(1), 13) })
        {
            driver.Begin(day);
            driver.StepUntil(static () => LoadGridwise.GamePlaying || Layers.AwaitAnswer, 20, "the start of play");
            Assert.Equal(coins, Settings.StartCoins.Value);
            driver.Close();
        }
    }

    [Fact]
    public void Bytes_come_from_a_remote_service_and_every_time_their_user_is_told()
    {
        using var driver = new Driver();
        var values = new GameConfigData([new Setting<byte[]>("stamp", By.Publisher, [1])]);
        var told = new List<string>();
        Assert.True(values.RegisterHandler<byte[]>("stamp", (_, stamp) => told.Add(string.Join(' ', stamp))));
        foreach (var sent in new[] { "\"AgM=\"", "\"AgM=\"", "\"no bytes\"" })
            values.Set("stamp", JsonSerializer.Deserialize<JsonElement>(sent));
        Assert.Equal(["2 3", "2 3"], told);
        var known = new Dictionary<string, object>();
        values.PopulateDictionary(known);
        Assert.Equal(values.GetBinary("stamp"), Assert.Single(known).Value);

        Assert.Equal("[ZipJson.JsonObject] length=10 version=2 md5=abc", $"{ZipJson.DeserializeJson("""{"length":10,"version":2,"md5":"abc"}""")}");
        Assert.Null(ZipJson.DeserializeBytes([0xFF, 0x7B]));
    }

    /// <summary>The game never waits for the web. New values apply from the next start on, even if the address is no longer available.</summary>
    [Fact]
    public void Values_come_from_a_web_address()
    {
        using var magazine = new Magazine();
        var driver = magazine.Driver;
        using (var host = new HttpListener())
        {
            var address = $"http://localhost:{FreePort.Find()}/";
            host.Prefixes.Add(address);
            host.Start();
            host.BeginGetContext(
                asked =>
                {
                    using var answer = host.EndGetContext(asked).Response;
                    // Some editors put a byte order mark before the text.
                    answer.OutputStream.Write([.. Encoding.UTF8.Preamble, .. Encoding.UTF8.GetBytes(Good)]);
                },
                null
            );
            AWSConfig.Address = address;
            driver.Close();
            driver.Begin();
            Assert.True(
                SpinWait.SpinUntil(
                    () =>
                    {
                        driver.Step();
                        return AWSConfig.CurrentConfig is not null;
                    },
                    TimeSpan.FromSeconds(30)
                )
            );
            driver.StepUntil(static () => GameSaveManager.Coins == 222, 20, "the new player's coins");
        }
        Restart(driver, AWSConfig.FileName, null);
        Assert.Equal(222, GameConfigData.GetInt("currency_start_coins", 0));

        // Whoever has played keeps the old balance.
        GameSaveManager.add_Coins(1);
        GameConfigData.Instance.Set("currency_start_coins", JsonSerializer.SerializeToElement(500));
        Assert.Equal(223, GameSaveManager.Coins);
    }

    [Fact]
    public void A_test_group_stays_until_it_is_chosen_anew()
    {
        using var magazine = new Magazine();
        var driver = magazine.Driver;
        Begin(0);
        Assert.True(ABTesting.Instance.isA);
        Begin(1);
        Assert.True(ABTesting.Instance.isA);
        ABTesting.Instance.Clear();
        Begin(1);
        Assert.True(ABTesting.Instance.isB);

        void Begin(int second)
        {
            driver.Close();
            if (second == 0)
                File.Delete(Path.Combine(driver.Folder, "preferences.json"));
            driver.Begin(new DateTime(2026, 10, 13, 9, 0, second));
            driver.StepUntil(static () => ABTesting.InstanceExists && LoadGridwise.GameConfigured, 20, "the services");
        }
    }

    [Fact]
    public void Whoever_uses_a_value_hears_of_its_change()
    {
        using var magazine = new Magazine();
        var values = GameConfigData.Instance;
        var told = new List<int>();
        Assert.False(values.RegisterHandler<string>("currency_start_coins", static (_, _) => { }));
        Assert.True(values.RegisterHandler<int>("currency_start_coins", (_, coins) => told.Add(coins)));
        foreach (var text in new[] { "7", "7", "\"8\"", "9" })
            values.Set("currency_start_coins", JsonSerializer.Deserialize<JsonElement>(text));
        Assert.Equal([7, 9], told);
        values.Forget(["currency_start_coins"]);
        Assert.Equal([7, 9, Settings.StartCoins.Value], told);

        // A price may be an object or its text. An invalid amount isn't accepted because the other one is valid.
        var reward = values.GetJson("puzzlecomplete_reward_daily");
        foreach (var price in new[] { """{"unspecified":{"coins":30,"tokens":-40}}""", """{"unspecified":{"coins":2000000000}}""" })
        foreach (var text in new[] { price, JsonSerializer.Serialize(price) })
            values.Set("puzzlecomplete_reward_daily", JsonSerializer.Deserialize<JsonElement>(text));
        Assert.Equal(reward, values.GetJson("puzzlecomplete_reward_daily"));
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
        if (on)
            return;

        // If the file is turned off on the splash screen, it is ignored until it is turned on again.
        CONFIGPU.Allowed = false;
        Restart(magazine.Driver, "switches.json", text);
        Assert.Equal((true, null), (CONFIGPU.GetBool("Audio_SFX", true), CONFIGPU.GetTestName()));
    }

    [Theory]
    [InlineData("{}", true)]
    [InlineData("""{"Enabled":true,"Settings":{"Save_Cloud":false}}""", false)]
    public void A_switch_ends_the_sharing_of_saves_and_not_the_saving(string text, bool shares)
    {
        using var magazine = new Magazine();
        CloudSaveManager.SharedFolder = Path.Combine(magazine.Driver.Folder, "shared");
        Restart(magazine.Driver, "switches.json", text);
        Assert.Equal(shares, CloudSaveManager.IsInUse());
        Assert.True(GameSaveManager.instance!.CloudPerformSave());
    }

    private static void Restart(Driver driver, string file, string? text)
    {
        driver.Close();
        var path = Path.Combine(driver.Folder, file);
        if (text is null)
            File.Delete(path);
        else
            File.WriteAllText(path, text);
        driver.Begin();
        driver.StepUntil(() => LoadGridwise.GamePlaying || Layers.AwaitAnswer, 20, "the start of play");
        driver.AssertNoErrors();
    }
}
