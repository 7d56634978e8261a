using Gridwise.Game.Tests.Save;
using Gridwise.Player.Save;
using Gridwise.Wallet;

namespace Gridwise.Game.Tests.Wallet;

public class GiftsTests
{
    /// <summary>Two computers without a connection collect the same gift, one of them twice.</summary>
    [Fact]
    public void An_occasion_pays_once_on_all_computers()
    {
        using var desk = SavedGame.Start();
        using var lap = SavedGame.Start();
        var shared = Directory.CreateDirectory(Path.Combine(desk.Folder, "shared")).FullName;
        foreach (var computer in new[] { desk, lap })
        {
            computer.World.Enter();
            CloudSaveManager.SharedFolder = shared;
            computer.Close();
        }
        desk.Begin();
        lap.Begin();
        foreach (var computer in new[] { desk, lap })
        {
            computer.World.Enter();
            Assert.True(Gifts.Pay("sorry; and thanks", ["FH.15", "COIN.99999"], 150, -3));
            Assert.False(Gifts.Pay("sorry; and thanks", ["FH.15"], 150));
            Assert.False(Gifts.Pay("a mistake", ["WHAT.7"], int.MaxValue));
            Assert.True(Gifts.Pay(computer == desk ? "for the desk" : "for the lap", [], 10));
            SavedGame.Leave(computer);
        }
        foreach (var computer in new[] { desk, lap, desk })
        {
            computer.Begin();
            Assert.Equal((770, 100, "FH.15"), (GameSaveManager.Coins, GameSaveManager.Tokens, GameSaveManager.rewards.GetAvailableSaveData()));
            computer.AssertNoErrors();
            computer.Close();
        }
    }
}
