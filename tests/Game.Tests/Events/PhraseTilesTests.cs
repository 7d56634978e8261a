using Gridwise.Engine;
using Gridwise.Events;
using Gridwise.Events.PhraseTiles;
using Gridwise.Game.Tests.Pages;
using Gridwise.Player.Content;
using Gridwise.Player.Save;
using Gridwise.Press.Database;
using Gridwise.Rules;

namespace Gridwise.Game.Tests.Events;

public sealed class PhraseTilesTests
{
    private const int Id = 20261014;

    /// <summary>Both tiles are won. The second is first placed incorrectly and taken back; then the fact is typed to the end.</summary>
    [Theory]
    [InlineData(768, 1024)]
    [InlineData(1344, 768)]
    public void A_fact_is_put_together_on_the_keyboard_and_pays(int width, int height)
    {
        using var magazine = new Magazine();
        var driver = magazine.Driver;
        driver.Resize(width, height);
        PuzzleDataManager.instance!.Database!.Run(
            "INSERT INTO Events VALUES (?, ?, ?, ?, 'A fact', 'Who', 'Find it', 0, 0, 2, 0, 'COIN.250', ?, 'It is so.', NULL)",
            Id,
            (int)PuzzleEventType.PHRASE_WORDS_PLAYABLE,
            14_10_2026,
            18_10_2026,
            new byte[] { 7 }
                .Concat("OWL FLY"u8.ToArray())
                .ToArray()
        );
        PuzzleEvents.ContentChanged();
        driver.StepUntil(() => PuzzleEvents.AnyActive, 12, "the event");
        driver.StepSeconds(2);
        driver.Press("Let's find them");
        var held = (PhraseWordsPlayableEvent)PuzzleEvents.Instance!.ActiveEvents[0];
        foreach (var piece in held.Pieces.ToArray())
            PuzzleEvents.Instance.ShowingPuzzleCompleted(piece.PuzzleLocation!.type, piece.PuzzleLocation.ID);
        // The board opens from the reward, and leads back there.
        var updated = false;
        PuzzleEvents.Instance.ShowUpdates(() => updated = true);
        driver.StepUntil(() => driver.Find<SuggestionEventUpdated>().continueButton.Interactable, 10, "the way on");
        driver.Press(driver.Find<SuggestionEventUpdated>().eventContainer.GetAllBelow<EventCard>()[0].playNow!);
        driver.StepSeconds(1);
        driver.Press(Key.Escape);
        driver.StepSeconds(1);
        driver.Press("Continue");
        Assert.True(updated);
        held.Play();
        driver.StepSeconds(1);

        // With the mouse, a tile can be dragged to a slot, and is taken back with a click.
        var board = driver.Find<Letter3Board>();
        var (tile, slot) = (board.Rect.FromDrawing(board.MiddleOfTile(held.TilesWaitingToBePlaced[0])), board.Rect.FromDrawing(board.MiddleOfSlot(0)));
        // Escape first returns the dragged tile, and only then closes the board.
        driver.World.Input.PointerPressed(tile);
        driver.Step();
        driver.MoveTo(slot);
        driver.Press(Key.Escape);
        driver.World.Input.PointerReleased(slot);
        driver.Step(2);
        Assert.Equal((2, true), (held.TilesWaitingToBePlaced.Count, EventScreen.Open is not null));
        // A thumb that touches another tile meanwhile doesn't disturb it.
        var other = board.Rect.FromDrawing(board.MiddleOfTile(held.TilesWaitingToBePlaced[1]));
        driver.World.Input.PointerPressed(tile);
        driver.Step();
        driver.MoveTo(slot);
        driver.World.Input.PointerPressed(other, id: 1);
        driver.Step();
        driver.World.Input.PointerReleased(other, id: 1);
        driver.World.Input.PointerReleased(slot);
        driver.Step(2);
        Assert.NotNull(held.Placed[0]);
        driver.Press(slot);
        driver.Step(2);
        Assert.Null(held.Placed[0]);
        // Backspace takes back the tile that was dragged last, even if another slot was selected before.
        driver.Press(board.Rect.FromDrawing(board.MiddleOfSlot(1)));
        driver.Type("F");
        driver.Drag(tile, slot);
        Assert.NotNull(held.Placed[0]);
        driver.Press(Key.Backspace);
        driver.Step(2);
        Assert.Null(held.Placed[0]);

        driver.Type("FLY");
        driver.Step(2);
        Assert.Equal("FLY", held.Placed[0]);
        driver.Press(Key.Left);
        driver.Press(Key.Backspace);
        driver.Step(2);
        Assert.All(held.Placed, Assert.Null);
        // Backspace takes back a tile that was placed with the mouse, and not the letters typed there before.
        driver.Type("O");
        driver.Press(tile);
        driver.Step(2);
        Assert.NotNull(held.Placed[0]);
        driver.Press(Key.Backspace);
        driver.Step(2);
        Assert.All(held.Placed, Assert.Null);
        // A click on another slot drops what was typed for this one. After the last slot, the first open one is next.
        driver.Type("O");
        driver.Press(board.Rect.FromDrawing(board.MiddleOfSlot(1)));
        driver.Type("FLY");
        driver.Step(2);
        Assert.Equal([null, "FLY"], held.Placed);
        driver.Type("OWL");
        driver.Step(2);
        Assert.True(GameSaveManager.GetEventSaves()[Id]);
        var coins = GameSaveManager.Coins;
        driver.StepUntil(() => driver.TryFind("Claim") is not null, 8, "the fact");
        driver.StepSeconds(1);
        // The second click of a double click doesn't close the reward.
        var claim = driver.Find("Claim").Centre;
        driver.Press(claim);
        driver.StepSeconds(0.15);
        driver.Press(claim);
        driver.StepSeconds(1);
        driver.Press("Collect");
        driver.StepSeconds(2);
        Assert.Equal(coins + 250, GameSaveManager.Coins);
        Assert.Null(EventScreen.Open);
        driver.AssertNoErrors();
    }

