using Gridwise.Adverts;
using Gridwise.Engine;
using Gridwise.Engine.Testing;
using Gridwise.Pages;
using Gridwise.Player.Content;
using Gridwise.Player.PlayerServices;
using Gridwise.Press.Composer;
using Gridwise.Press.Covers;

namespace Gridwise.Game.Tests.Adverts;

public sealed class AdBankTests
{
    [Fact]
    public void An_empty_place_hides_no_full_one_and_is_filled_when_there_is_something()
    {
        using var driver = new Driver();
        var runner = driver.World.Show(new Node("Bank")).Add<Canvas>();
        var cover = new ShelfCover(Shelf.Mixed, 1).Paint();
        var adverts = new[] { "Broken", "First", "Second" }
            .Select(title =>
            {
                var issue = new Issue();
                issue.Setup(1, title, "", 0, 1);
                issue.AddCustomImage(title == "Broken" ? [1, 2, 3] : cover);
                return new Advert(new MoreGameOffer.Offer(title, title, issue, "", static () => { }), title == "Broken" ? 2 : 1, Worth: 0.5);
            })
            .ToList();
        var there = adverts.Take(1).ToList();
        var carousel = new AdCarousel(0);
        carousel.Add(_ => there);
        var bank = new AdBank(AdFormat.Rewarded, new AdvertSource(carousel), runner);
        bank.SetIds("one");
        driver.StepSeconds(1);
        Assert.False(bank.CanShow);

        there = adverts;
        bank.SetIds("", "one", "two");
        driver.StepSeconds(0.5);
        List<string> shown = [];
        Action<ShowEnd> end = static _ => { };
        Assert.True(bank.Show("", (advert, ended) => (end, _) = (ended, Add(advert)), static _ => { }));
        Assert.False(bank.CanShow);
        driver.StepSeconds(10);
        end(ShowEnd.Seen);
        Assert.True(bank.CanShow);
        Assert.True(bank.Show("", (advert, _) => Add(advert), static _ => { }));
        Assert.Equal(["First", "Second"], shown.Order());
        Assert.Equal(0.5, bank.Revenue);

        bool Add(LoadedAdvert advert)
        {
            shown.Add(advert.Advert.Offer.Title);
            return true;
        }
    }

    [Theory]
    [InlineData(AdFormat.Banner, "dear dear dear")]
    [InlineData(AdFormat.Rewarded, "cheap dear middling")]
    public void Of_banners_the_one_that_earns_most_shows_each_time_and_shows_take_turns(AdFormat format, string expected)
    {
        using var driver = new Driver();
        var issue = new Issue();
        issue.Setup(1, "Issue", "", 0, 1);
        issue.AddCustomImage(new ShelfCover(Shelf.Mixed, 1).Paint());
        var carousel = new AdCarousel(0);
        carousel.Add(_ =>
            [
                .. new[] { ("cheap", 0.002), ("dear", 0.5), ("middling", 0.1) }.Select(one => new Advert(
                    new MoreGameOffer.Offer(one.Item1, "", issue, "", static () => { }),
                    1,
                    one.Item2
                )),
            ]
        );
        var bank = new AdBank(format, new AdvertSource(carousel), driver.World.Show(new Node("Bank")).Add<Canvas>());
        bank.SetIds("one", "two", "three");
        List<string> shown = [];
        while (shown.Count < 3)
        {
            driver.StepUntil(() => bank.Units.All(static unit => unit.Advert is not null), 10, "all adverts");
            Assert.True(
                bank.Show(
                    "",
                    (advert, ended) =>
                    {
                        shown.Add(advert.Advert.Offer.Title);
                        ended(ShowEnd.Left);
                    },
                    static _ => { }
                )
            );
        }
        Assert.Equal(expected, string.Join(' ', shown));
    }

    [Fact]
    public void An_advert_that_fails_in_an_unforeseen_way_leaves_the_place_to_the_others()
    {
        using var driver = new Driver();
        var stage = driver.World.Show(new Node("Bank"));
        stage.Add<Firebase_Database>();
        var issue = new Issue();
        issue.Setup(1, "Whole", "", 0, 1);
        issue.AddCustomImage(new ShelfCover(Shelf.Mixed, 1).Paint());
        // A file can't have this name.
        var broken = PublishedAdvert.Read(
            "a\0b",
            """{"Published":2,"Formats":["rewarded"],"Priority":2,"Title":"Broken","Action":"[open.hub:specials]"}""",
            out _
        )!;
        var carousel = new AdCarousel(0);
        carousel.Add(_ => [broken.Advert, new Advert(new MoreGameOffer.Offer("Whole", "", issue, "", static () => { }), 1)]);
        var bank = new AdBank(AdFormat.Rewarded, new AdvertSource(carousel), stage.Add<Canvas>());
        bank.SetIds("one");
        driver.StepUntil(() => bank.CanShow, 10, "an advert");
    }
}
