using Gridwise.AppFrame;
using Gridwise.Engine.Testing;
using Gridwise.Game.Tests.Pages;
using Gridwise.Player.Configuration;
using Gridwise.Player.Content;
using Gridwise.Player.Save;
using Gridwise.Player.Wallet;
using Gridwise.PlayerServices;
using Gridwise.Press.Database;
using Gridwise.Rules;
using Gridwise.Ui;
using Gridwise.Ui.Popups;

namespace Gridwise.Game.Tests.AppFrame;

public sealed class ActionsTests : IDisposable
{
    private readonly Magazine magazine = new();

    public void Dispose() => magazine.Dispose();

    [Theory]
    [InlineData("COMPLETE.pz", "sudo.131, ,sudo.132,SUDO.121", "131 132")]
    [InlineData("complete.pz", "sudo.131,sudo.none,sudo.132", "131 132")]
    [InlineData("data", "complete.pz:sudo.none;gift.currency:TOKEN.5", "tokens+5")]
    [InlineData("data", "complete.pz:sudo.131;gift.currency:TOKEN.5;gift.card:HH.30", "131 tokens+5 HH.30")]
    [InlineData("gift.currency", "coin.99999,coin.-5,coin.200", "coins+200")]
    [InlineData("gift.card", "COIN.250,COIN.99999,anything", "COIN.250")]
    [InlineData("open.gift", "17,17,18", "COIN.500 DR.15")]
    [InlineData("complete.ds", "14.10.2026", "snippet")]
    [InlineData("open.webpage", "https://example.org/news", "https://example.org/news")]
    [InlineData("open.webpage", "file:///bin/sh", "")]
    [InlineData("open.appstore", "other&id=7", "https://example.org/store?id=other%26id%3D7")]
    [InlineData("open.device", "settings", "SettingsPanel")]
    [InlineData("open.signin", "", "")]
    [InlineData("help", "../../docs/architecture", "HelpPages")]
    [InlineData("delete.everything", "now", "")]
    public void A_command_does_what_it_says_and_no_more(string key, string value, string expected)
    {
        PuzzleDataManager.instance!.Database!.Run("INSERT INTO Config_text VALUES (0, 'gift_17', 'COIN.500;DR.15;COIN.77777')");
        PuzzleDataManager.instance.reloadConfig();
        File.WriteAllText(
            Path.Combine(magazine.Driver.World.Options.DataFolder, AWSConfig.FileName),
            """{"1.0":{"store_address":"https://example.org/store"}}"""
        );
        AWSConfig.Load("1.0");
        GameConfigData.Instance.UpdateFromAWSConfig();
        var (coins, tokens, points) = (GameSaveManager.Coins, GameSaveManager.Tokens, GameSaveManager.Stats.XP);
        GameState.instance!.ReceivedPayload("Somebody", key, value);
        GameState.instance.ReceivedPayload("Notice.Clicked", key, value);
        Collect();
        var found = new[] { 121, 131, 132 }
            .Where(id => PuzzleDataManager.instance.IsPuzzleCompleted(PuzzleType.Sudoku, id, out _))
            .Select(id => id.ToString())
            .ToList();
        // The two puzzles are the last ones of their page, which brings 10 points more.
        Assert.Equal(found.Count + (found.Count == 2 ? 10 : 0), GameSaveManager.Stats.XP - points);
        if (GameSaveManager.Coins != coins)
            found.Add($"coins+{GameSaveManager.Coins - coins}");
        if (GameSaveManager.Tokens != tokens)
            found.Add($"tokens+{GameSaveManager.Tokens - tokens}");
        for (var i = 0; GameSaveManager.rewards.GetAwardedGiftCards(i) is { } card; i++)
            found.Add(card);
        if (GameSaveManager.HasShownSnippet(14_10_2026))
            found.Add("snippet");
        if (magazine.Driver.World.Browser.LastPage is { Length: > 0 } page)
            found.Add(page);
        if ((PopupController.Instance!.GetActive() ?? PopupController.Instance2!.GetActive()) is { } popup)
            found.Add(popup.GetType().Name);
        Assert.Null(magazine.Driver.TryFind("How Gridwise is built"));
        Assert.Equal(expected, string.Join(' ', found));
        magazine.Driver.AssertNoErrors();
    }

