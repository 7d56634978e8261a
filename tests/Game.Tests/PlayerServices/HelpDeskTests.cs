using System.Diagnostics;
using Gridwise.AppFrame;
using Gridwise.Engine;
using Gridwise.Game.Tests.Pages;
using Gridwise.Game.Tests.Save;
using Gridwise.Platform;
using Gridwise.Player.Configuration;
using Gridwise.Player.Content;
using Gridwise.Player.PlayerServices;
using Gridwise.Player.Save;
using Gridwise.PlayerServices;
using Gridwise.Server.Commands;
using Gridwise.Server.Running;
using Gridwise.Server.Tests.Stage;
using Gridwise.Wallet;
using Microsoft.AspNetCore.Builder;

namespace Gridwise.Game.Tests.PlayerServices;

/// <summary>A player writes to the help desk, and the publisher answers.</summary>
public sealed class HelpDeskTests : IDisposable
{
    private readonly string folder = Directory.CreateTempSubdirectory("gridwise-desk").FullName;
    private readonly Magazine magazine = new(null, "Firebase_Database");
    private WebApplication? server;

    [Fact]
    public void A_letter_waits_for_the_network_and_its_answer_brings_a_gift_that_is_paid_once()
    {
        var driver = magazine.Driver;
        // The server comes back at the same address, so nobody else may get its port meanwhile.
        Start(FreePort.Find());
        var address = MagazineServer.AddressForGames(server!);
        Begin(address);
        driver.StepUntil(static () => Firebase_Auth.SignedIn, 20, "the account");
        Stop();

        Write("The <b>Sudoku</b> is open again.");
        Assert.NotNull(driver.TryFind("Thank you!"));
        driver.Press("All right");
        driver.StepSeconds(1);
        // The game is closed before the server can be reached.
        driver.Close();
        Start(new Uri(address).Port);
        driver.Begin();
        driver.StepUntil(() => Publish(new LettersCommand()).Contains("The <b>Sudoku</b> is open again.", StringComparison.Ordinal), 60, "the letter", 1);
        var letter = Publish(new LettersCommand(), "1");
        Assert.Contains("AppVersion: ", letter);
        Assert.DoesNotContain("secret", letter, StringComparison.OrdinalIgnoreCase);

        Publish(new AnswerCommand(), "1", "Sorry! This <should> help.", "COIN.250;FH.30");
        var coins = GameSaveManager.Coins;
        HelpshiftAssistant.Instance!.Look();
        driver.StepUntil(static () => ScreenTransitions.instance!.notices!.showNoticeCount[0].discText.Value == "1", 20, "the answer");
        ScreenTransitions.instance!.notices!.Show();
        driver.StepSeconds(1);
        Assert.NotNull(driver.TryFind("Sorry! This <should> help."));
        driver.Press("Open your gift");
        driver.StepSeconds(1);
        Assert.Equal(coins, GameSaveManager.Coins);
        // When the gift is collected, neither the server nor the disk is available.
        Stop();
        driver.World.Preferences.Finish();
        var blocked = Directory.CreateDirectory(Path.Combine(driver.Folder, "preferences.json.next"));
        driver.Press("Collect");
        driver.Press("Collect");
        Assert.Equal(coins + 250, GameSaveManager.Coins);
        Start(new Uri(address).Port);
        driver.StepUntil(() => driver.World.Preferences.Trouble is not null, 20, "the disk's refusal");
        HelpshiftAssistant.Instance.Look();
        driver.StepSeconds(2);
        Assert.NotNull(Gift());
        blocked.Delete();
        while (driver.TryFind("All right") is { } told)
        {
            driver.Press(told);
            driver.StepSeconds(1);
        }
        driver.StepUntil(static () => Gift() is null, 60, "the gift's end", 1);
        Assert.Equal(coins + 250, GameSaveManager.Coins);
        driver.StepSeconds(1);
        // The answer is kept, and the player can reply.
        Assert.Null(driver.TryFind("Open your gift"));
        driver.Press("Write back");
        driver.StepSeconds(1);
        Assert.NotNull(driver.TryFind("Send letter"));

        static string? Gift() =>
            Firebase_App
                .Server!.ReadPost(0, default)
                .Result!.Documents.Single(static document => document.Path.StartsWith(Gifting.Folder, StringComparison.Ordinal))
                .Text;
    }

    [Fact]
    public void Whoever_is_killed_between_the_press_and_the_purse_is_paid_once()
    {
        const int coins = 7;
        var kills = int.TryParse(Environment.GetEnvironmentVariable("GRIDWISE_KILLS"), out var wanted) ? wanted : 3;
        Start(0);
        Begin(MagazineServer.AddressForGames(server!));
        magazine.Driver.StepUntil(static () => Firebase_Auth.SignedIn, 20, "the account");
        var (account, before, random) = (Firebase_Auth.Instance!.User!.Id, GameSaveManager.Coins, new Random(7));
        magazine.Driver.Close();
        for (var life = 0; life < kills; life++)
        {
            Publish(new GiftCommand(), account, $"COIN.{coins}");
            Live(static line => line == GiftTaker.Press, (int)(120 * Math.Pow(random.NextDouble(), 3)));
        }
        Assert.Equal($"{GiftTaker.Done} {before + kills * coins}", Live(static line => line.StartsWith(GiftTaker.Done, StringComparison.Ordinal), 0));
    }

