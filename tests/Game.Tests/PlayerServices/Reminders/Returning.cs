using Gridwise.AppFrame;
using Gridwise.Engine.Testing;
using Gridwise.Player.Save;

namespace Gridwise.Game.Tests.PlayerServices.Reminders;

internal static class Returning
{
    /// <summary>Collects the daily reward, and everything else offered at the start.</summary>
    public static void CollectAll(this Driver driver, int most = 3)
    {
        driver.StepUntil(
            () => LoadGridwise.GamePlaying && CloudSaveManager.FirstAnswer.IsCompleted && CloudSaveManager.News.Count == 0,
            20,
            "the start of play, and what the other computers tell"
        );
        for (driver.StepSeconds(2); most > 0 && driver.TryFind("Collect") is not null; most--)
        {
            driver.Press("Collect");
            driver.StepSeconds(4);
        }
    }
}
