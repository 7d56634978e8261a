using Gridwise.Player.Save;
using Gridwise.Player.Wallet;
using Gridwise.Rules;

namespace Gridwise.Game.Tests.Save;

/// <summary>A process of its own that solves one puzzle after the other and hands each on to the player's other computer. Somebody kills it.</summary>
internal static class Commuter
{
    public const string Word = "commute-until-killed";

    /// <summary>What each puzzle brings: a reward, and a price for help.</summary>
    public const int Gain = Reward - Price;

    private const int Reward = 10, Price = 3, FramesAPuzzle = 40;

    /// <summary>Tells of each puzzle as soon as it is on the disk.</summary>
    public static int Play(string folder, int seed)
    {
        using var driver = SavedGame.Start(folder, seed);
        for (var id = seed * 1000; ; id++)
        {
            GameSaveManager.instance!.SaveGameData(PuzzleType.Sudoku, id, null, 3, 60, true, true);
            Transactions.Awarded_PuzzleCompleted(Reward, 0, 0, PuzzleType.Sudoku, id, 0);
            Transactions.Spent_HelperUsed(Transactions.Helper.SolveCell, Price, PuzzleType.Sudoku, id);
            for (var frame = 0; frame < FramesAPuzzle; frame++) driver.Step();
            driver.World.Preferences.Finish();
            Console.WriteLine(id);
        }
    }
}