    [Fact]
    public void Letters_that_cant_be_handled_are_reported_in_the_log()
    {
        Start(0);
        Begin(MagazineServer.AddressForGames(server!));
        var driver = magazine.Driver;
        driver.StepUntil(static () => Firebase_Auth.SignedIn, 20, "the account");
        Publish(new GiftCommand(), Firebase_Auth.Instance!.User!.Id, "COIN.5");
        ScreenTransitions.instance!.notices!.MakeNotice = null!;
        HelpshiftAssistant.Instance!.Look();
        driver.StepUntil(() => driver.World.Log.Errors.Count > 0, 20, "the error");
    }

    /// <summary>Runs the process until it has reported something, and a little longer.</summary>
    private string Live(Predicate<string> told, int milliseconds)
    {
        using var player = Process.Start(
            new ProcessStartInfo(Path.ChangeExtension(typeof(GiftTaker).Assembly.Location, null), [GiftTaker.Word, magazine.Driver.Folder])
            {
                RedirectStandardOutput = true,
            }
        )!;
        string? line;
        do line = player.StandardOutput.ReadLine();
        while (line is not null && !told(line));
        Thread.Sleep(milliseconds);
        player.Kill();
        player.WaitForExit();
        return line ?? "";
    }

    [Fact]
    public void Without_a_server_a_letter_becomes_a_page_on_this_computer()
    {
        var driver = magazine.Driver;
        GetHelp.ShowGuide();
        driver.StepSeconds(1);
        driver.Find<ScrollView>("Page").NormalisedY = 0;
        driver.Step();
        driver.Press("Write to us");
        driver.StepSeconds(1);
        Assert.False(ContactSupport.instance!.SendButton.Interactable);
        Assert.True(driver.World.Sound.MusicMuted);
        driver.Press("Tell us as much as you like.");
        driver.Type("<script>alert(1)</script>");
        var blocked = Path.Combine(driver.Folder, "letters");
        File.WriteAllText(blocked, "");
        driver.Press("Save report");
        driver.StepUntil(static () => ContactSupport.instance!.Where.Value.StartsWith("Gridwise can't write. ", StringComparison.Ordinal), 10, "the refusal");
        File.Delete(blocked);
        driver.Press("Save report");
        driver.StepUntil(() => driver.World.Browser.LastPage.Length > 0, 10, "the folder");
        var page = File.ReadAllText(Assert.Single(Directory.GetFiles(Path.Combine(driver.Folder, "letters"))));
        Assert.Contains("&lt;script&gt;", page);
        Assert.DoesNotContain("<script>", page);
        Assert.StartsWith("file:///", driver.World.Browser.LastPage);
        driver.Press(Key.Escape);
        driver.StepSeconds(1);
        Assert.False(driver.World.Sound.MusicMuted);
        driver.AssertNoErrors();
    }

    /// <summary>Both players click before the computers know of each other.</summary>
    [Fact]
    public void A_gift_that_two_computers_take_at_once_is_paid_once()
    {
        using var account = new SharedAccount();
        using var lap = new Magazine(null, "Firebase_Database");
        Magazine[] computers = [magazine, lap];
        foreach (var computer in computers)
        {
            account.Join(computer.Driver);
            computer.Driver.Begin();
            computer.Driver.StepUntil(static () => LoadGridwise.GamePlaying && Firebase_Auth.SignedIn, 20, "the start of play");
        }
        var (player, before) = (Firebase_Auth.Instance!.User!.Id, GameSaveManager.Coins);
        Publish(account.Server.Services, new GiftCommand(), player, """{"addCoins":200,"bonusCards":["FH.30"],"actions":["gift.currency;COIN.50"]}""");
        foreach (var computer in computers)
        {
            computer.Driver.World.Enter();
            HelpshiftAssistant.Instance!.Look();
            ScreenTransitions.instance!.notices!.Show();
            computer.Driver.StepUntil(() => computer.Driver.TryFind("Open your gift") is not null, 20, "the gift");
            computer.Driver.StepSeconds(1);
            computer.Driver.Press("Open your gift");
            computer.Driver.StepSeconds(1);
        }
        foreach (var computer in computers)
            computer.Driver.Press("Collect");
        foreach (var computer in computers)
        {
            computer.Driver.World.Enter();
            Assert.Equal(before + 250, GameSaveManager.Coins);
            computer.Driver.StepSeconds(2);
            computer.Driver.Close();
        }
        foreach (var computer in (Magazine[])[magazine, lap, magazine])
        {
            computer.Driver.Begin();
            computer.Driver.StepUntil(static () => LoadGridwise.GamePlaying, 20, "the start of play");
            computer.Driver.StepSeconds(3);
            Assert.Equal((before + 250, "FH.30"), (GameSaveManager.Coins, GameSaveManager.rewards.GetAvailableSaveData()));
            Assert.Null(computer.Driver.TryFind("Open your gift"));
            computer.Driver.Close();
        }
    }

