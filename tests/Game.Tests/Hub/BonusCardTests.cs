using Gridwise.Game.Tests.Pages;
using Gridwise.Hub;
using Gridwise.Save;

namespace Gridwise.Game.Tests.Hub;

public class BonusCardTests
{
    [Fact]
    public void Cards_are_used_run_and_expire()
    {
        using var magazine = new Magazine();
        var driver = magazine.Driver;
        var (rewards, coins) = (GameSaveManager.rewards, GameSaveManager.Coins);
        foreach (var card in new[] { "COIN.250", "WHAT.7", "DR.15", "DR.30" }) rewards.StoreGiftcardReward(card);
        var home = driver.Find<HUBScreen>();
        home.OpenPanel(HUBMode.Challenges);
        home.UpdateBonusCards(true);
        driver.StepSeconds(1);
        Assert.Equal(["Use now", "Unavailable", "Use now", "Use now"], Buttons());

        driver.Press(Card("COIN.250").button);
        driver.StepSeconds(1);
        driver.Press(Card("DR.15").button);
        driver.StepSeconds(1);
        Assert.Equal(coins + 250, GameSaveManager.Coins);
        Assert.Equal(["15 minutes\nremaining", "Unavailable", "Unavailable"], Buttons());

        driver.World.Clock.Date += TimeSpan.FromMinutes(14.5);
        driver.StepSeconds(1);
        Assert.EndsWith("seconds\nremaining", Buttons()[0]);
        driver.World.Clock.Date += TimeSpan.FromMinutes(1);
        driver.StepSeconds(2);
        Assert.Equal(["Unavailable", "Use now"], Buttons());
        Assert.Equal((0, 2), (rewards.TotalActiveGiftCards, rewards.TotalAwardedGiftCards));
        driver.AssertNoErrors();

        HUBBonusCard Card(string type) => driver.FindAll<HUBBonusCard>().First(card => card.Type == type);

        string[] Buttons() => [.. driver.FindAll<HUBBonusCard>().Select(static card => (card.Active ? card.buttonTimeRemaining : card.buttonDescripton).Value)];
    }
}
