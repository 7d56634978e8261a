using Gridwise.Player.Save;
using Gridwise.Player.Wallet;
using Gridwise.Rules;

namespace Gridwise.Game.Tests.Save;

/// <summary>The player's possible actions.</summary>
internal sealed partial class RandomWeeks
{
    private const int Hideable = 3;
    private const int HelpInLong = 20;
    private const int WordInLong = 3;
    private const int GuestPuzzles = 100_000;

    /// <summary>All actions so far, with the mark that each leaves in the save, and its effect on the balances.
    /// The same action on two computers counts once.</summary>
    private Dictionary<string, (int Coins, int Tokens, int Solved)> done = [];

    /// <summary>The same of the other player: the guest's, or while he plays, the owner's.</summary>
    private Dictionary<string, (int Coins, int Tokens, int Solved)> doneByOther = [];

    private readonly HashSet<int> hidden = [];
    private int puzzle;
    private int board;
    private int ink = 1;

    /// <summary>All actions. Each returns its text for the diary, or null if it isn't possible now.
    /// To add one, add it here and call <see cref="Leave"/> in it.</summary>
    private Func<Computer, string?>[] Deeds => [SolveNew, SolveNew, SolveOld, BeHelped, PlayAgain, TakeGift, UseCard, Hide, Splurge];

    private static int CoinsOnCards =>
        Enumerable
            .Range(0, GameSaveManager.rewards.TotalAwardedGiftCards)
            .Sum(static i => BonusCard.Read(GameSaveManager.rewards.GetAwardedGiftCards(i)!)!.Value.Coins);

    /// <summary>Computers without a connection may together have spent more than the player had.
    /// The ledger has an entry for the part that needn't be paid back.</summary>
    private static int LetOff =>
        Transactions
            .local_transaction_list.Where(static line => line.StartsWith("pI;dlet.off;icoins;", StringComparison.Ordinal))
            .Sum(static line => new Transactions.transaction_to_process(line).coins);

    private string? SolveNew(Computer computer) => Solve(++puzzle);

    /// <summary>Another computer may have solved the same puzzle, without a connection.</summary>
    private string? SolveOld(Computer computer) =>
        puzzle > 0 && random.Next(1, puzzle + 1) is var same && !GameSaveManager.instance!.RetreiveCompleted(PuzzleType.Sudoku, same, out _, out _)
            ? Solve(same)
            : null;

    /// <summary>Solves a puzzle. Some need a helper, and pay for a word. That is the same on all computers.</summary>
    private string? Solve(int id)
    {
        var isLong = id % 3 == 0;
        // A deed costs the same on all computers, so whoever can't pay for help doesn't solve the puzzle.
        if (
            isLong
            && !(
                Transactions.Spent_HelperUsed(Transactions.Helper.SolveCell, HelpInLong, PuzzleType.Sudoku, id)
                && Transactions.Awarded_PuzzleReward(WordInLong, 0, PuzzleType.Sudoku, id, 1, false)
            )
        )
            return null;
        SavedGame.Solve(id);
        return Leave($"solves {id}", isLong ? 50 - HelpInLong + WordInLong : 50, 0, id);
    }

    private string? BeHelped(Computer computer) =>
        Transactions.Spent_HelperUsed(Transactions.Helper.SolveCell, 30, PuzzleType.Sudoku, ++puzzle + 10_000) ? Leave($"is helped in {puzzle}", -30, 0) : null;

    private string? PlayAgain(Computer computer) =>
        GameSaveManager.Tokens >= 30 && Transactions.Spent_PuzzleReplayed(2, PuzzleType.Sudoku, random.Next(1, 1000))
            ? Leave($"plays again, number {done.Count}", 0, -2)
            : null;

    /// <summary>Rarely spends a large amount; otherwise there would never be enough.
    /// Not beside an earlier version, which can't handle negative balances.</summary>
    private string? Splurge(Computer computer) =>
        random.Next(4) == 0 && earlier is null && GameSaveManager.Coins >= 500 && Transactions.Purchased("treat", -500, 0)
            ? Leave($"spends 500, number {done.Count}", -500, 0)
            : null;