    [Fact]
    public void Gifts_come_one_after_the_other_and_without_what_makes_no_sense()
    {
        var driver = magazine.Driver;
        var (coins, tokens, issue) = (GameSaveManager.Coins, GameSaveManager.Tokens, PuzzleDataManager.instance!.Issues[0]);
        foreach (
            var (occasion, json) in new[]
            {
                ("empty", """{"addCoins":2000000000,"addTokens":-5,"bonusCards":["WHAT.7",null],"actions":["nonsense"]}"""),
                (
                    "first",
                    """{"addCoins":20,"addTokens":-5,"unlockIssues":[ISSUE],"actions":["gift.currency;TOKEN.3","delete.everything;now"],"disableBanners":true}"""
                ),
                ("second", """{"addTokens":4,"recomputeAchievements":true}"""),
                ("first", """{"addCoins":20}"""),
                ("save", """{"restoreBackupSaveFile":"A","restoreBackupSlot":"1"}"""),
            }
        )
            HelpshiftGiftedPopup.Offer(HelpshiftAttachmentObject.Read(json.Replace("ISSUE", $"{issue.dbID}", StringComparison.Ordinal))!, occasion);
        Assert.Null(HelpshiftAttachmentObject.Read("""{"addCoins":"many"}"""));
        // Earlier servers named backups at random, so the name isn't a date.
        Assert.Null(HelpshiftAttachmentObject.Read("""{"restoreBackupSaveFile":"1f0c4a7be2d94c51a6f03b8e7d2c9a45","restoreBackupSlot":"B"}""")!.RestoredDay);
        for (var i = 0; i < 2; i++)
        {
            driver.StepSeconds(1);
            driver.Press("Collect");
            driver.StepSeconds(4);
        }
        Assert.Null(driver.TryFind("Collect"));
        Assert.Equal((coins + 20, tokens + 7), (GameSaveManager.Coins, GameSaveManager.Tokens));
        Assert.True(GameSaveManager.HasShownMessage("BANNERS_PERMANENTLY_OFF"));
        Assert.True(Gifts.HasOpened(issue));
        driver.AssertNoErrors();
    }

    [Fact]
    public void The_log_keeps_the_last_lines_and_rides_along_with_the_save()
    {
        var driver = magazine.Driver;
        driver.StepSeconds(4);
        driver.World.Preferences.Finish();
        var before = driver.World.Preferences.GetString(HSX.PrefsKey);
        for (var i = 0; i < 150; i++)
            HSX.Instance!.LogEvent("Test", $"{i}");
        driver.Step(10);
        Assert.Equal(before, driver.World.Preferences.GetString(HSX.PrefsKey));
        driver.Close();
        driver.Begin();
        driver.StepUntil(static () => HSX.Instance is not null, 10, "the log");
        Assert.Equal((100, "149"), (HSX.Instance!.Log["Test"].Count, HSX.Instance.Log["Test"][^1][20..]));
    }

    public void Dispose()
    {
        magazine.Dispose();
        Stop();
        Directory.Delete(folder, true);
    }

    private void Write(string words)
    {
        Help.Show("#feedback");
        magazine.Driver.StepSeconds(1);
        magazine.Driver.Type(words);
        magazine.Driver.Press("Send letter");
        magazine.Driver.StepSeconds(1);
    }

    private void Begin(string address)
    {
        magazine.Driver.Close();
        File.WriteAllText(Path.Combine(magazine.Driver.Folder, AWSConfig.FileName), $$$"""{"1.0":{"server":"{{{address}}}"}}""");
        magazine.Driver.Begin();
        magazine.Driver.StepUntil(static () => LoadGridwise.GamePlaying, 20, "the start of play");
    }

    private void Start(int port)
    {
        var started = server = MagazineServer.Build(["--Folder", folder, "--Urls", $"http://127.0.0.1:{port}"]);
        Task.Run(async () =>
            {
                await MagazineServer.Prepare(started);
                await started.StartAsync();
            })
            .Wait();
    }

    private void Stop()
    {
        var stopping = server;
        server = null;
        if (stopping is not null)
            Task.Run(async () =>
                {
                    await stopping.StopAsync();
                    await stopping.DisposeAsync();
                })
                .Wait();
    }

    /// <summary>Runs a publisher's command on the server, and returns its output.</summary>
    private string Publish(IServerCommand command, params string[] words) => Publish(server!.Services, command, words);

    private static string Publish(IServiceProvider services, IServerCommand command, params string[] words) =>
        Task.Run(() => TestServer.Run(services, command, words)).Result;
}
