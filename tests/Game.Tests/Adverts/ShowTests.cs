using System.Text.Json;
using Gridwise.Adverts;
using Gridwise.AppFrame;
using Gridwise.Engine;
using Gridwise.Engine.Testing;
using Gridwise.Game.Tests.AppFrame;
using Gridwise.Game.Tests.Pages;
using Gridwise.Pages;
using Gridwise.Player.Configuration;
using Gridwise.Player.Content;
using Gridwise.Player.PlayerServices;
using Gridwise.Player.Save;
using Gridwise.Player.Wallet;
using Gridwise.PlayerServices;
using Gridwise.Rules;
using Gridwise.Ui;
using Gridwise.Wallet;

namespace Gridwise.Game.Tests.Adverts;

/// <summary>Rewarded adverts in a small magazine, whose only special issue is advertised.</summary>
public sealed class ShowTests : IDisposable
{
    private const int Seconds = 12;
    private const int CoinsOfAShow = 100;
    private const int ShowsADay = 10;

    private readonly Magazine magazine = new(null, "Firebase_Database");

    private Driver Driver => magazine.Driver;

    private static VelmoraRewardedVideo Stage => VelmoraRewardedVideo.Instance!;

    private static (int Coins, int Tokens) Purse => (GameSaveManager.Coins + Money.Uncollected.Coins, GameSaveManager.Tokens + Money.Uncollected.Tokens);

    public void Dispose() => magazine.Dispose();

    [Theory]
    [InlineData("cross")]
    [InlineData("Escape")]
    [InlineData("closed")]
    [InlineData("killed")]
    public void A_show_that_ends_early_at_any_second_has_never_happened(string end)
    {
        for (var second = 0; second < Seconds; second++)
        {
            var before = Purse;
            Watch();
            Driver.StepSeconds(second + 0.5);
            Assert.True(Stage.IsPlaying);
            switch (end)
            {
                case "cross":
                    Driver.Press("close");
                    break;
                case "Escape":
                    Driver.Press(Key.Escape);
                    break;
                case "closed":
                    Driver.Close();
                    break;
                default:
                    Driver.Kill();
                    break;
            }
            if (end is "closed" or "killed")
            {
                Driver.Begin();
                Driver.StepUntil(static () => LoadGridwise.GamePlaying, 20, "the start of play");
            }
            Driver.StepSeconds(1);
            Assert.Equal((before, 0), (Purse, VideoAds.Instance!.TimesShown));
            Assert.False(Driver.World.Sound.MusicMuted);
            CurrencyPanel.instance!.Close();
            Driver.StepSeconds(1);
        }
    }

    [Fact]
    public void A_minimised_show_waits_and_a_double_click_pays_once()
    {
        var before = Purse;
        Driver.World.Clock.Date = new DateTime(2026, 10, 14, 23, 59, 55);
        Watch(clicks: 2);
        Driver.StepSeconds(3);
        Driver.World.NotifyPause(true);
        Driver.World.Clock.Date += TimeSpan.FromHours(8);
        Driver.World.NotifyPause(false);
        // The first frame after the pause is as long as the pause.
        Driver.World.Frame(30_000);
        Driver.StepSeconds(Seconds - 4);
        Assert.Equal(before, Purse);
        Driver.StepSeconds(2);
        Assert.Equal((before.Coins + CoinsOfAShow, 1), (Purse.Coins, VideoAds.Instance!.TimesShown));
        Assert.False(Stage.IsPlaying);
    }

    [Fact]
    public void Ten_a_day_and_no_clock_gives_more()
    {
        var day = new DateTime(2026, 10, 14, 9, 0, 0);
        for (var show = 0; show < ShowsADay; show++)
        {
            Assert.True(VideoAds.Instance!.CanOfferVideo);
            Watch();
            Driver.StepSeconds(Seconds + 1);
        }
        Driver.StepSeconds(1);
        Assert.False(Driver.FindAll<Button>("Watch a video").First().Interactable);
        foreach (var (days, offered) in new[] { (0, false), (-1, false), (-365, false), (-1800, true), (1, true), (365, true) })
        {
            Driver.World.Clock.Date = day.AddDays(days);
            Assert.Equal((days, offered), (days, VideoAds.Instance!.CanOfferVideo));
        }
    }