    private string? TakeGift(Computer computer)
    {
        var gift = random.Next(1, 6);
        // An earlier version counts a gift twice if two computers have taken it and one has used it.
        if (GameSaveManager.HasShownMessage($"GIFT{gift}") || earlier is not null && done.ContainsKey($"takes gift {gift}"))
            return null;
        GameSaveManager.instance!.ShownMessage($"GIFT{gift}");
        GameSaveManager.rewards.StoreGiftcardReward("COIN.250", $"gift{gift}");
        return Leave($"takes gift {gift}", 250, 0);
    }

    private static string? UseCard(Computer computer)
    {
        if (GameSaveManager.rewards.GetAwardedGiftCards(0) is not { } card)
            return null;
        GameSaveManager.rewards.ActiveGiftcardReward(card);
        return $"uses {card}";
    }

    private string Hide(Computer computer)
    {
        var id = random.Next(1, Hideable + 1);
        var hides = !GameSaveManager.IsPuzzleHidden(PuzzleType.Sudoku, id);
        GameSaveManager.RecordHiddenPuzzle(PuzzleType.Sudoku, id, hides);
        if (hides)
            hidden.Add(id);
        else
            hidden.Remove(id);
        return $"{(hides ? "hides" : "brings back")} {id}";
    }

    private void GoOnWithBoard(Computer computer)
    {
        GameSaveManager.instance!.SaveGameData(PuzzleType.Sudoku, Board, [(byte)++board], -2, 5, false, true);
        GameSaveManager.InkColor_Index = ink = random.Next(5);
        Note(computer, $"goes on with board {board}, ink {ink}");
    }

    private string Leave(string deed, int coins, int tokens, int solved = 0)
    {
        GameSaveManager.instance!.ShownMessage(deed);
        done[deed] = (coins, tokens, solved);
        return deed;
    }

    /// <summary>Checks that the balances match the actions that the computer knows of, however few these are.</summary>
    private void CheckPurse(Computer computer)
    {
        var known = done.Where(static deed => GameSaveManager.HasShownMessage(deed.Key)).Select(static deed => deed.Value).ToList();
        var should = (
            GameSaveManager.default_coins + LetOff + known.Sum(static deed => deed.Coins),
            GameSaveManager.default_tokens + known.Sum(static deed => deed.Tokens),
            known.Count(static deed => deed.Solved > 0)
        );
        var solved = done.Values.Count(static deed =>
            deed.Solved > 0 && GameSaveManager.instance!.RetreiveCompleted(PuzzleType.Sudoku, deed.Solved, out _, out _)
        );
        var has = (
            GameSaveManager.Coins + CoinsOnCards,
            GameSaveManager.Tokens,
            solved == GameSaveManager.Stats.PuzzlesCompleted ? solved : -GameSaveManager.Stats.PuzzlesCompleted
        );
        if (doneByOther.Keys.FirstOrDefault(GameSaveManager.HasShownMessage) is { } strange)
            throw new InvalidOperationException($"Computer {computers.IndexOf(computer)} has something of another player in this game: {strange}");
        if (has != should)
            throw new InvalidOperationException(
                $"Computer {computers.IndexOf(computer)} has {has}, and its deeds add up to {should} (coins with cards, tokens, solved). "
                    + $"{string.Join(' ', computer.Game.World.Log.Errors)}"
            );
    }

    private string TellDeeds(Func<string, bool> knows) =>
        string.Join(", ", done.Keys.Where(deed => !knows(deed)).Order(StringComparer.Ordinal)) is { Length: > 0 } missing ? $"all but: {missing}" : "all deeds";

    private static string TellHidden(Func<int, bool> isHidden) => string.Join(' ', Enumerable.Range(1, Hideable).Where(isHidden));
}
