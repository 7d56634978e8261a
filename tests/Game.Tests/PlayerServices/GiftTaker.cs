using Gridwise.AppFrame;
using Gridwise.Engine.Testing;
using Gridwise.Platform;
using Gridwise.PlayerServices;
using Gridwise.Save;
using Gridwise.Scenes;

namespace Gridwise.Game.Tests.PlayerServices;

/// <summary>A process of its own that takes each gift it is given, and tells when it presses. Somebody kills it.</summary>
internal static class GiftTaker
{
    public const string Word = "take-gifts-until-killed", Press = "press", Done = "done";

    public static int Play(string folder)
    {
        AllScenes.Register();
        using var driver = new Driver(new DriverOptions { DataFolder = folder, Start = static world => world.LoadScene("Game") });
        driver.StepUntil(static () => LoadGridwise.GamePlaying && Firebase_Auth.SignedIn, 20, "the start of play");
        while (true)
        {
            HelpshiftAssistant.Instance!.Look();
            for (var i = 0; i < 20; i++)
            {
                driver.Step();
                Thread.Sleep(1);
            }
            if (PopupController.Instance!.GetActive() is HelpshiftGiftedPopup && !HelpshiftGiftedPopup.instance!.Motion.IsPlaying)
            {
                Console.WriteLine(Press);
                driver.Press("Collect");
            }
            else if (driver.World.Preferences.Keys.Where(static key => key.EndsWith("HelpDesk", StringComparison.Ordinal)).Select(key => driver.World.Preferences.GetString(key)).FirstOrDefault() is { } desk)
            {
                var at = desk.IndexOf(Gifting.Folder, StringComparison.Ordinal);
                if (at < 0) Console.WriteLine($"{Done} {GameSaveManager.Coins}");
                else if (GameState.CanProcessPayload()) Actions.Process("open.gift", string.Concat(desk[(at + Gifting.Folder.Length)..].TakeWhile(char.IsAsciiDigit)));
            }
        }
    }
}
