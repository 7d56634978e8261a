using System.Numerics;
using System.Text.Json;
using Gridwise.Adverts;
using Gridwise.AppFrame;
using Gridwise.Engine;
using Gridwise.Engine.Testing;
using Gridwise.Game.Tests.Pages;
using Gridwise.Pages;
using Gridwise.Player.Configuration;
using Gridwise.Player.Save;
using Gridwise.Player.Wallet;
using Gridwise.Puzzles.Framework;
using Gridwise.Puzzles.Sudoku;
using Gridwise.Rules;
using Gridwise.Ui;
using Gridwise.Ui.Popups;
using Gridwise.Wallet;

namespace Gridwise.Game.Tests.Wallet;

/// <summary>A player performs random actions for weeks. Every change of the balances must be in the ledger.</summary>
public sealed class LedgerTests : IDisposable
{
    /// <summary>With fewer tokens, the player can hardly buy anything.</summary>
    private const int EnoughTokens = 10;

    /// <summary>The player goes on until everything has occurred, which needs some luck, but not for ever.</summary>
    private const int FewestSteps = 2_500;
    private const int MostSteps = 25_000;

    private readonly Magazine magazine = new(null, "Game_NewDay");
    private readonly Random random = new(13);
    private readonly HashSet<Transactions.trans_type> seen = [];
    private List<string> ledger = [];
    private (int Coins, int Tokens) unexplained;

    /// <summary>Issues that were begun aren't advertised any more.</summary>
    private bool readsSpecial;

    private Driver Driver => magazine.Driver;

    public void Dispose() => magazine.Dispose();

    [Fact]
    public void Every_change_of_the_purse_is_in_the_ledger()
    {
        // Everything that a player can earn or spend.
        HashSet<Transactions.trans_type> missing =
        [
            Transactions.trans_type.Used_Helper,
            Transactions.trans_type.Unlocked_Puzzle,
            Transactions.trans_type.Replay_Puzzle,
            Transactions.trans_type.Used_SpeedPlay,
            Transactions.trans_type.Completed_Puzzle,
            Transactions.trans_type.Reward_Achievement,
            Transactions.trans_type.Completed_Page,
            Transactions.trans_type.Completed_Issue,
            Transactions.trans_type.Daily_Reward,
            Transactions.trans_type.Used_BonusCard,
            Transactions.trans_type.Purchase,
            Transactions.trans_type.Completed_Puzzle_Xtra,
        ];
        Magazine.PayLevels("30.5");
        OfferShows();
        unexplained = Purse;
        for (var step = 0; step < FewestSteps || missing.Count > 0 && step < MostSteps; step++)
        {
            readsSpecial = step > 1500;
            var what = DoSomething();
            Driver.StepSeconds(random.Next(4) * 0.3);
            Compare(step, what);
            missing.ExceptWith(seen);
        }
        Driver.AssertNoErrors();
        Assert.Empty(missing);
    }

    /// <summary>The balances, including rewards that aren't collected yet.</summary>
    private static (int Coins, int Tokens) Purse => (GameSaveManager.Coins + Money.Uncollected.Coins, GameSaveManager.Tokens + Money.Uncollected.Tokens);

    private void Compare(int step, string what)
    {
        var now = Transactions.local_transaction_list.ToList();
        // Entries that the ledger has dropped since are still counted.
        var dropped = Sum(DroppedLines(ledger, now));
        unexplained = (unexplained.Coins + dropped.Coins, unexplained.Tokens + dropped.Tokens);
        ledger = now;
        seen.UnionWith(ledger.Select(line => new Transactions.transaction_to_process(line).type));
        var (coins, tokens) = Sum(ledger);
        Assert.True(
            Purse == (unexplained.Coins + coins, unexplained.Tokens + tokens),
            $"Step {step}, {what}: the purse holds {Purse}, the ledger explains {unexplained} and {(coins, tokens)}.\n{string.Join('\n', ledger.TakeLast(5))}"
        );
    }

    private static IEnumerable<string> DroppedLines(List<string> before, List<string> now)
    {
        var dropped = false;
        foreach (var line in before)
        {
            if (line.StartsWith("nD;", StringComparison.Ordinal))
                dropped = !now.Contains(line);
            if (dropped)
                yield return line;
        }
    }

