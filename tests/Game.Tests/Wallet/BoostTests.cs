using Gridwise.AppFrame;
using Gridwise.Game.Tests.Pages;
using Gridwise.Player.Save;
using Gridwise.Player.Wallet;

namespace Gridwise.Game.Tests.Wallet;

[Collection<TimeZoneCollection>]
public sealed class BoostTests
{
    /// <summary>At 2 o'clock, clocks are set to 3, while a boost of half an hour is running. Later, the game is restarted.</summary>
    [Fact]
    public void Summer_time_takes_no_minutes_from_a_boost()
    {
        using var there = new OtherTimeZone("Europe/Berlin");
        using var magazine = new Magazine(new DateTime(2027, 3, 28, 1, 50, 0));
        var driver = magazine.Driver;
        GameSaveManager.rewards.StoreGiftcardReward("FH.30");
        GameSaveManager.rewards.ActiveGiftcardReward("FH.30");
        driver.World.Clock.Date = new DateTime(2027, 3, 28, 3, 5, 0);
        driver.StepSeconds(3);
        Assert.InRange(GameSaveManager.rewards.MinutesLeft(BonusCard.FreeHelpers), 14, 16);
        driver.Close();
        driver.Begin(new DateTime(2027, 3, 28, 3, 10, 0));
        driver.StepUntil(static () => LoadGridwise.GamePlaying, 20, "the start of play");
        Assert.InRange(GameSaveManager.rewards.MinutesLeft(BonusCard.FreeHelpers), 9, 11);
        driver.AssertNoErrors();
    }
}
