using System.Globalization;
using Gridwise.AppFrame;
using Gridwise.Content;
using Gridwise.Engine;
using Gridwise.Engine.Testing;
using Gridwise.Scenes;

namespace Gridwise.Tour;

/// <summary>One road through the whole game, as a newcomer walks it. Pictures of its stops go into the folder named by GRIDWISE_SHOTS.</summary>
public sealed class FirstMorning
{
    private static readonly string? Shots = Environment.GetEnvironmentVariable("GRIDWISE_SHOTS");

    private int stops;

    [Fact]
    public void Everything_works_together()
    {
        using var driver = new Driver(new DriverOptions { Date = new DateTime(2026, 12, 23, 8, 0, 0), Start = Start });
        Stop(driver, "start");
        driver.StepUntil(() => driver.TryFind("Let's play") is not null, 30, "the welcome");
        driver.StepSeconds(0.5);
        Stop(driver, "welcome");
        driver.Press("Let's play");
        var player = new Player(driver);
        player.WaitFor(GameState.STATE.ShowingDailyPage);
        Stop(driver, "introduction");
        player.Open(PuzzleType.Sudoku, name => Stop(driver, name));
        player.FillSudoku(1);
        Stop(driver, "almost solved");
        player.FillSudoku();
        Stop(driver, "solved");
        player.WaitFor(GameState.STATE.ShowingPuzzleComplete);
        driver.StepSeconds(3);
        Stop(driver, "reward");
        driver.AssertNoErrors();
    }

    private static void Start(World world)
    {
        AllScenes.Register();
        world.LoadScene("Game");
    }

    private void Stop(Driver driver, string name)
    {
        stops++;
        if (Shots is not null) driver.Shot(Path.Combine(Shots, string.Create(CultureInfo.InvariantCulture, $"{stops:00} {name}.png")));
    }
}
