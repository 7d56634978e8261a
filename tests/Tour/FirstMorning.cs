/*
 * Follows one player from the first start through the introduction, three kinds of puzzles,
 * several restarts and a month's absence, until the tokens run out. The steps build on each other,
 * as each restart goes on from what was saved before. Each call of Look also checks the log and
 * demands a screen unlike all earlier ones, so a step without visible effect fails. Finally, the
 * measured events must cover what the player did.
 */
using Gridwise.AppFrame;
using Gridwise.Hub;
using Gridwise.Rules;

namespace Gridwise.Tour;

/// <summary>Plays through the whole game as a new player.</summary>
public sealed class FirstMorning
{
    /// <summary>
    /// Both layouts take the same walk. The name passed as the way gives each its own screenshot
    /// folder.
    /// </summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_newcomer_finds_the_way_through_the_whole_magazine(bool isWide) =>
        Player.Walk(new DateTime(2026, 12, 23, 8, 0, 0), Walk, window: isWide ? (1280, 720) : null, way: isWide ? "WideMorning" : "FirstMorning");

    private static void Walk(Player player)
    {
        player.Look("start");
        player.WaitFor(GameState.STATE.ShowingDailyPage);
        player.Look("introduction");

        player.Open(PuzzleType.Sudoku);
        // Leaves one cell open, so the screenshot shows an unsolved board. The next call finds
        // only this cell empty and completes the puzzle.
        player.WriteDigits(1);
        player.Look("Sudoku");
        player.WriteDigits();
        player.Collect("reward");
        player.Look("back on the page");

        player.Press("home");
        player.Look("home is locked yet");
        player.Press("Stop Tutorial");
        player.WaitFor(GameState.STATE.ShowingHUB);
        player.Look("home");
        player.PlayToday("today");
        player.WaitFor(GameState.STATE.ShowingDailyPage);
        player.Look("daily page");

        player.Open(PuzzleType.PictureCross);
        // Draws the first three rows only. The second call passes over filled pixels and draws the
        // rest.
        player.Draw(3);
        player.Look("picture-cross");
        player.Draw();
        player.Collect("picture solved");

        player.Open(PuzzleType.KillerSudoku);
        // Five cells stay open, so there is something left for the helper to solve and for the
        // restart to bring back.
        player.WriteDigits(5);
        player.Press("Solve a square");
        player.Press("Use it");
        player.Look("Killer Sudoku");
        player.CloseAndStartAgain();
        player.Press("Start");
        player.WaitFor(GameState.STATE.ShowingHUB);
        player.Look("home again");
        player.PlayToday();
        player.WaitFor(GameState.STATE.ShowingDailyPage);
        player.Look("the begun board is there");
        // Open would take any puzzle without a reward, but GoOn asks for one in progress, which
        // shows that the begun board was saved.
        player.GoOn(PuzzleType.KillerSudoku);
        player.WriteDigits();
        player.Collect("Killer Sudoku solved");

        // Twenty seconds before midnight, so that the date changes while the game is running.
        player.CloseAndStartAgain(new DateTime(2026, 12, 23, 23, 59, 40));
        player.WaitFor(GameState.STATE.ShowingHUB);
        player.Press("Collect");
        player.Look("after midnight");

        // After a month's absence, the new issue arrives by itself.
        player.CloseAndStartAgain(new DateTime(2027, 2, 3, 7, 0, 0));
        player.Press("Continue");
        player.WaitFor(GameState.STATE.ShowingHUB);
        player.Press("Collect");
        player.Look("welcome back");
        player.Press("Collect");
        // The title on the screen is the sign that the issue has arrived, so no button is pressed
        // for it.
        player.Driver.StepUntil(() => player.Driver.TryFind("February 2027") is not null, 60, "the new issue");
        player.Driver.StepSeconds(2);
        player.Look("a month later");

        player.Press("All issues");
        player.Look("special issues");
        // The pattern also passes over covers that have no issue.
        player.Driver.Press(player.Driver.FindAll<HUBSpecialIssue>().First(cover => cover.issue is { Intro: false, Locked: false }));
        player.Press("Page 01");
        player.WaitFor(GameState.STATE.ShowingDailyPage);
        player.Look("special page");
        // Returns with the offer of tokens still open, which the next steps look at and press.
        player.SpendAllTokens();
        player.Look("no tokens left");
        player.Press("Get tokens");
        player.Look("a way to tokens");

        // Everything that happened must have been measured.
        Vocabulary.HasTold(
            player.Driver,
            "tutorial_begin",
            "tutorial_complete",
            "screen_view",
            "puzzle_unlock",
            "puzzle_start",
            "puzzle_resume",
            "puzzle_helper",
            "puzzle_quit",
            "puzzle_completed",
            "puzzle_rewarded",
            "earn_virtual_currency",
            "spend_virtual_currency",
            "app_quit",
            "init",
            "client_init",
            "af_puzzles_3"
        );
    }
}
