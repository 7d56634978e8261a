using Gridwise.AppFrame;
using Gridwise.Engine.Testing;
using Gridwise.Player.Save;

namespace Gridwise.Game.Tests.PlayerServices.Reminders;

internal static class Returning
{
    /// <summary>Collects the daily reward, and everything else offered at the start.</summary>
    public static void CollectAll(this Driver driver, int most = 3)
    {
        driver.StepUntil(static () => LoadGridwise.GamePlaying && CloudSaveManager.FirstAnswer.IsCompleted, 20, "the start of play");
        for (driver.StepSeconds(2); ; most--)
        {
            // While a reward is offered, nothing is merged.
            driver.StepUntil(() => CloudSaveManager.News.Count == 0 || IsOffered(), 20, "what the other computers tell", 0.1);
            if (most == 0 || !IsOffered())
                return;
            driver.Press("Collect");
            driver.StepSeconds(4);
        }

        bool IsOffered() => driver.TryFind("Collect") is not null;
    }
}
