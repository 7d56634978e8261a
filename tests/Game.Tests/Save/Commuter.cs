using Gridwise.Player.Save;
using Gridwise.Player.Wallet;
using Gridwise.Rules;

namespace Gridwise.Game.Tests.Save;

/// <summary>A separate process that solves one puzzle after the other, and sends each to the player's other computer. The test kills it.</summary>
internal static class Commuter
{
    public const string Word = "commute-until-killed";

    /// <summary>The change of the balance for each puzzle: a reward, minus the price of a helper.</summary>
    public const int Gain = Reward - Price;

    private const int Reward = 10;
    private const int Price = 3;
    private const int FramesAPuzzle = 40;

    /// <summary>Reports each puzzle as soon as it is written to disk.</summary>
    public static int Play(string folder, int seed)
    {
        using var driver = SavedGame.Start(folder, seed);
        for (var id = seed * 1000; ; id++)
        {
            GameSaveManager.instance!.SaveGameData(PuzzleType.Sudoku, id, null, 3, 60, true, true);
            Transactions.Awarded_PuzzleCompleted(Reward, 0, 0, PuzzleType.Sudoku, id, 0);
            Transactions.Spent_HelperUsed(Transactions.Helper.SolveCell, Price, PuzzleType.Sudoku, id);
            for (var frame = 0; frame < FramesAPuzzle; frame++)
                driver.Step();
            driver.World.Preferences.Finish();
            Console.WriteLine(id);
        }
    }
}