    /// <summary>FLY isn't won yet. After a mistake, the tile can be typed again at once.</summary>
    [Fact]
    public void The_sentence_can_be_typed_while_a_tile_is_missing()
    {
        using var magazine = new Magazine();
        var driver = magazine.Driver;
        ApartTests.Hold(magazine, PuzzleEventType.PHRASE_WORDS_PLAYABLE, [11, .. "OWL FLY BAT"u8]);
        driver.StepUntil(() => driver.TryFind("Not now") is not null, 12, "the greeting");
        driver.StepSeconds(1);
        driver.Press("Not now");
        driver.StepSeconds(1);
        var held = (PhraseWordsPlayableEvent)PuzzleEvents.Instance!.ActiveEvents[0];
        foreach (var piece in held.Pieces.Where(static piece => PhraseWordsPlayableEvent.LettersOf(piece) != "FLY").ToArray())
            PuzzleEvents.Instance.ShowingPuzzleCompleted(piece.PuzzleLocation!.type, piece.PuzzleLocation.ID);
        held.Play();
        driver.StepSeconds(1);
        driver.Type("OXLOWLFLYBAT");
        Assert.Equal(["OWL", null, "BAT"], held.Placed);
    }

    /// <summary>OWL and FLX are won, and OWL is placed. The publisher then corrects FLX, and adds a word.</summary>
    [Fact]
    public void Whoever_has_won_tiles_keeps_as_many_when_the_fact_is_corrected()
    {
        using var magazine = new Magazine();
        ApartTests.Hold(magazine, PuzzleEventType.PHRASE_WORDS_PLAYABLE, [11, .. "OWL FLX BAT"u8]);
        magazine.Driver.StepUntil(static () => PuzzleEvents.AnyActive, 12, "the event");
        var held = (PhraseWordsPlayableEvent)PuzzleEvents.Instance!.ActiveEvents[0];
        foreach (var piece in held.Pieces.Where(static piece => PhraseWordsPlayableEvent.LettersOf(piece) != "BAT").ToArray())
            PuzzleEvents.Instance.ShowingPuzzleCompleted(piece.PuzzleLocation!.type, piece.PuzzleLocation.ID);
        held.PutLettersOnBoard("OWL", 0);
        PuzzleDataManager.instance!.Database!.Run("UPDATE Events SET PuzzleData=?", (byte[])[15, .. "OWL FLY BAT SUN"u8]);
        var corrected = (PhraseWordsPlayableEvent)PuzzleEvents.Instance.EventKinds[held.Type].Create();
        corrected.Create(Id, held.StartDate, held.EndDate, "", "", "", 0, 0);
        corrected.LoadProgress(false, held.StartDate, held.EndDate, held.ProgressData);
        Assert.True(corrected.Commence(out _));
        Assert.Equal(["OWL", null, null, null], corrected.Placed);
        Assert.Equal(["FLY"], corrected.TilesWaitingToBePlaced);
        Assert.Equal((2, 4), (corrected.PiecesCollected, corrected.Pieces.Count));
        Assert.All(corrected.Pieces.Where(static piece => !piece.Collected), static piece => Assert.NotNull(piece.PuzzleLocation));
        magazine.Driver.AssertNoErrors();
    }

    /// <summary>The player puts the second tile into the first slot, and corrects that on another computer.</summary>
    [Fact]
    public void A_tile_lies_where_it_was_put_last_on_both_computers()
    {
        using var magazine = new Magazine();
        ApartTests.Hold(magazine, PuzzleEventType.PHRASE_WORDS_PLAYABLE, [7, .. "OWL FLY"u8]);
        magazine.Driver.StepUntil(static () => PuzzleEvents.AnyActive, 12, "the event");
        var here = (PhraseWordsPlayableEvent)PuzzleEvents.Instance!.ActiveEvents[0];
        foreach (var place in here.Pieces.Select(static piece => piece.PuzzleLocation!).ToArray())
            PuzzleEvents.Instance.ShowingPuzzleCompleted(place.type, place.ID);
        var there = (PhraseWordsPlayableEvent)PuzzleEvents.Instance.EventKinds[here.Type].Create();
        there.Create(Id, here.StartDate, here.EndDate, "", "", "", 0, 0);
        there.LoadProgress(false, here.StartDate, here.EndDate, here.ProgressData);
        Assert.True(there.Commence(out _));
        // Pages show some of the tiles, won ones too.
        Assert.Equal(["FLY", "OWL"], there.Pieces.Select(PhraseWordsPlayableEvent.LettersOf).Order());

        here.PutLettersOnBoard("FLY", 0);
        there.MergeProgress(false, here.StartDate, here.EndDate, here.ProgressData);
        Assert.Equal(["FLY", null], there.Placed);
        there.RemoveLettersFromBoard(0);
        there.PutLettersOnBoard("FLY", 1);
        here.MergeProgress(false, there.StartDate, there.EndDate, there.ProgressData);
        Assert.Equal([null, "FLY"], here.Placed);
        Assert.Equal(["OWL"], here.TilesWaitingToBePlaced);
    }
}
