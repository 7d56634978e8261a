using System.Diagnostics;
using Gridwise.AppFrame;
using Gridwise.Engine.Testing;
using Gridwise.Platform;
using Gridwise.Player.PlayerServices;
using Gridwise.Player.Save;
using Gridwise.PlayerServices;
using Gridwise.Scenes;
using Gridwise.Ui.Popups;
using Gridwise.Wallet;

namespace Gridwise.Game.Tests.PlayerServices;

/// <summary>A separate process that collects every gift, and reports each click. The test kills it.</summary>
internal static class GiftTaker
{
    public const string Word = "take-gifts-until-killed";
    public const string Press = "press";
    public const string Done = "done";

    public static int Play(string folder)
    {
        AllScenes.Register();
        using var driver = new Driver(new DriverOptions { DataFolder = folder, Start = static world => world.LoadScene("Game") });
        driver.StepUntil(static () => LoadGridwise.GamePlaying && Firebase_Auth.SignedIn, 20, "the start of play");
        for (var begun = Stopwatch.StartNew(); begun.Elapsed < TimeSpan.FromMinutes(2); )
        {
            HelpshiftAssistant.Instance!.Look();
            driver.Step(20);
            if (PopupController.Instance!.GetActive() is HelpshiftGiftedPopup && !HelpshiftGiftedPopup.instance!.Motion.IsPlaying)
            {
                Console.WriteLine(Press);
                driver.Press("Collect");
            }
            else if (
                driver
                    .World.Preferences.Keys.Where(static key => key.StartsWith("HelpDesk.", StringComparison.Ordinal))
                    .Select(key => driver.World.Preferences.GetString(key))
                    .FirstOrDefault() is
                { } desk
            )
            {
                var gifts = desk.Split(Gifting.Folder).Skip(1).Select(static rest => int.Parse(string.Concat(rest.TakeWhile(char.IsAsciiDigit)))).ToList();
                if (gifts.Count == 0)
                    Console.WriteLine($"{Done} {GameSaveManager.Coins}");
                else if (gifts.Find(static gift => !Gifts.IsPaid(Gifts.OccasionOf(gift))) is > 0 and var next && GameState.CanProcessPayload())
                    Gifts.Redeem(next);
            }
        }
        return 1;
    }
}