    [Fact]
    public void The_address_of_a_web_page_may_contain_brackets() =>
        Assert.Equal(["open.webpage", "https://example.org/?a[]=1&b=2"], Assert.Single(Actions.Read("[open.webpage:https://example.org/?a[]=1&b=2]")!));

    [Fact]
    public void A_crossword_counts_although_its_issue_is_gone()
    {
        GameSaveManager.instance!.SaveGameData(PuzzleType.Crossword, 77, null, 3, 60, true, true);
        Assert.True(GameSaveManager.instance.StatisticsAreBehind());
        Actions.Process("compute", "stats");
        Assert.Equal((1, false), (GameSaveManager.Stats.GetPuzzleCount(PuzzleType.Crossword), GameSaveManager.instance.StatisticsAreBehind()));
    }

    /// <summary>The hidden puzzles are still in the content, which is read again at each start and after each new edition.</summary>
    [Fact]
    public void What_is_hidden_stays_hidden()
    {
        const int puzzle = 131;
        const int page = 13;
        Actions.Process("data", $"hide.pz:sudo.{puzzle};hide.ds:14.10.2026;hide.si:{Magazine.Special}");
        Assert.Equal("1 0 False", Seen());
        magazine.Driver.Close();
        magazine.Driver.Begin();
        magazine.Driver.StepUntil(static () => LoadGridwise.GamePlaying, 20, "the start of play");
        Assert.Equal("1 0 False", Seen());
        foreach (var issue in new[] { Magazine.Month, Magazine.Special })
            ManageIssues.instance!.TakeIn(issue);
        magazine.Driver.StepSeconds(1);
        Assert.Equal("1 0 False", Seen());
        magazine.Driver.AssertNoErrors();

        static string Seen()
        {
            var puzzles = PuzzleDataManager.instance!.GetIssueUsingDBID(Magazine.Month)!.Pages[page].Puzzles;
            var special = PuzzleDataManager.instance.GetIssueUsingDBID(Magazine.Special) is not null;
            return $"{puzzles.Count(static slot => slot.Type == PuzzleType.Sudoku)} {puzzles.Count(static slot => slot.Type == PuzzleType.Custom)} {special}";
        }
    }

    [Fact]
    public void An_address_of_the_game_waits_for_the_player_and_brings_nothing_but_events_and_gifts()
    {
        PuzzleDataManager.instance!.Database!.Run("INSERT INTO Config_text VALUES (0, 'gift_17', 'COIN.500'), (0, 'gift_19', 'FH.15')");
        PuzzleDataManager.instance.reloadConfig();
        GameState.ReceivedDeepLink("QVXL://gifting/17");
        GameState.ReceivedDeepLink("qvxl://complete.pz/sudo.131");
        GameState.ReceivedDeepLink("https://example.org/gifting/17");
        PopupController.Instance!.ShowMessage("Wait", "Somebody reads this.");
        magazine.Driver.StepSeconds(4);
        Assert.Null(magazine.Driver.TryFind("A gift for you"));
        PopupController.Instance.HideCurrentPopup();
        magazine.Driver.StepSeconds(2);
        Assert.Null(GameSaveManager.rewards.GetAwardedGiftCards(0));
        Collect();
        Assert.Equal(("COIN.500", null), (GameSaveManager.rewards.GetAwardedGiftCards(0), GameSaveManager.rewards.GetAwardedGiftCards(1)));
        Assert.False(PuzzleDataManager.instance.IsPuzzleCompleted(PuzzleType.Sudoku, 131, out _));

        // A gift's address may be opened just before the gift is published.
        GameState.ReceivedDeepLink("qvxl://gifting/18");
        magazine.Driver.StepUntil(() => magazine.Driver.TryFind("No gift here") is not null, 30, "the word that there is none");
        PopupController.Instance.HideCurrentPopup();
        magazine.Driver.StepSeconds(2);
        // Another address brings its gift, and no further word about the missing one.
        GameState.ReceivedDeepLink("qvxl://gifting/19");
        magazine.Driver.StepSeconds(1);
        Collect();
        magazine.Driver.StepSeconds(20);
        Assert.Null(magazine.Driver.TryFind("No gift here"));
        PuzzleDataManager.instance.Database!.Run("INSERT INTO Config_text VALUES (0, 'gift_18', 'FH.30')");
        PuzzleDataManager.instance.TakeInSettings();
        PuzzleDataManager.instance.TakeInSettings();
        Collect();
        Assert.Equal(("FH.30", null), (GameSaveManager.rewards.GetAwardedGiftCards(2), GameSaveManager.rewards.GetAwardedGiftCards(3)));
        magazine.Driver.AssertNoErrors();
    }