    [Theory]
    [InlineData(Place.Home)]
    [InlineData(Place.Page)]
    [InlineData(Place.Game)]
    [InlineData(Place.Reward)]
    public void Taking_a_look_pays_and_leads_to_the_issue(Place place)
    {
        AwaitShow();
        magazine.Reach(place);
        var (before, reward) = (Purse, Money.Uncollected);
        if (place == Place.Reward)
        {
            Driver.StepUntil(() => Driver.CanPress("Watch video for 2x reward"), 10, "the offer");
            Driver.Press("Watch video for 2x reward");
        }
        else
            Watch();
        Driver.StepSeconds(10);
        Driver.Press("Take a look");
        Assert.Equal(
            place == Place.Reward ? (before.Coins + reward.Coins, before.Tokens + reward.Tokens) : (before.Coins + CoinsOfAShow, before.Tokens),
            Purse
        );
        Driver.StepUntil(
            () =>
            {
                if (place == Place.Reward && Driver.FindAll<Button>("Continue").FirstOrDefault() is { Interactable: true })
                    Driver.Press("Continue");
                return Magazine.Screen.totallyVisible && Magazine.Page.ActiveIssue?.dbID == Magazine.Special;
            },
            30,
            "the special issue"
        );
        Driver.StepSeconds(1);
        Assert.True(Layers.PlayerIsFree);
        Driver.AssertNoErrors();
    }

    [Fact]
    public void A_publisher_says_how_many_times_a_reward_comes()
    {
        GameConfigData.Instance.Set("puzzlecomplete_watch_ads_reward", JsonSerializer.SerializeToElement(new { scale = 3, currency_max_coins = -1 }));
        AwaitShow();
        GameSaveManager.adjust_Currency(100_000, 0, 0, 0);
        magazine.Reach(Place.Reward);
        var (before, reward) = (Purse, Money.Uncollected);
        Driver.StepUntil(() => Driver.CanPress("Watch video for 3x reward"), 10, "the offer");
        Driver.Press("Watch video for 3x reward");
        Driver.StepSeconds(Seconds + 1);
        Assert.Equal((before.Coins + 2 * reward.Coins, before.Tokens + 2 * reward.Tokens), Purse);
        // Everything was collected without another press.
        Assert.Equal(default, Money.Uncollected);
    }

    [Theory]
    [InlineData(false, "sU;", "PUZZLE-UNLOCKED")]
    [InlineData(true, "sR;", "PUZZLE-UNLOCK")]
    public void A_show_brings_missing_tokens_and_leads_on_into_the_puzzle(bool solvedBefore, string line, string measured)
    {
        Firebase_Database.Debugging = true;
        AwaitShow();
        magazine.Open(Magazine.Month, Places.Today);
        var tile = Magazine.Page.ActivePanels.First(static tile => tile is { HasPuzzle: true, Sponsored: false });
        if (solvedBefore)
            PuzzleDataManager.instance!.ForceCompleted(tile.PuzzleType, tile.PuzzleID, true);
        tile.UpdateIt();
        GameSaveManager.adjust_Currency(0, 1 - GameSaveManager.Tokens, 0, 0);
        Driver.Press(tile);
        Driver.StepSeconds(1);
        foreach (var end in new[] { Key.Escape, Key.None })
        {
            Assert.Equal(GameSaveManager.Tokens, tile.TokensToPlay - Driver.Find<PuzzlePopup>().TokensRequired);
            Driver.Press("Watch a video to play");
            if (end != Key.None)
                Driver.Press(end);
            Driver.StepSeconds(Seconds + 1);
        }
        Driver.Press("Hard");
        Driver.StepUntil(static () => GameState.currentState == GameState.STATE.ShowingPuzzle, 5, "the game");
        Assert.Contains(Transactions.local_transaction_list, entry =>
            entry.StartsWith(line, StringComparison.Ordinal) && entry.Contains($"t{tile.TokensToPlay}")
        );
        Assert.Single(Transactions.local_transaction_list, static entry => entry.Contains("free.tokens"));
        Driver.StepUntil(
            () =>
                File.ReadAllText(Path.Combine(Driver.Folder, Firebase_Analytics.FileName)).Contains($"\"item_name\":\"{measured}\"", StringComparison.Ordinal),
            5,
            "what was measured"
        );
    }

    [Fact]
    public void Enter_at_a_puzzle_for_a_show_spends_no_tokens()
    {
        AwaitShow();
        magazine.Open(Magazine.Month, Places.Today);
        var before = Purse;
        Driver.Press(Magazine.Page.ActivePanels.Single(static tile => tile.Sponsored));
        Driver.StepSeconds(1);
        Driver.Press(Key.Enter);
        Driver.StepSeconds(1);
        Assert.True(Stage.IsPlaying);
        Driver.Press(Key.Enter);
        Driver.StepSeconds(Seconds);
        Assert.Equal((before, true), (Purse, Driver.Find<PuzzlePopup>().Purchased));
    }

