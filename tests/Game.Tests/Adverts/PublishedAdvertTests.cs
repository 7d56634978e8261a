using Gridwise.Adverts;
using Gridwise.AppFrame;
using Gridwise.Engine;
using Gridwise.Engine.Testing;
using Gridwise.Game.Tests.AppFrame;
using Gridwise.Game.Tests.Pages;
using Gridwise.Player.Save;
using Gridwise.PlayerServices;
using Gridwise.Press.Composer;
using Gridwise.Press.Covers;
using Gridwise.Rules;
using Gridwise.Ui;
using Gridwise.Wallet;
using SkiaSharp;

namespace Gridwise.Game.Tests.Adverts;

/// <summary>Adds a publisher's adverts to the feed. The player isn't new.</summary>
public sealed class PublishedAdvertTests : IDisposable
{
    private static readonly Lazy<byte[]> Picture = new(static () => new ShelfCover(Shelf.Mixed, 1).Paint());

    private readonly Magazine magazine = new(null, "Firebase_Database");

    private Driver Driver => magazine.Driver;

    private string Feed => Path.Combine(Driver.Folder, "feed", "adverts");

    private static VelmoraRewardedVideo Stage => VelmoraRewardedVideo.Instance!;

    public void Dispose() => magazine.Dispose();

    [Fact]
    public void One_comes_after_a_puzzle_every_five_minutes_at_most_and_closes_at_once()
    {
        Publish("garden", """ "Formats":["interstitial"] """);
        Driver.StepUntil(static () => AdWrapper.Instance!.CanShowInterstitial, 20, "the advert");
        // New players don't see it, nor do those for whom adverts were turned off.
        magazine.SolveOne(0);
        Assert.False(Stage.IsPlaying);
        GrowOld();
        GameSaveManager.instance!.ShownMessage("INTERSTITIALS_PERMANENTLY_OFF");
        magazine.SolveOne(1);
        Assert.False(Stage.IsPlaying);
        GameSaveManager.instance.RemoveShownMessage("INTERSTITIALS_PERMANENTLY_OFF");

        magazine.SolveOne(2);
        Assert.Equal((true, false), (Stage.IsPlaying, Driver.World.Sound.MusicMuted));
        Driver.Press(Key.Escape);
        Driver.StepSeconds(1);
        Assert.True(Layers.PlayerIsFree);
        var page = 3;
        foreach (var (seconds, comes) in new[] { (0, false), (300, true) })
        {
            Driver.World.Clock.Date += TimeSpan.FromSeconds(seconds);
            Driver.StepUntil(static () => AdWrapper.Instance!.CanShowInterstitial, 20, "the next advert");
            magazine.SolveOne(page++);
            Assert.Equal(comes, Stage.IsPlaying);
        }
        Driver.Press("Have a look");
        Driver.StepUntil(static () => GameState.currentState == GameState.STATE.ShowingHUB, 10, "the special issues");
        Driver.AssertNoErrors();
    }

    /// <summary>The page takes clicks at once, and the advert comes a moment later, when the player may be clicking the next puzzle.</summary>
    [Fact]
    public void One_that_comes_by_itself_takes_no_click_meant_for_the_page()
    {
        Publish("garden", """ "Formats":["interstitial"] """);
        GrowOld();
        Driver.StepUntil(static () => AdWrapper.Instance!.CanShowInterstitial, 20, "the advert");
        magazine.Reach(Place.Reward);
        Driver.Press("Collect");
        Driver.StepUntil(static () => Stage.IsPlaying, 10, "the advert");
        Driver.Press(Stage.Sheet.Look.Node.Centre);
        Driver.Press(Key.Escape);
        Assert.True(Stage.IsPlaying);
        Driver.StepSeconds(1);
        Driver.Press(Key.Escape);
        Assert.False(Stage.IsPlaying);
    }