    private static (int Coins, int Tokens) Sum(IEnumerable<string> lines)
    {
        var read = lines.Select(line => new Transactions.transaction_to_process(line)).ToList();
        return (read.Sum(line => line.coins), read.Sum(line => line.tokens));
    }

    private string DoSomething()
    {
        if (VelmoraRewardedVideo.Instance is { IsPlaying: true })
        {
            if (random.Next(4) == 0)
                Driver.Press(Key.Escape);
            Driver.StepSeconds(13);
            return "show";
        }
        switch (random.Next(100))
        {
            case 0:
                Driver.World.Clock.Date += TimeSpan.FromHours(random.Next(12, 40));
                Driver.StepSeconds(11);
                return "another day";
            case 1:
                Driver.Close();
                return Begin("closed");
            case 2:
                Driver.StepSeconds(6);
                Driver.Kill();
                return Begin("killed");
            case 3:
                CurrencyPanel.instance!.storePanel.watchVideo_Coins();
                return "a show for coins";
            case < 8:
                GameSaveManager.rewards.ActiveGiftcardReward(GameSaveManager.rewards.GetGiftcardReward());
                return "bonus card";
        }
        if (Layers.Top?.Place is PopupController)
            return PressOneOf(
                Driver.FindAll<PopupHandler>().SelectMany(popup => Driver.FindAll<Button>().Where(button => button.Node.GetAbove<PopupHandler>() == popup)),
                "popup"
            );
        switch (GameState.currentState)
        {
            case GameState.STATE.ShowingHUB when !Driver.World.Input.IsClosed:
                if (readsSpecial && random.Next(3) == 0)
                    magazine.Open(Magazine.Special, random.Next(2));
                else
                    magazine.Open(Magazine.Month, random.Next(Magazine.PagesAMonth));
                return "page";
            case GameState.STATE.ShowingDailyPage when Magazine.Screen.totallyVisible:
                if (GameSaveManager.Tokens < EnoughTokens)
                {
                    GameSaveManager.rewards.ActiveGiftcardReward("TOKEN.50");
                    return "token card";
                }
                return PressOneOf(Driver.FindAll<Puzzle_Panel>().Where(tile => tile.PuzzleType == PuzzleType.Sudoku), "tile");
            case GameState.STATE.ShowingPuzzle when Driver.TryFind("Use it") is not null:
                Driver.Press("Use it");
                return "helper agreed to";
            case GameState.STATE.ShowingPuzzle when random.Next(3) == 0:
                return PressOneOf(Driver.FindAll<HelpButton>().Select(helper => helper.Button), "helper");
            case GameState.STATE.ShowingPuzzle when Driver.FindAll<SudokuBoard>("Board").FirstOrDefault() is { } board:
                Driver.Press(board.Rect.ToCanvas(new Vector2(board.Rect.LocalMax.X, board.Rect.LocalMin.Y) + new Vector2(-100, 100)));
                Driver.Type("1");
                return "last digit";
            case GameState.STATE.ShowingPuzzleComplete when random.Next(2) == 0:
                return PressOneOf(Driver.FindAll<Button>("Again"), "reward");
            case GameState.STATE.ShowingPuzzleComplete:
                Driver.Press(Driver.TryFind("Collect") is { } collect ? collect.Centre : new Vector2(700, 1940));
                return "reward";
            default:
                Driver.StepSeconds(0.5);
                return $"waits at {GameState.currentState}";
        }
    }

    /// <summary>Offers adverts, even though this player has many coins.</summary>
    private static void OfferShows()
    {
        Magazine.Advertise();
        GameConfigData.Instance.Set("puzzlecomplete_watch_ads_reward", JsonSerializer.SerializeToElement("""{"currency_max_coins":1000000}"""));
    }

    private string Begin(string what)
    {
        Driver.Begin();
        Driver.StepUntil(() => LoadGridwise.GamePlaying, 20, "the start of play");
        OfferShows();
        return what;
    }

    private string PressOneOf(IEnumerable<Component> choices, string what)
    {
        var all = choices.Where(choice => Driver.World.Pointers.IsReachable(choice.Node)).ToList();
        if (all.Count == 0)
        {
            Driver.StepSeconds(0.3);
            return $"no {what}";
        }
        var chosen = all[random.Next(all.Count)];
        Driver.Press(chosen);
        return $"{what} {chosen.Name}";
    }
}
