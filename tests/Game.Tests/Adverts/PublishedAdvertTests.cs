using Gridwise.Adverts;
using Gridwise.AppFrame;
using Gridwise.Engine;
using Gridwise.Engine.Testing;
using Gridwise.Game.Tests.AppFrame;
using Gridwise.Game.Tests.Pages;
using Gridwise.Pages;
using Gridwise.PlayerServices;
using Gridwise.Press.Composer;
using Gridwise.Press.Covers;
using Gridwise.Rules;
using Gridwise.Save;

namespace Gridwise.Game.Tests.Adverts;

/// <summary>A publisher's adverts, dropped into the feed of a small magazine whose player is no newcomer.</summary>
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
        // Neither newcomers nor those who were given their peace see it, whatever they solve.
        magazine.SolveOne(0);
        Assert.False(Stage.IsPlaying);
        GrowOld();
        GameSaveManager.instance!.ShownMessage("INTERSTITIALS_PERMANENTLY_OFF");
        magazine.SolveOne(1);
        Assert.False(Stage.IsPlaying);
        GameSaveManager.instance.RemoveShownMessage("INTERSTITIALS_PERMANENTLY_OFF");

        magazine.SolveOne(2);
        Assert.True(Stage.IsPlaying);
        Driver.Press(Key.Escape);
        Driver.StepSeconds(1);
        Assert.True(Layers.PlayerIsFree);
        var page = 3;
        foreach (var (seconds, comes) in new[] { (0, false), (300, true) })
        {
            Driver.World.Clock.Date += TimeSpan.FromSeconds(seconds);
            magazine.SolveOne(page++);
            Assert.Equal(comes, Stage.IsPlaying);
        }
        Driver.Press("Have a look");
        Driver.StepUntil(static () => GameState.currentState == GameState.STATE.ShowingHUB, 10, "the special issues");
        Driver.AssertNoErrors();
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
        Driver.Press(BannerStrip.Instance!.Node.GetAllBelow<Button>().Last());
        foreach (var (days, comes) in new[] { (0, false), (1, true) })
        {
            Driver.World.Clock.Date += TimeSpan.FromDays(days);
            Driver.StepSeconds(20);
            Assert.Equal(comes, BannerAds.bannerVisible);
        }
        Driver.AssertNoErrors();
    }

    /// <summary>Publishes an advert of today, with a picture.</summary>
    /// <param name="more">What is particular about it, as JSON.</param>
    private void Publish(string name, string more)
    {
        Directory.CreateDirectory(Feed);
        File.WriteAllBytes(Path.Combine(Feed, name + ".png"), Picture.Value);
        File.WriteAllText(Path.Combine(Feed, name + ".json"),
            $$"""{"Published":2, "Start":"2026-10-01", "Duration":30, "Title":"Garden week", "Words":"Sixty new pictures.", "Button":"Have a look", "Action":"[open.hub:specials]", {{more}} }""");
    }

    /// <summary>Plays on four days, and solves a few puzzles.</summary>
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
