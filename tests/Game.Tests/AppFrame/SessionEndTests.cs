using Gridwise.AppFrame;
using Gridwise.Engine;
using Gridwise.Game.Tests.Pages;
using Gridwise.Player.PlayerServices;
using Gridwise.Player.Save;

namespace Gridwise.Game.Tests.AppFrame;

/// <summary>How a session ended stands in the log that goes along with a letter. What is in another account's purse doesn't.</summary>
public sealed class SessionEndTests
{
    [Fact]
    public void The_next_session_tells_the_help_desk_how_the_last_one_ended()
    {
        using var magazine = new Magazine();
        var driver = magazine.Driver;
        Assert.Null(Begin(""));
        // Nobody answers there.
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

        // Starts anew, and gives what the log says of the session before.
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
}
