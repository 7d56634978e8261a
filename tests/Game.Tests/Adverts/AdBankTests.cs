using Gridwise.Adverts;
using Gridwise.Content;
using Gridwise.Engine;
using Gridwise.Engine.Testing;
using Gridwise.Pages;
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
        var adverts = new[] { "Broken", "First", "Second" }.Select(title =>
        {
            var issue = new Issue();
            issue.Setup(1, title, "", 0, 1);
            issue.AddCustomImage(title == "Broken" ? [1, 2, 3] : cover, null);
            return new Advert(new MoreGameOffer.Offer(title, title, issue, "", static () => { }), title == "Broken" ? 2 : 1, Worth: 0.5);
        }).ToList();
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
}
