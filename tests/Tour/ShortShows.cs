/*
 * Drives one simulated player through the points where a rewarded video pays: opening a puzzle,
 * doubling a reward, filling the purse and starting a puzzle easier. The test hands Walk to
 * Player.Walk, and Walk calls Watch after the presses that start a video. Watch returns once the
 * video has ended and ShowsWait holds again, so the next press finds a video loaded. The steps
 * share one save, so their order matters: balances are read before a video and compared after it.
 */
using Gridwise.Adverts;
using Gridwise.AppFrame;
using Gridwise.Engine;
using Gridwise.Pages;
using Gridwise.Player.Content;
using Gridwise.Player.Save;
using Gridwise.Player.Wallet;
using Gridwise.Rules;

namespace Gridwise.Tour;

/// <summary>Watches a video at each place that offers one as payment.</summary>
public sealed class ShortShows
{
    [Fact]
    public void A_show_fills_the_purse_opens_a_puzzle_starts_it_easier_and_repeats_a_reward() => Player.Walk(new DateTime(2026, 12, 23, 8, 0, 0), Walk);

    private static void Walk(Player player)
    {
        player.LeaveIntroduction();
        player.Driver.StepUntil(ShowsWait, 60, "shows to be ready");
        ManageIssues.instance!.FindToday(out var issue, out var page);
        player.GoTo(issue!, page);
        // The pattern also fails while the screen instance is null, so this waits for the page to
        // exist as well as for its banner to go.
        player.Driver.StepUntil(() => DailyPageScreen.instance is { IsHOTPActive: false }, 10, "the banner to go");
        player.Driver.StepSeconds(4);

        player.Look("a puzzle for a show");
        // Single throws unless exactly one tile on this page carries the Show badge, so the walk's
        // date must lead to such a page.
        var tile = player.Driver.FindAll<Puzzle_Panel>().Single(static tile => tile.Badge == TileBadge.Show);
        var tokens = GameSaveManager.Tokens;
        player.Driver.Press(tile);
        player.Driver.StepSeconds(1);
        player.Look("for a show or for tokens");
        player.Press("Watch a video to play");
        Watch(player, "show");
        player.Press("Easy");
        player.WaitFor(GameState.STATE.ShowingPuzzle);
        // An unchanged balance shows that the video, not tokens, opened the puzzle.
        Assert.Equal(tokens, GameSaveManager.Tokens);

        player.Finish();
        player.WaitFor(GameState.STATE.ShowingPuzzleComplete);
        player.Driver.StepSeconds(6);
        player.Look("the same again");
        // Both amounts are read before the video, because collecting changes them. The purse must
        // then grow by the reward twice.
        var (purse, reward) = (Money.Purse, Money.Uncollected);
        player.Press("Watch video for 2x reward");
        Watch(player, null);
        player.Look("twice the reward");
        Assert.Equal(purse + reward + reward, Money.Purse);
        player.GoOn(null);

        // Each pair holds the expected gain in coins and in tokens. From 340 coins and 7 tokens,
        // the coin round must end at 440 and 7.
        foreach (var (currency, expected) in new[] { ("coin", (100, 0)), ("token", (0, 5)) })
        {
            var before = (GameSaveManager.Coins, GameSaveManager.Tokens);
            player.Press(currency);
            // The panel opens at the page that was last open, so a second click selects the right one.
            player.Press(currency);
            player.Look($"{currency}s for a show");
            player.Press("Watch a video");
            Watch(player, null);
            Assert.Equal((before.Coins + expected.Item1, before.Tokens + expected.Item2), (GameSaveManager.Coins, GameSaveManager.Tokens));
            player.Driver.StepSeconds(2);
            player.Look($"{currency}s in the purse");
            player.Driver.Press(Key.Escape);
            player.Driver.StepSeconds(1);
        }

        // Leaves exactly 1 token and 10 coins, too little for the priced tile. With 12 tokens, 11
        // are spent.
        GameSaveManager.spend_Tokens(GameSaveManager.Tokens - 1);
        GameSaveManager.spend_Coins(GameSaveManager.Coins - 10);
        player.Driver.Press(player.Driver.FindAll<Puzzle_Panel>().First(static tile => tile.Badge == TileBadge.Price));
        player.Driver.StepSeconds(1);
        player.Look("tokens are missing");
        // Repeats the search used for the press, so it finds the same tile only while that tile
        // still has its Price badge, before the video opens the puzzle.
        var type = player.Driver.FindAll<Puzzle_Panel>().First(static tile => tile.Badge == TileBadge.Price).PuzzleType;
        // Easy now counts as used for this kind of puzzle, and pressing it below starts a second
        // video. The first puzzle of the walk began on Easy without one.
        GameSaveManager.UsedDifficulty(type, PuzzleDifficulty.Easy);
        player.Press("Watch a video to play");
        Watch(player, null);
        player.Driver.StepSeconds(1);
        player.Look("an easier start for a show");
        player.Press("Easy");
        Watch(player, null);
        player.WaitFor(GameState.STATE.ShowingPuzzle);
        Assert.Equal(10, GameSaveManager.Coins);
        player.Driver.StepSeconds(2);
        player.Look("in the puzzle");
    }

    /// <summary>Whether every place has its next video ready, since a video may lead to a question that offers another.</summary>
    private static bool ShowsWait() => ALM.Instance!.Banks.Any(static bank => bank.Units.Count > 0 && bank.Units.All(static unit => unit.Advert is not null));

    /// <summary>Watches a video to its end, and takes a screenshot of each of its three scenes.</summary>
    private static void Watch(Player player, string? stop)
    {
        Assert.True(VelmoraRewardedVideo.Instance!.IsPlaying);
        // The seconds pass before each picture, so the scenes are taken 2, 6 and 10 seconds in. A
        // null stop skips the pictures but keeps the waiting.
        foreach (var (scene, seconds) in new[] { ("cover", 2), ("puzzles", 4), ("look", 4) })
        {
            player.Driver.StepSeconds(seconds);
            if (stop is not null)
                player.Look($"{stop}, {scene}");
        }
        player.Driver.StepUntil(static () => !VelmoraRewardedVideo.Instance!.IsPlaying, 4, "the show to end");
        // One bank is enough here, if it has units and each of them holds an advert. A bank
        // without units doesn't count.
        player.Driver.StepUntil(ShowsWait, 60, "the next shows to be ready");
        player.Driver.StepSeconds(1);
    }
}
