/*
 * Publishes a feed with one event of each kind, solves introduction puzzles until the events are
 * announced, and then wins the events one after another. Win collects an event's pieces, and Play
 * solves the board of an event that is not completed by its pieces alone. Both work on the same
 * PieceEvent objects as the running game, so their loops end when the game itself reports
 * progress. At the end, the saves, the medals and the measured events must agree that all were
 * won.
 */
using System.Numerics;
using Gridwise.AppFrame;
using Gridwise.Engine.Testing;
using Gridwise.Events;
using Gridwise.Events.Jigsaw;
using Gridwise.Events.PhraseTiles;
using Gridwise.Events.WordStack;
using Gridwise.Player.Save;

namespace Gridwise.Tour;

/// <summary>Plays an event of each kind, all held at once, from its announcement to its medal.</summary>
public sealed class EveryEvent
{
    /// <summary>The player solves this many puzzles before the events, and no more.</summary>
    private const int PuzzlesBefore = 11;

    [Fact]
    public void Each_kind_is_announced_played_and_won() => Player.Walk(new DateTime(2026, 12, 20, 8, 0, 0), Walk);

    private static void Walk(Player player)
    {
        var driver = player.Driver;
        // The events start on or before the date of the game's own clock, so they are already
        // running when the game reads them.
        Feed.PublishEvents(Path.Combine(driver.Folder, "feed"), driver.World.Clock.Date);
        player.LeaveIntroduction();
        player.SolveIntroduction(PuzzlesBefore);
        var events = PuzzleEvents.Instance!;
        // The second condition keeps the loop going until the last greeting is closed too, even if
        // all kinds are active by then.
        for (var greeted = 0; events.ActiveEvents.Count < events.EventKinds.Count || driver.TryFind("Let's find them") is not null; )
        {
            driver.StepSeconds(1);
            if (driver.TryFind("Let's find them") is null)
                continue;
            driver.StepSeconds(1);
            player.Look($"greeting {++greeted}");
            player.Press("Not now");
        }
        player.GoHome();
        player.Look("events at home");
        player.Press("menu");
        player.Press("Notices");
        player.Look("notices");
        player.Press("Take a look...");
        driver.StepSeconds(2);
        player.Look("cards of the events");

        // A fixed array keeps every event at hand for the checks below, whatever happens to
        // ActiveEvents as events are won.
        var all = events.ActiveEvents.Cast<PieceEvent>().ToArray();
        foreach (var held in all)
            Win(player, held);
        // The save must hold true under the event's ID, which shows that the victory was recorded
        // and not only displayed.
        Assert.All(all, static held => Assert.True(GameSaveManager.GetEventSaves()[held.ID]));
        player.GoHome();
        ScreenTransitions.instance!.playerProgressPanel!.ClickedStrip();
        driver.StepSeconds(2);
        player.Look("medals");
        Assert.All(all, held => Assert.NotNull(driver.TryFind(held.Title)));
        Vocabulary.HasTold(driver, "event_start", "event_completed", "achievement");
    }

    /// <summary>Solves puzzles for the first and the last piece, and receives all others as from another computer.</summary>
    private static void Win(Player player, PieceEvent held)
    {
        var driver = player.Driver;
        WinPiece(player, held, $"{held.Type}, a piece");
        // Leaves one piece to be won by real play. With five pieces, WinPiece takes the first,
        // this loop three more, and the second WinPiece the last.
        while (held.Pieces.Count(static piece => !piece.Collected) > 1)
        {
            if (held.Pieces.Find(static piece => piece is { Collected: false, PuzzleLocation: not null })?.PuzzleLocation is { } place)
            {
                // Reports the puzzle to the event directly, without opening it. The search then
                // starts afresh, as one puzzle may change more than one piece.
                held.PuzzleCompleted(place.type, place.ID, out _);
                continue;
            }
            // The words are spread over several stacks, some of which only appear on later days.
            driver.World.Clock.Date += TimeSpan.FromDays(1);
            driver.StepSeconds(2);
        }
        // Each new day shows its reward first, and then the home screen.
        for (driver.StepSeconds(8); driver.CanPress("Collect"); driver.StepSeconds(8))
            player.Press("Collect");
        player.GoHome();
        WinPiece(player, held, $"{held.Type}, the last piece");
        player.GoHome();
        while (!held.Completed)
            Play(player, held);
    }

    /// <summary>Plays on the event's board, if it has one.</summary>
    private static void Play(Player player, PieceEvent held)
    {
        var driver = player.Driver;
        held.Play();
        driver.StepSeconds(1);
        // Read before the board is played, so both screenshots of a stack bear the same number
        // even if the index moves on. Index 0 gives ", 1".
        var part = held is WordStackEvent stacks ? $", {stacks.activePuzzleIndex + 1}" : "";
        player.Look($"{held.Type}, the board{part}");
        if (held is JigsawEvent jigsaw)
            PutTogether(driver, jigsaw);
        if (held is PhraseWordsPlayableEvent fact)
            driver.Type(string.Concat(fact.TileLetters));
        if (held is WordStackEvent { Puzzles: var puzzles } stack)
            TakeApart(driver, puzzles[stack.activePuzzleIndex]);
        driver.StepSeconds(5);
        player.Look($"{held.Type}, solved{part}");
        if (held is PhraseWordsPlayableEvent)
            player.Press("Claim");
        if (held is WordStackEvent)
            player.Press("Continue");
        // An event with further stacks ends here without a reward, and Win calls Play again for
        // the next one.
        if (!held.Completed)
            return;
        driver.StepUntil(() => driver.CanPress("Collect"), 10, "the reward");
        driver.StepSeconds(1);
        player.Look($"{held.Type}, the reward");
        player.Press("Collect");
        driver.StepSeconds(1);
    }

    private static void WinPiece(Player player, PieceEvent held, string stop)
    {
        // Needs an uncollected piece whose puzzle has a place in an issue. The page must be open
        // before Solve, which looks for the tile with this ID.
        var place = held.Pieces.First(static piece => !piece.Collected).PuzzleLocation!;
        player.GoTo(place.issue!, place.page);
        player.Solve(place.type, place.ID, stop);
    }

    /// <summary>Drags each piece to its place beside those already placed.</summary>
    private static void PutTogether(Driver driver, JigsawEvent held)
    {
        var board = driver.Find<JigsawBoard>();
        // Half of the space that the picture leaves free, which centres it on the table. A table
        // 1000 wide with a picture 600 wide would give 200.
        var corner = new Vector2(JigsawTable.Width - JigsawTable.PictureSide, JigsawTable.Height - JigsawTable.PictureSide) / 2;
        while (!held.Table.IsComplete)
        {
            var piece = held.Table.Tray[0];
            var slab = driver.FindAll<JigsawSlab>().First(slab => slab.Pieces[0] == piece);
            // Half a cell is added to aim at the middle of the piece's place, as the slab is also
            // held by its centre.
            driver.Drag(slab.Node.Centre, board.container.Rect.FromDrawing(corner + held.Table.CornerOf(piece) + held.Table.Cell / 2));
            driver.StepSeconds(0.5);
        }
    }

    private static void TakeApart(Driver driver, WordStackPuzzle stack)
    {
        while (!stack.Completed)
        {
            // Takes the first unfound word that the grid can yield at this moment, as others may
            // only come within reach once letters are gone. The index passed to HasFoundWord is
            // the word's place in the full list.
            driver.Type(stack.Words.Where((_, word) => !stack.HasFoundWord(word)).First(word => stack.PlayerGrid.Find(word).Any()));
            driver.StepSeconds(1);
        }
    }
}