    /// <summary>The address is kept until the game can handle it.</summary>
    [Fact]
    public void An_address_can_start_the_game()
    {
        PuzzleDataManager.instance!.Database!.Run("INSERT INTO Config_text VALUES (0, 'gift_17', 'COIN.500')");
        magazine.Driver.Close();
        using var driver = new Driver(
            new DriverOptions
            {
                DataFolder = magazine.Driver.Folder,
                Start = static world =>
                {
                    world.LoadScene("Game");
                    GameState.ReceivedDeepLink("qvxl://gifting/17");
                },
            }
        );
        driver.StepUntil(static () => PopupController.Instance?.GetActive() is HelpshiftGiftedPopup, 20, "the gift");
    }

    [Fact]
    public void An_address_that_waits_behind_a_question_outlasts_its_answer()
    {
        PuzzleDataManager.instance!.Database!.Run("INSERT INTO Config_text VALUES (0, 'gift_17', 'COIN.500')");
        PopupController.Instance!.ShowMessage("Wait", "Somebody signs in.");
        GameState.ReceivedDeepLink("qvxl://gifting/17");
        GameState.instance!.ReceivedPayload("Notice.Clicked", "gift.currency", "COIN.50");
        magazine.Driver.StepSeconds(1);
        var coins = GameSaveManager.Coins;
        GameSaveManager.instance!.ReopenSave();
        magazine.Driver.Step(2);
        magazine.Driver.StepUntil(static () => PopupController.Instance?.GetActive() is HelpshiftGiftedPopup, 20, "the gift");
        Assert.Equal(coins, GameSaveManager.Coins);
    }

    /// <summary>Newcomers have today's price without an announcement.</summary>
    [Fact]
    public void A_clicked_reminder_leaves_todays_price_alone()
    {
        magazine.Reach(Place.Page);
        GameState.instance!.ReceivedPayload("NM.HandleUsedNotification", "lnid", "3");
        Assert.Equal(Prices.OnToday, Magazine.Tile(PuzzleType.Sudoku).TokensToPlay);
    }

    /// <summary>Collects all gifts that are offered.</summary>
    private void Collect()
    {
        while (PopupController.Instance!.GetActive() is HelpshiftGiftedPopup)
        {
            magazine.Driver.StepSeconds(1);
            magazine.Driver.Press("Collect");
            magazine.Driver.StepSeconds(3);
        }
    }

    [Fact]
    public void A_command_leads_to_a_puzzle_and_home_again()
    {
        Actions.Process("play.pz", "sudo.any");
        magazine.Driver.StepUntil(() => GameState.currentState == GameState.STATE.ShowingDailyPage, 10, "the page");
        magazine.Driver.StepSeconds(2);
        Assert.True(Layers.AwaitAnswer);
        PopupController.Instance!.HideCurrentPopup();
        magazine.Driver.StepSeconds(1);
        Actions.Process("open.hub", "specials");
        magazine.Driver.StepUntil(() => GameState.currentState == GameState.STATE.ShowingHUB, 10, "the home screen");
        Assert.True(ScreenTransitions.instance!.screen_HUB!.panel_Specials.PanelOpened);
        magazine.Driver.AssertNoErrors();
    }
}
