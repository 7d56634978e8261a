/*
 * Plays a timed event in one test: introduction puzzles are solved until the event is announced,
 * then the puzzles that hold its pieces until it is complete. The game's own state ends both
 * loops. Solve is their shared step and needs the puzzle's page to be open, so GoTo comes before
 * it. At the end the save, the medal and the event log are checked.
 */
using Gridwise.AppFrame;
using Gridwise.Content;
using Gridwise.Events;
using Gridwise.Rules;
using Gridwise.Save;

namespace Gridwise.Tour;

/// <summary>A timed event from its welcome and its notice to its medal.</summary>
public sealed class WholeEvent
{
    /// <summary>Who takes part has solved some puzzles before, and no more than these.</summary>
    private const int PuzzlesBefore = 12;

    [Fact]
    public void An_event_is_announced_played_and_won()
    {
        using var player = new Player(new DateTime(2026, 12, 2, 8, 0, 0));
        player.WaitFor(GameState.STATE.ShowingDailyPage);
        player.Press("home");
        player.Press("Stop Tutorial");
        player.WaitFor(GameState.STATE.ShowingHUB);
        var introduction = PuzzleDataManager.instance!.Issues.First(static issue => issue.Intro);
        // Flattens the pages into puzzles with their page index, which GoTo needs. Only types from
        // Codeword upwards in the enum's order count, and at most 12 puzzles are taken.
        foreach (var (page, puzzle) in introduction.Pages.SelectMany(static (page, index) => page.Puzzles.Where(static puzzle => puzzle.Type >= PuzzleType.Codeword).Select(puzzle => (index, puzzle))).Take(PuzzlesBefore))
        {
            player.GoTo(introduction, page);
            Solve(player, (puzzle.Type, puzzle.ID), null);
            player.Driver.StepSeconds(3);
            if (player.Driver.TryFind("Let's find them") is not null) break;
        }
        player.Look("event begins");
        player.Press("Let's find them");

        player.Press("home");
        player.WaitFor(GameState.STATE.ShowingHUB);
        player.Press("menu");
        player.Press("Notices");
        player.Look("notices");
        player.Press("Take a look...");
        player.Driver.StepSeconds(2);
        player.Look("event on the home screen");

        // The cast throws if the first active event is of another kind.
        var held = (PieceEvent)PuzzleEvents.Instance!.ActiveEvents[0];
        // The game updates this object as puzzles are solved. If all pieces were collected without
        // completing the event, First would throw rather than let the loop run on.
        while (!held.Completed)
        {
            var place = held.Pieces.First(static piece => !piece.Collected).PuzzleLocation!;
            player.GoTo(place.issue!, place.page);
            if (held.PiecesCollected == 0) player.Look("pieces on a page");
            // Read before solving, when one piece is still missing: with 9 pieces, it is true at
            // 8.
            var last = held.PiecesCollected == held.Pieces.Count - 1;
            Solve(player, (place.type, place.ID), last ? "event won" : held.PiecesCollected == 1 ? "piece won" : null);
        }
        Assert.True(GameSaveManager.GetEventSaves()[held.ID]);
        player.Press("home");
        player.WaitFor(GameState.STATE.ShowingHUB);
        ScreenTransitions.instance!.playerProgressPanel!.ClickedStrip();
        player.Driver.StepSeconds(2);
        player.Look("medals");
        Assert.NotNull(player.Driver.TryFind(held.Title));
        Vocabulary.HasTold(player.Driver, "event_start", "event_completed", "achievement");
    }

    /// <summary>
    /// The ID picks the exact puzzle, not just any of its type. A null stop asks for no named
    /// picture.
    /// </summary>
    private static void Solve(Player player, (PuzzleType Type, int ID) puzzle, string? stop)
    {
        player.Open(puzzle.Type, id => id == puzzle.ID);
        player.Finish();
        player.Collect(stop);
    }
}