    [Fact]
    public void A_strip_comes_and_goes_with_the_feed_and_hides_until_tomorrow()
    {
        GrowOld();
        magazine.Open(Magazine.Month, Places.Today);
        Publish("garden", """ "Formats":["banner"] """);
        Driver.StepUntil(static () => BannerAds.bannerVisible, 30, "the strip");
        Driver.StepSeconds(1);
        File.Delete(Path.Combine(Feed, "garden.json"));
        Driver.StepUntil(static () => !BannerAds.bannerVisible, 30, "the strip's end");
        Publish("orchard", """ "Formats":["banner"] """);
        Driver.StepUntil(static () => BannerAds.bannerVisible, 30, "the next strip");
        Driver.StepSeconds(1);
        // The banner disappears while the help is open.
        HelpPages.instance!.ShowList();
        Driver.Step(2);
        Assert.Equal((false, "HSX.Instance.IsSessionActive = true"), (BannerAds.bannerVisible, BannerAds.WhySuppressed()));
        Driver.Press(Key.Escape);
        Driver.StepUntil(static () => BannerAds.bannerVisible, 10, "the strip again");
        Driver.StepSeconds(1);
        Driver.Press(BannerStrip.Instance!.Node.GetAllBelow<Button>().Last());
        Driver.StepSeconds(20);
        Assert.False(BannerAds.bannerVisible);
        Driver.World.Clock.Date += TimeSpan.FromDays(1);
        Driver.StepUntil(static () => GameState.currentState == GameState.STATE.ShowingHUB, 20, "the new day");
        Driver.StepSeconds(1);
        magazine.Open(Magazine.Month, Places.Today);
        Driver.StepUntil(static () => BannerAds.bannerVisible, 20, "tomorrow's strip");
        Driver.AssertNoErrors();
    }

    [Theory]
    [InlineData("")]
    [InlineData("null")]
    [InlineData("""{"Published":2,""")]
    [InlineData("""{"Start":"2026-10-14","Duration":-3,"Formats":["banner"],"Title":"A","Action":"[open.hub:specials]"}""")]
    [InlineData("""{"Duration":3,"Formats":["banner"],"Title":"A","Action":"[open.hub:specials]"}""")]
    [InlineData("""{"Start":"2026-10-14","Duration":3,"Title":"A","Action":"[open.hub:specials]"}""")]
    [InlineData("""{"Start":"2026-10-14","Duration":3,"Formats":null,"Title":null,"Action":null}""")]
    [InlineData("""{"Start":"2026-10-14","Duration":3,"Formats":["banner"],"Title":"A"}""")]
    [InlineData("""{"Start":"2026-10-14","Duration":3,"Formats":["banner"],"Title":"A","Action":"[open.hub:specials,gift.card:COIN.500]"}""")]
    [InlineData("""{"Start":"2026-10-14","Duration":3,"Formats":["banner"],"Title":"A","Action":"[open.gift:17]"}""")]
    [InlineData("""{"Start":"2026-10-14","Duration":3,"Formats":["banner"],"Title":"A","Action":"[data:gift.card:COIN.500]"}""")]
    [InlineData("""{"Start":"2026-10-14","Duration":3,"Formats":["banner"],"Title":"A","Action":"[open.hub:specials]","For":["nothing"]}""")]
    [InlineData("""{"Start":"2026-10-14","Duration":3,"Formats":["banner"],"Title":"A","Action":"[open.hub:specials]","Worth":1e300}""")]
    public void What_makes_no_sense_is_left_out_with_a_reason(string text)
    {
        Assert.Null(PublishedAdvert.Read("a", text, out var fault));
        Assert.NotEmpty(fault);
    }

    [Fact]
    public void Broken_pictures_hold_up_no_other_advert()
    {
        using var huge = new SKBitmap(20_000, 10);
        byte[]?[] broken =
        [
            null,
            [],
            "no picture"u8.ToArray(),
            Picture.Value[..(Picture.Value.Length / 2)],
            huge.Encode(SKEncodedImageFormat.Png, 100).ToArray(),
        ];
        for (var i = 0; i < 3 * broken.Length; i++)
            Publish($"broken{i}", """ "Formats":["interstitial"], "Priority":5 """, broken[i % broken.Length]);
        Publish("whole", """ "Formats":["interstitial"] """);
        Driver.StepUntil(
            static () => ALM.Instance!.Banks.SelectMany(static bank => bank.Units).Count(static unit => unit.Advert?.Advert.Name == "whole") == 2,
            600,
            "the whole one in both places"
        );
    }

