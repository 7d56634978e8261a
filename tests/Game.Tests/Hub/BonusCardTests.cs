using Gridwise.AppFrame;
using Gridwise.Engine;
using Gridwise.Game.Tests.Pages;
using Gridwise.Hub;
using Gridwise.Player.Engagement;
using Gridwise.Player.Save;
using Gridwise.Scenes;

namespace Gridwise.Game.Tests.Hub;

public class BonusCardTests
{
    [Fact]
    public void Cards_are_used_run_and_expire()
    {
        using var magazine = new Magazine();
        var driver = magazine.Driver;
        var (rewards, coins) = (GameSaveManager.rewards, GameSaveManager.Coins);
        foreach (var card in new[] { "COIN.250", "COIN.250", "WHAT.7", "DR.15", "DR.30" })
            rewards.StoreGiftcardReward(card);
        var home = driver.Find<HUBScreen>();
        home.OpenPanel(HUBMode.Challenges);
        home.UpdateBonusCards(true);
        driver.StepSeconds(1);
        // Equal cards are in a pile.
        Assert.Equal(["Use now", "Unavailable", "Use now", "Use now"], Buttons());
        Assert.Single(driver.Words, "×2");

        // At the second click of a slow double click, the next card of the pile is under the pointer.
        var place = Card("COIN.250").button.Node.Centre;
        driver.Press(place);
        driver.StepSeconds(0.45);
        driver.Press(place);
        driver.StepSeconds(1);
        Assert.Equal(coins + 250, GameSaveManager.Coins);
        driver.Press(Card("COIN.250").button);
        driver.StepSeconds(1);
        driver.Press(Card("DR.15").button);
        driver.StepSeconds(1);
        Assert.Equal(coins + 500, GameSaveManager.Coins);
        Assert.Equal(["15 minutes\nremaining", "Unavailable", "Unavailable"], Buttons());

        driver.World.Clock.Date += TimeSpan.FromMinutes(14.5);
        driver.StepSeconds(1);
        Assert.EndsWith("seconds\nremaining", Buttons()[0]);
        driver.World.Clock.Date += TimeSpan.FromMinutes(1);
        driver.StepSeconds(2);
        Assert.Equal(["Unavailable", "Use now"], Buttons());
        Assert.Equal((0, 2), (rewards.TotalActiveGiftCards, rewards.TotalAwardedGiftCards));

        // The closed panel shows their number, too.
        driver.Press(Card("DR.30").button);
        home.CloseActivePanel();
        driver.StepSeconds(1);
        Assert.Contains("Bonus cards\n1 active\n1 available", driver.Words);
        driver.World.Clock.Date += TimeSpan.FromMinutes(31);
        driver.StepSeconds(2);
        Assert.Contains("1 bonus card available", driver.Words);
        driver.AssertNoErrors();

        HUBBonusCard Card(string type) => driver.FindAll<HUBBonusCard>().First(card => card.Type == type);

        string[] Buttons() => [.. driver.FindAll<HUBBonusCard>().Select(static card => (card.Active ? card.buttonTimeRemaining : card.buttonDescripton).Value)];
    }

    [Fact]
    public void Boosts_that_ended_overnight_leave_the_other_cards_to_use()
    {
        using var magazine = new Magazine();
        var driver = magazine.Driver;
        foreach (var card in new[] { "DR.15", "FH.15", "COIN.250" })
            GameSaveManager.rewards.StoreGiftcardReward(card);
        foreach (var card in new[] { "DR.15", "FH.15" })
            Assert.True(GameSaveManager.rewards.ActiveGiftcardReward(card));
        driver.Close();
        driver.Begin(new DateTime(2026, 10, 15, 9, 0, 0));
        driver.StepUntil(() => LoadGridwise.GamePlaying, 20, "the start of play");
        driver.Find<HUBScreen>().OpenPanel(HUBMode.Challenges);
        driver.StepSeconds(2);
        Assert.Equal(["COIN.250"], driver.FindAll<HUBBonusCard>().Select(static card => card.Type));
        driver.AssertNoErrors();
    }

    /// <summary>The prize can be used during the animation, and also on another computer: before it is shown, while its present opens, or later.</summary>
    [Theory]
    [InlineData(null)]
    [InlineData(0)]
    [InlineData(2)]
    [InlineData(9)]
    public void A_prize_is_used_once(int? usedElsewhere)
    {
        using var magazine = new Magazine();
        var driver = magazine.Driver;
        var (rewards, coins) = (GameSaveManager.rewards, GameSaveManager.Coins);
        var panel = SuggestionCompletedScene.Build(driver.World.Show(Node.Filling("Prize")));
        rewards.StoreGiftcardReward("COIN.250");
        for (var seconds = 0; seconds < 14; seconds++)
        {
            if (seconds == usedElsewhere)
            {
                rewards.ActiveGiftcardReward_Remote("COIN.250", "");
                GameSaveManager.NewsTaken.Raise(GameSaveManager.SettingsChanged.Nothing);
            }
            if (seconds == 0)
                panel.Show(new FinishedTask(new Tasks.Task(), Tasks.totalTasksToGetAPrize, "COIN.250"), null);
            driver.StepSeconds(1);
            if (seconds >= (usedElsewhere ?? 0) && panel.useNowButton is { Interactable: true, Node.ActiveInTree: true })
                driver.Press(panel.useNowButton);
        }
        Assert.Equal((coins + (usedElsewhere is null ? 250 : 0), 1), (GameSaveManager.Coins, panel.NewGroup.Alpha));
        driver.AssertNoErrors();
    }
}
