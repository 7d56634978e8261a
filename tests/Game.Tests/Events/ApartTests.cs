using Gridwise.AppFrame;
using Gridwise.Events;
using Gridwise.Game.Tests.Pages;
using Gridwise.Player.Content;
using Gridwise.Player.Save;
using Gridwise.Press.Database;
using Gridwise.Rules;
using Gridwise.Rules.WordStack;

namespace Gridwise.Game.Tests.Events;

/// <summary>An event is played on two computers without a connection between them.</summary>
public sealed class ApartTests
{
    private const int Id = 20261014;
    private const int Puzzles = 30;
    private const int FirstPuzzle = 5000;

    public static TheoryData<PuzzleEventType, byte[]> Events =>
        new()
        {
            { PuzzleEventType.PHRASE, [1, .. Text("The toaster predates sliced bread")] },
            { PuzzleEventType.PHRASE_WORDS, [1, .. Text("To be or not to be, that is the question")] },
            { PuzzleEventType.PHRASE_WORDS_PLAYABLE, Text("THE OWL AND THE CAT AND THE DOG") },
            { PuzzleEventType.WORDSTACK, StackPuzzle.Write([new("Look up", 9, 1, 3, 1, [("SUN", [(0, 0), (1, 0), (2, 0)])])]) },
        };

    /// <summary>Each computer has solved half of the puzzles, so that together they have all pieces. Merging the same progress again changes nothing.</summary>
    [Theory]
    [MemberData(nameof(Events), DisableDiscoveryEnumeration = true)]
    public void What_was_won_on_either_is_won_on_both(PuzzleEventType type, byte[] data)
    {
        using var desk = new Magazine();
        using var lap = new Magazine();
        var held = new[] { desk, lap }.Select((magazine, half) => Play(magazine, type, data, half)).ToArray();
        var records = held.Select(static one => one.ProgressData!).ToArray();
        foreach (var (magazine, ours, theirs) in new[] { (desk, held[0], records[1]), (lap, held[1], records[0]) })
        {
            magazine.Driver.World.Enter();
            Assert.InRange(ours.PiecesCollected, 1, ours.Pieces.Count - 1);
            Assert.True(ours.MergeProgress(false, ours.StartDate, ours.EndDate, theirs));
            Assert.Equal(ours.Pieces.Count, ours.PiecesCollected);
            Assert.False(ours.MergeProgress(false, ours.StartDate, ours.EndDate, theirs));
            magazine.Driver.AssertNoErrors();
        }
    }

    /// <summary>A record that lacks its last byte is read at the next start.</summary>
    [Theory]
    [MemberData(nameof(Events), DisableDiscoveryEnumeration = true)]
    public void What_was_won_survives_a_damaged_record(PuzzleEventType type, byte[] data)
    {
        using var magazine = new Magazine();
        var held = Play(magazine, type, data, 0);
        var won = held.PiecesCollected;
        Assert.InRange(won, 1, held.Pieces.Count - 1);
        var other = (PieceEvent)PuzzleEvents.Instance!.EventKinds[type].Create();
        other.Create(Id, held.StartDate, held.EndDate, "", "", "", 0, 0);
        other.LoadProgress(false, held.StartDate, held.EndDate, held.ProgressData![..^1]);
        Assert.True(other.Commence(out _));
        Assert.Equal(won, other.PiecesCollected);
        Assert.All(other.Pieces.Where(static piece => !piece.Collected), static piece => Assert.NotNull(piece.PuzzleLocation));
    }

    /// <summary>The event is finished by merging, without a last move, and the game is closed before the reward is collected.</summary>
    [Fact]
    public void What_both_have_finished_together_pays_at_once_and_is_shown_at_home()
    {
        using var desk = new Magazine();
        using var lap = new Magazine();
        var (type, data) = (PuzzleEventType.PHRASE, (byte[])[1, .. Text("The toaster predates sliced bread")]);
        var record = new CloudEvent { ID = Id };
        for (var half = 0; half < 2; half++)
        {
            var theirs = Play(half == 0 ? lap : desk, type, data, half);
            if (half == 0)
                record.Set(false, theirs.StartDate, theirs.EndDate, theirs.ProgressData);
        }
        var driver = desk.Driver;
        var coins = GameSaveManager.Coins;
        PuzzleEvents.MergeProgress(record);
        Assert.Equal((coins + 250, false), (GameSaveManager.Coins, PuzzleEvents.AnyActive));
        driver.StepUntil(() => driver.TryFind("Let's find them") is not null, 10, "the greeting");
        driver.StepSeconds(1);
        driver.Press("Let's find them");
        record.Completed = true;
        for (var start = 0; start < 3; start++)
        {
            // The other computer's finished event is merged once more.
            PuzzleEvents.MergeProgress(record);
            if (start < 2)
                driver.StepUntil(() => driver.TryFind("250 Coins") is not null, 20, "the reward at home");
            else
                driver.StepSeconds(12);
            if (start == 1)
                driver.Press("Collect");
            driver.StepSeconds(1);
            driver.Close();
            driver.Begin();
            driver.StepUntil(static () => LoadGridwise.GamePlaying, 20, "the start of play");
            Assert.Equal((coins + 250, "FH.15"), (GameSaveManager.Coins, GameSaveManager.rewards.GetAvailableSaveData()));
        }
        Assert.Null(driver.TryFind("Event Completed!"));
        driver.AssertNoErrors();
    }

    /// <summary>Adds an event, and an issue with puzzles for its pieces.</summary>
    internal static void Hold(Magazine magazine, PuzzleEventType type, byte[] data, int entryPuzzles = 0)
    {
        magazine.Driver.World.Enter();
        var issue = new Issue();
        issue.Setup(77, "2. Meadow", "", 0, 1);
        var page = new PageDefinition(7700, 0, 1);
        for (var puzzle = 0; puzzle < Puzzles; puzzle++)
            page.Puzzles.Add(new(PuzzleType.Sudoku, 0, 1, 11 * 256 + 11, 11 * 256 + 11, 0, FirstPuzzle + puzzle));
        issue.Add(page);
        PuzzleDataManager.instance!.Issues.Add(issue);
        PuzzleDataManager.instance.Database!.Run(
            "INSERT INTO Events VALUES (?, ?, ?, ?, 'A fact', 'Who', 'Find it', ?, 0, 2, 0, 'COIN.250;FH.15', ?, 'It is so.', NULL)",
            Id,
            (int)type,
            14_10_2026,
            24_10_2026,
            entryPuzzles,
            data
        );
        PuzzleEvents.ContentChanged();
    }

    private static PieceEvent Play(Magazine magazine, PuzzleEventType type, byte[] data, int half)
    {
        Hold(magazine, type, data);
        magazine.Driver.StepUntil(static () => PuzzleEvents.AnyActive, 12, "the event");
        var held = (PieceEvent)PuzzleEvents.Instance!.ActiveEvents[0];
        foreach (
            var place in held.Pieces.Select(static piece => piece.PuzzleLocation).OfType<FoundPuzzleLocation>().Where(place => place.ID % 2 == half).ToArray()
        )
            PuzzleEvents.Instance.ShowingPuzzleCompleted(place.type, place.ID);
        return held;
    }

    private static byte[] Text(string phrase) => [(byte)phrase.Length, .. System.Text.Encoding.UTF8.GetBytes(phrase)];
}