    /// <summary>Players who have agreed to targeted adverts don't see those meant for others. All other players see all of them.</summary>
    [Fact]
    public void Adverts_for_some_bring_the_question_whether_they_may_be_chosen()
    {
        Publish("all", """ "Formats":["banner"] """);
        Driver.StepUntil(static () => PublishedAdverts.Instance!.All(AdFormat.Banner).Any(), 20, "the first advert");
        Assert.False(PrivacyFlow.Instance!.IsOffered(Purpose.AdsThatSuit));
        Publish("some", """ "Formats":["banner"], "For":["sudo"] """);
        Driver.StepUntil(static () => PrivacyFlow.Instance!.IsOffered(Purpose.AdsThatSuit), 20, "the choice");
        foreach (var (agreed, solved, seen) in new[] { (false, 0, 2), (true, 0, 1), (true, 10, 2) })
        {
            PrivacyFlow.Instance.Choose(Purpose.AdsThatSuit, agreed);
            GameSaveManager.Stats.SetPuzzlesCompleted(PuzzleType.Sudoku, solved);
            Assert.Equal((agreed, solved, seen), (agreed, solved, PublishedAdverts.Instance!.All(AdFormat.Banner).Count()));
        }
        // The consent can still be taken back when the last of these adverts has ended.
        PrivacyFlow.Instance.TargetedAdsSettingIsExposed = false;
        Assert.Contains(Purpose.AdsThatSuit, PrivacyFlow.Instance.Offered);
    }

    [Fact]
    public void One_among_the_shows_comes_before_those_that_wait_and_pays_at_its_end()
    {
        Magazine.Advertise();
        Driver.StepUntil(
            static () => ALM.Instance!.Banks.Any(static bank => bank.Units.Count > 0 && bank.Units.All(static unit => unit.Advert is not null)),
            90,
            "the magazine's own shows"
        );
        Publish("garden", """ "Formats":["rewarded"], "Priority":2, "Worth":0.002 """);
        Driver.StepUntil(
            static () => ALM.Instance!.Banks.SelectMany(static bank => bank.Units).Any(static unit => unit.Advert?.Advert.Name == "garden"),
            20,
            "the advert"
        );
        var coins = GameSaveManager.Coins;
        CurrencyPanel.instance!.ShowCoins();
        Driver.StepSeconds(1.5);
        Driver.Press("Watch a video");
        Driver.StepSeconds(11);
        Assert.Equal((true, coins), (Stage.IsPlaying, GameSaveManager.Coins));
        Driver.StepSeconds(2);
        Assert.Equal((false, coins + VideoAds.CoinReward, 0.002), (Stage.IsPlaying, GameSaveManager.Coins, ALM.Instance!.Revenue_Rewarded));
    }

    /// <summary>The publisher's adverts take precedence over the magazine's own.
    /// But that still gets a turn: not before the eighth, and not while the currency panel is open.</summary>
    [Fact]
    public void The_magazines_own_show_comes_back_now_and_then()
    {
        Magazine.Advertise();
        Publish("garden", """ "Formats":["rewarded"], "Priority":2 """);
        var shows = 0;
        for (; shows < 300 && !Stage.ShowsOwn; shows++)
        {
            if (Stage.IsPlaying)
                Stage.Clicked_Close();
            if (shows == 0)
                CurrencyPanel.instance!.ShowCoins();
            if (shows == 60)
                CurrencyPanel.instance!.Close();
            Driver.StepUntil(
                static () => ALM.Instance!.Banks.Any(static bank => bank.Units.Any(static unit => unit.Advert?.Advert.Name == "garden")),
                90,
                "the advert"
            );
            VideoAds.Instance!.ShowVideo(Prize.Coins("", 0), static _ => { });
            Driver.Step();
        }
        Assert.InRange(shows, 61, 299);
    }

    /// <summary>Publishes an advert for today, with a picture.</summary>
    /// <param name="more">Additional properties as JSON.</param>
    private void Publish(string name, string more) => Publish(name, more, Picture.Value);

    private void Publish(string name, string more, byte[]? picture)
    {
        Directory.CreateDirectory(Feed);
        if (picture is not null)
            File.WriteAllBytes(Path.Combine(Feed, name + ".png"), picture);
        File.WriteAllText(
            Path.Combine(Feed, name + ".json"),
            $$"""{"Published":2, "Start":"2026-10-01", "Duration":30, "Title":"Garden week", "Words":"Sixty new pictures.", "Button":"Have a look", "Action":"[open.hub:specials]", {{more}} }"""
        );
    }

    /// <summary>Plays on four days and solves a few puzzles, so that the player is no longer new.</summary>
    private void GrowOld()
    {
        for (var day = 0; day < 3; day++)
        {
            Driver.World.Clock.Date += TimeSpan.FromDays(1);
            Driver.World.NotifyFocus(false);
            Driver.World.NotifyFocus(true);
            Driver.StepSeconds(6);
        }
        GameSaveManager.Stats.SetPuzzlesCompleted(PuzzleType.Sudoku, 10);
    }
}
