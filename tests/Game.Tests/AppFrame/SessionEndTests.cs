using Gridwise.AppFrame;
using Gridwise.Engine;
using Gridwise.Game.Tests.Pages;
using Gridwise.Player.PlayerServices;
using Gridwise.Player.Save;
using Gridwise.PlayerServices;

namespace Gridwise.Game.Tests.AppFrame;

/// <summary>The log sent to the help desk tells how the last session ended. It doesn't include another account's balances.</summary>
public sealed class SessionEndTests
{
    [Fact]
    public void The_next_session_tells_the_help_desk_how_the_last_one_ended()
    {
        using var magazine = new Magazine();
        var driver = magazine.Driver;
        Assert.Null(Begin(""));
        // There is no server at this address.
        Firebase_App.Address = "http://127.0.0.1:9";
        Begin("");
        magazine.Reach(Place.Game);
        var puzzle = ScreenTransitions.instance!.screenActivePuzzleID;
        Assert.EndsWith($" c={GameSaveManager.Coins} t={GameSaveManager.Tokens} Sudoku {puzzle}", Begin(null));
        Assert.False(SessionEndedStatus.FirebaseAnyStatusDiffers);
        Assert.EndsWith(" in another account", Begin("""{"FirebaseId":"ann","Coins":70000}"""));
        Assert.Equal((true, false), (SessionEndedStatus.FirebaseUserIdDiffers, SessionEndedStatus.FirebaseSignedInStatusDiffers));
        Assert.Null(Begin("""{"Coins":"""));
        driver.AssertNoErrors();

        // Restarts the game, and returns what the log says about the previous session.
        string? Begin(string? note)
        {
            var (told, log) = (Told().Count(), driver.World.Log);
            driver.Close();
            if (note is not null)
            {
                var kept = new Preferences(Path.Combine(driver.Folder, "preferences.json"), log);
                kept.SetString("QVXL-SessionEndStatus", note);
                kept.Save();
                kept.Finish();
            }
            driver.Begin();
            driver.StepUntil(static () => LoadGridwise.GamePlaying, 20, "the start of play");
            driver.StepSeconds(1);
            return Told().Skip(told).LastOrDefault();
        }

        static IEnumerable<string> Told() => HSX.Instance!.Log[HSX.AppEventsKey].Where(static line => line.Contains("Last session", StringComparison.Ordinal));
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_game_that_died_tells_at_the_next_start_where_and_of_what(bool died)
    {
        using var magazine = new Magazine();
        var driver = magazine.Driver;
        magazine.Reach(Place.Game);
        if (died)
        {
            driver.World.Log.Error(Log.Died, new DivideByZeroException());
            driver.Kill();
        }
        else
            driver.Close();
        driver.Begin();
        Firebase_Database.Debugging = true;
        driver.StepUntil(static () => LoadGridwise.GamePlaying, 20, "the start of play");
        // The log is read on another thread.
        if (died)
            driver.StepUntil(IsTold, 20, "the report", 0.1);
        Thread.Sleep(200);
        driver.StepSeconds(1);
        Assert.Equal(died, IsTold());

        bool IsTold() =>
            Path.Combine(driver.Folder, Firebase_Analytics.FileName) is var measured
            && File.Exists(measured)
            && File.ReadLines(measured)
                .Any(static line =>
                    line.Contains("\"DIED\"", StringComparison.Ordinal)
                    && line.Contains("\"LAST_PUZZLE\":\"Sudoku", StringComparison.Ordinal)
                    && line.Contains("DivideByZero", StringComparison.Ordinal)
                );
    }
}
