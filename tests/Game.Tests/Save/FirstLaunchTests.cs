using Gridwise.Engine.Testing;
using Gridwise.Player.Configuration;
using Gridwise.Player.Save;
using Gridwise.Scenes;

namespace Gridwise.Game.Tests.Save;

/// <summary>The player's first days and test groups are part of the save, whichever computer stored them first.</summary>
public sealed class FirstLaunchTests
{
    private static readonly DateTime First = new(2026, 10, 1, 9, 0, 0);
    private static readonly DateTime Second = new(2026, 10, 21, 9, 1, 1);
    private static readonly DateTime Together = new(2026, 11, 10, 9, 0, 0);

    /// <param name="apart">The number of days on which the second computer was used before both were connected. The first one was used on 12.</param>
    /// <param name="days">The expected number of days. Days on which both were used count once, but only the last ten are known.</param>
    [Theory, InlineData(1, 14), InlineData(3, 16), InlineData(15, 16)]
    public void All_computers_of_a_player_tell_the_same_days_and_groups(int apart, int days)
    {
        AllScenes.Register();
        using var place = new SharedFolder();
        using Driver desk = Start(First),
            lap = Start(Second);
        Assert.Equal((false, 2), (ABTesting.Instance.isA, SegmentTesting.Instance.Of(10)));
        foreach (var (computer, first, count) in new[] { (desk, First, 12), (lap, Second, apart) })
        {
            computer.World.Enter();
            computer.Close();
            for (var day = 1; day < count; day++)
                Play(computer, first.AddDays(day));
            computer.Begin(Together);
            place.Join(computer);
        }

        for (var hour = 1; hour < 4; hour++)
            foreach (var computer in new[] { lap, desk })
                Play(computer, Together.AddHours(hour));
        foreach (var computer in new[] { desk, lap })
        {
            computer.Begin();
            Assert.Equal(
                (First.Date, days, true, 1),
                (AppHistory.Instance.GetFirstLaunch().Date, AppHistory.Instance.GetDay(), ABTesting.Instance.isA, SegmentTesting.Instance.Of(10))
            );
            computer.Close();
        }
    }

    private static void Play(Driver computer, DateTime date)
    {
        computer.Begin(date);
        SavedGame.HandOn(computer);
        computer.AssertNoErrors();
        computer.Close();
    }

    private static Driver Start(DateTime date) =>
        new(
            new DriverOptions
            {
                Date = date,
                Start = static world =>
                {
                    // As in the game, create these before the save is read.
                    CloudSaveManager.Initialize(false);
                    world.Root.Add<AppHistory>();
                    world.Root.Add<ABTesting>();
                    world.Root.Add<SegmentTesting>();
                    SavedGame.Load(world);
                },
            }
        );
}