    /// <summary>The player had too few tokens for the puzzle, and gets a free one while choosing a difficulty.</summary>
    [Fact]
    public void A_puzzle_opened_by_a_show_doesnt_ask_for_its_price_again()
    {
        AwaitShow();
        magazine.Open(Magazine.Month, Places.Today);
        GameSaveManager.adjust_Currency(0, -GameSaveManager.Tokens, 0, 0);
        Driver.StepSeconds(2);
        Driver.Press(Magazine.Page.ActivePanels.Single(static tile => tile.Sponsored));
        Driver.StepSeconds(1);
        Driver.Press("Watch a video to play");
        Driver.StepSeconds(Seconds + 1);
        Driver.World.Clock.Date += TimeSpan.FromMinutes(5);
        Driver.StepUntil(static () => GameSaveManager.Tokens > 0, 5, "a free token");
        Driver.StepSeconds(1);
        Driver.Press("Hard");
        Driver.StepUntil(static () => GameState.currentState == GameState.STATE.ShowingPuzzle, 5, "the game");
    }

    /// <summary>The publisher allows adverts to unlock two of today's puzzles. One advert is closed at once.
    /// That doesn't use up the daily limit, and the other puzzle is still offered.</summary>
    [Fact]
    public void An_advert_can_open_a_puzzle_in_place_of_a_show()
    {
        AwaitShow();
        GameConfigData.Instance.Set("ad_type_for_todays_puzzles", JsonSerializer.SerializeToElement("Interstitial"));
        GameConfigData.Instance.Set("ads_to_play_todays_puzzles", JsonSerializer.SerializeToElement(2));
        magazine.Open(Magazine.Month, Places.Today);
        var tiles = Magazine.Page.ActivePanels.Where(static tile => tile.Sponsored).ToList();
        Assert.Equal(2, tiles.Count);
        var tile = tiles[0];
        Driver.StepUntil(() => tile.Badge == TileBadge.Show || !AdWrapper.Instance!.CanShowInterstitial, 10, "the offer");
        Assert.Equal(AdWrapper.Instance!.CanShowInterstitial, tile.Badge == TileBadge.Show);
        var text = Path.Combine(Driver.Folder, "feed", "adverts", "garden.json");
        Directory.CreateDirectory(Path.GetDirectoryName(text)!);
        File.WriteAllText(text, """{"Published":2,"Formats":["interstitial"],"Title":"Garden week","Issue":7,"Action":"[open.hub:specials]"}""");
        Driver.StepUntil(() => tile.Badge == TileBadge.Show, 60, "the offer of an advert");
        var left = VideoAds.Instance!.ShowsLeft;
        Driver.Press(tile);
        Driver.StepSeconds(1);
        Driver.Press("Watch a video to play");
        Driver.StepSeconds(2);
        Driver.Press(Key.Escape);
        Driver.StepSeconds(2);
        Assert.Equal((left, true), (VideoAds.Instance.ShowsLeft, Driver.Find<PuzzlePopup>().Purchased));
        Magazine.Page.UpdatePrices();
        Assert.Equal(tiles[1], Magazine.Page.ActivePanels.Single(static tile => tile.Sponsored));
    }

    [Fact]
    public void Without_an_unread_issue_that_has_a_cover_there_is_no_show()
    {
        Driver.StepSeconds(10);
        Assert.False(VideoAds.CanShowVideo);
        AwaitShow();
        var issue = PuzzleDataManager.instance!.GetIssueUsingDBID(Magazine.Special)!;
        PuzzleDataManager.instance.ForceCompleted(PuzzleType.Sudoku, issue.Pages[0].Puzzles[0].ID, true);
        Driver.Press("coin");
        Driver.StepSeconds(1);
        Assert.Null(Driver.TryFind("Watch a video"));
        Driver.StepSeconds(30);
        Assert.False(VideoAds.CanShowVideo);
        Driver.AssertNoErrors();
    }

    /// <summary>Opens the currency panel at the coins, and starts an advert.</summary>
    private void Watch(int clicks = 1)
    {
        AwaitShow();
        if (!CurrencyPanel.instance!.IsOpen)
            CurrencyPanel.instance.ShowCoins();
        Driver.StepSeconds(1.5);
        var button = Driver.Find("Watch a video").Centre;
        for (; clicks > 0; clicks--)
        {
            Driver.World.Input.PointerPressed(button);
            Driver.World.Input.PointerReleased(button);
        }
        Driver.Step();
        Assert.True(Stage.IsPlaying);
    }

    private void AwaitShow()
    {
        Magazine.Advertise();
        Driver.StepUntil(static () => VideoAds.CanShowVideo, 90, "a show");
    }
}
