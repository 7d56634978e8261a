using Gridwise.AppFrame;
using Gridwise.Engine.Testing;
using Gridwise.Game.Tests.Pages;
using Gridwise.Player.Save;
using Gridwise.Player.Wallet;
using Gridwise.PlayerServices;

namespace Gridwise.Game.Tests.PlayerServices.Reminders;

public sealed class WelcomeBackTests
{
    private static readonly DateTime FirstDay = new(2026, 10, 14, 9, 0, 0);

    /// <summary>A player who plays on one of two computers isn't away. After a break on both, there is only one welcome gift.</summary>
    [Theory]
    [InlineData(true, 0)]
    [InlineData(false, 1)]
    public void Two_computers_have_one_gift(bool playsOnOther, int gifts)
    {
        var shared = Directory.CreateTempSubdirectory("gridwise-shared-").FullName;
        using Magazine desk = new(FirstDay, "Game_NewDay"),
            lap = new(FirstDay, "Game_NewDay");
        foreach (var computer in new[] { desk.Driver, lap.Driver })
            Share(computer, shared);
        for (var day = 1; day < 9 && playsOnOther; day++)
            Visit(lap.Driver, day);
        Visit(desk.Driver, 9);
        Assert.Equal(gifts, Visit(lap.Driver, 10));
        Assert.Equal(gifts, Visit(desk.Driver, 11));
        Directory.Delete(shared, true);
    }

    /// <summary>A closed game can't know what the player does on the other computer: he may not be away, and have today's reward.</summary>
    [Theory]
    [InlineData(1, true)]
    [InlineData(2, false)]
    public void Reminders_promise_nothing_that_may_have_come_on_another_computer(int computers, bool promised)
    {
        var shared = Directory.CreateTempSubdirectory("gridwise-shared-").FullName;
        using Magazine desk = new(FirstDay, "Game_NewDay"),
            lap = new(FirstDay, "Game_NewDay");
        foreach (var computer in new[] { desk.Driver, lap.Driver }.Take(computers))
            Share(computer, shared);
        desk.Driver.Begin(FirstDay.AddDays(1));
        desk.Driver.CollectAll();
        GameSaveManager.tasks.OneAway();
        GameSaveManager.Stats.ConsecutiveDailyRewards = 2;
        var reminders = Enumerable.Range(0, 20).SelectMany(static _ => ReminderSchedule.Make(GameSaveManager.TimeNow())).ToList();
        foreach (var promise in new[] { "welcome back bonus", "claim it", "1 challenge away" })
            Assert.Equal((promise, promised), (promise, reminders.Exists(reminder => (reminder.title + reminder.body).Contains(promise))));
        Directory.Delete(shared, true);
    }

    /// <summary>The game only knows whether the player was away after the other computers were checked.</summary>
    [Fact]
    public void Who_closes_the_game_before_he_could_be_welcomed_is_welcomed_next_time()
    {
        using var magazine = new Magazine(FirstDay, "Game_NewDay");
        var desk = magazine.Driver;
        desk.Close();
        Visit(desk, 0);
        desk.Begin(FirstDay.AddDays(8));
        desk.StepUntil(static () => LoadGridwise.GamePlaying, 20, "the start of play");
        GameSaveManager.Stats.ShownDailyReward();
        desk.Close();
        foreach (var day in new[] { 9, 10, 15, 16, 17 })
            Assert.Equal((day, 1), (day, Visit(desk, day)));
    }

    private static void Share(Driver computer, string folder)
    {
        computer.World.Enter();
        CloudSaveManager.SharedFolder = folder;
        computer.Close();
        Visit(computer, 0);
    }

    /// <returns>The number of welcome gifts paid so far.</returns>
    private static int Visit(Driver computer, int day)
    {
        computer.Begin(FirstDay.AddDays(day));
        computer.CollectAll();
        var paid = Transactions.local_transaction_list.Count(static line => line.StartsWith("pI;dgift;iback", StringComparison.Ordinal));
        computer.Close();
        return paid;
    }
}
