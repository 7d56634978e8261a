/*
 * Plays through the token wallet and the coin display by pressing controls and stepping simulated
 * time. Three tests open the same magazine page and press its Sudoku tile, with too few tokens,
 * one too few, or an untouched balance; the last shows only a purse row. The results are read from
 * static game state and from the labels on screen, so time must be stepped after a press before
 * the next screen is examined.
 */
using Gridwise.AppFrame;
using Gridwise.Engine.Testing;
using Gridwise.Game.Tests.Pages;
using Gridwise.Player.Save;
using Gridwise.Player.Wallet;
using Gridwise.Rules;
using Gridwise.Scenes.Pieces;
using Gridwise.Wallet;

namespace Gridwise.Game.Tests.Wallet;

public class WalletTests
{
    [Fact]
    public void Who_is_short_of_tokens_is_led_to_the_suggestions()
    {
        using var magazine = new Magazine();
        var driver = magazine.Driver;
        magazine.Open(Magazine.Month, 4);
        // Leaves exactly 2 tokens whatever the starting balance was, which must be less than the
        // tile costs.
        GameSaveManager.spend_Tokens(GameSaveManager.Tokens - 2);
        driver.StepSeconds(2);
        driver.Press(Magazine.Tile(PuzzleType.Sudoku));
        driver.StepSeconds(1);
        driver.Press("Get tokens");
        driver.StepSeconds(1);
        var wallet = CurrencyPanel.instance!;
        Assert.True(wallet.IsOpen && wallet.TokensTab.Chosen);
        // Four seconds have been stepped since the spending, so a countdown from five minutes is
        // near 04:56. The pattern tolerates 04:50 to 04:59.
        Assert.Matches("^04:5[0-9]$", wallet.Countdown.Time.Value);

        driver.Press("See suggestions");
        driver.StepUntil(() => GameState.currentState == GameState.STATE.ShowingHUB, 5, "the home screen");
        driver.StepSeconds(1);
        Assert.False(wallet.IsOpen);
        Assert.True(ScreenTransitions.instance!.screen_HUB!.panel_Challenges.PanelOpened);
        driver.AssertNoErrors();
    }

    [Fact]
    public void Who_waits_for_a_free_token_can_pay_with_it()
    {
        using var magazine = new Magazine();
        var driver = magazine.Driver;
        magazine.Open(Magazine.Month, 4);
        var tile = Magazine.Tile(PuzzleType.Sudoku);
        // Leaves one token less than the price, so that a single free token is enough. At a price
        // of 5, 4 remain.
        GameSaveManager.spend_Tokens(GameSaveManager.Tokens - tile.TokensToPlay + 1);
        driver.StepSeconds(2);
        driver.Press(tile);
        driver.StepSeconds(1);
        Assert.NotNull(driver.TryFind("Get tokens"));
        // Jumps over the waiting time. The tile isn't pressed again, so the open panel itself must
        // switch to "Play for".
        driver.World.Clock.Date += TimeSpan.FromMinutes(5);
        driver.StepSeconds(2);
        driver.Press("Play for");
        driver.StepSeconds(1);
        driver.Press("Hard");
        driver.StepUntil(() => GameState.currentState == GameState.STATE.ShowingPuzzle, 5, "the game");
        driver.AssertNoErrors();
    }

    [Fact]
    public void A_double_click_on_a_difficulty_pays_once()
    {
        using var magazine = new Magazine();
        var driver = magazine.Driver;
        magazine.Open(Magazine.Month, 4);
        driver.Press(Magazine.Tile(PuzzleType.Sudoku));
        driver.StepSeconds(1);
        driver.Press("Play for");
        driver.StepSeconds(1);
        // Keeping the position lets the second press hit the same spot without finding the button
        // again.
        var place = driver.Find("Easy").Centre;
        driver.Press(place);
        driver.Press(place);
        Assert.Single(Transactions.local_transaction_list, static line => line.StartsWith("sSP;", StringComparison.Ordinal));
        driver.StepUntil(() => GameState.currentState == GameState.STATE.ShowingPuzzle, 5, "the game");
        driver.AssertNoErrors();
    }

    /// <summary>The displayed balance counts up while the coins are still flying. Changes in between must be included.</summary>
    [Fact]
    public void The_purse_counts_up_to_the_balance()
    {
        using var driver = new Driver(static world => world.Show(PurseScene()));
        var shown = driver.Find<Purse>().Coins;
        shown.ChangeValue(false, 1000);
        Assert.Equal("1,000", shown.Label.Value);
        shown.ChangeValue(true, 1100);
        driver.StepSeconds(0.4);
        Assert.Equal("1,000", shown.Label.Value);
        driver.StepSeconds(0.4);
        // The comma is removed because int.Parse accepts no thousands separators by default.
        Assert.InRange(int.Parse(shown.Label.Value.Replace(",", "", StringComparison.Ordinal), System.Globalization.CultureInfo.InvariantCulture), 1001, 1099);
        // A new change ends the running count at its target, 1,100, and then counts on to 1,101.
        shown.ChangeValue(true, 1101);
        Assert.Equal("1,100", shown.Label.Value);
        driver.StepSeconds(0.6);
        Assert.Equal("1,101", shown.Label.Value);
    }

    private static Engine.Node PurseScene()
    {
        var scene = Engine.Node.Filling("Scene");
        PurseRow.Build(scene, 0, 0);
        return scene;
    }
}
