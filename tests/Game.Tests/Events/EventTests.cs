using System.Numerics;
using Gridwise.AppFrame;
using Gridwise.Engine;
using Gridwise.Engine.Testing;
using Gridwise.Events;
using Gridwise.Events.PhotoAlbum;
using Gridwise.Events.Phrase;
using Gridwise.Events.WordStack;
using Gridwise.Game.Tests.Pages;
using Gridwise.Hub;
using Gridwise.NoticeCentre;
using Gridwise.Player.Configuration;
using Gridwise.Player.Content;
using Gridwise.Player.PlayerServices;
using Gridwise.Player.Save;
using Gridwise.PlayerServices;
using Gridwise.Press.Database;
using Gridwise.Puzzles.Framework;
using Gridwise.Rules;
using Gridwise.Wallet;
using SkiaSharp;

namespace Gridwise.Game.Tests.Events;

public sealed class EventTests
{
    private const int Id = 20261014;

    /// <summary>The window keeps its picture where nothing is repainted.</summary>
    [Fact]
    public void A_letter_that_flies_in_leaves_no_trace_behind()
    {
        const int side = 400;
        using var driver = new Driver(new DriverOptions { Window = (side, side) });
        var ground = new Node("Ground");
        ground.SetParent(driver.World.Root);
        ground.Rect.Fill();
        var panel = ground.Add<Panel>();
        var place = new Node("Phrase");
        place.SetParent(driver.World.Root);
        place.Rect.SizeOffset = new(400, 150);
        var phrase = place.Add<LetterTiles>();
        phrase.Show("Hi");
        using var window = SKSurface.Create(new SKImageInfo(side, side));
        using var painter = new FramePainter(driver.World);
        painter.Paint(window, side, side);
        phrase.Reveal("HI");
        for (var frame = 0; frame < 90; frame++)
        {
            // Something else repaints the surroundings while the letter is large.
            if (frame == 5)
                panel.Color = Color.Bytes(80, 60, 120);
            driver.Step();
            painter.Paint(window, side, side);
        }
        using var fresh = SKSurface.Create(new SKImageInfo(side, side));
        using var other = new FramePainter(driver.World);
        other.Paint(fresh, side, side);
        Assert.True(window.PeekPixels().GetPixelSpan().SequenceEqual(fresh.PeekPixels().GetPixelSpan()));
    }

    /// <summary>Two puzzles win the two pieces. In between, the phrase is updated, the game is killed, and the reward is raised.
    /// It is only paid once.</summary>
    [Theory]
    [InlineData(PuzzleEventType.PHRASE)]
    [InlineData(PuzzleEventType.PHRASE_WORDS)]
    [InlineData(PuzzleEventType.PHOTOALBUM)]
    public void An_event_is_played_to_its_reward_through_a_kill(PuzzleEventType type)
    {
        using var magazine = new Magazine();
        var driver = magazine.Driver;
        Hold(type);
        driver.StepUntil(() => PuzzleEvents.AnyActive, 12, "the event");
        driver.StepSeconds(2);
        driver.Press("Let's find them");
        driver.StepSeconds(2);
        // After returning from the shelf, a double click on the small card only opens the large one.
        driver.Press(Key.Escape);
        driver.StepSeconds(1);
        var card = driver.Find<EventCard>().Node.Centre;
        driver.Press(card);
        driver.Press(card, clickCount: 2);
        driver.StepSeconds(1);
        // Escape only closes the explanation.
        driver.Press(driver.Find<EventCard>().Info);
        driver.StepSeconds(1);
        driver.Press(Key.Escape);
        driver.StepSeconds(1);
        Assert.False(driver.Find<EventCard>().InstructionsCG.Node.Active);
        Assert.True(ScreenTransitions.instance!.screen_HUB!.panel_Challenges.PanelOpened);

        Solve(0);
        driver.StepUntil(() => driver.TryFind("Event Updated!") is not null, 12, "the event's progress");
        PuzzleDataManager.instance!.Database!.Run("UPDATE Events SET PuzzleData=?", TwoPieces(type, "Hi", "Good evening!"));
        driver.Kill();
        driver.Begin();
        driver.StepUntil(() => LoadGridwise.GamePlaying && PuzzleEvents.AnyActive, 20, "the event after the kill");
        driver.StepSeconds(2);
        Assert.Equal(1, ((PieceEvent)PuzzleEvents.Instance!.ActiveEvents[0]).PiecesCollected);
        PuzzleDataManager.instance!.Database!.Run("UPDATE Events SET Reward='COIN.300;FH.15'");
        PuzzleEvents.ContentChanged();

        Solve(1);
        driver.StepUntil(() => driver.TryFind("Event Completed!") is not null, 12, "the event's end");
        Assert.True(GameSaveManager.GetEventSaves()[Id]);
        var (coins, points) = (GameSaveManager.Coins, GameSaveManager.Stats.XP);
        driver.StepSeconds(2);
        // The full album covers its reward.
        if (type == PuzzleEventType.PHOTOALBUM)
            driver.Press(Key.Escape);
        driver.StepSeconds(1);
        driver.Press("Collect");
        driver.StepSeconds(2);
        // The event's points come with its own reward, and not with that of the last puzzle.
        Assert.Equal((coins + 300, points + PuzzleEvent.RavellyPoints), (GameSaveManager.Coins, GameSaveManager.Stats.XP));
        Assert.False(PuzzleEvents.AnyActive);
        Assert.Empty(driver.World.Root.GetAllBelow<Notice>());
        // After an event, the game continues to the special issues.
        driver.StepUntil(() => GameState.currentState == GameState.STATE.ShowingHUB, 5, "the home screen");
        Assert.True(ScreenTransitions.instance!.screen_HUB!.panel_Specials.PanelOpened);
        driver.AssertNoErrors();

        void Solve(int page)
        {
            magazine.OpenLastCell(Magazine.Special, page);
            // Remove the suggestions, so that the puzzle isn't one.
            foreach (var task in GameSaveManager.tasks.ActiveTasks.ToList())
                GameSaveManager.tasks.Remove(task);
            driver.Type("1");
            driver.StepUntil(() => GameState.currentState == GameState.STATE.ShowingPuzzleComplete, 10, "the reward");
            driver.StepUntil(() => driver.CanPress("Collect"), 20, "the end of the reveal");
            driver.StepSeconds(1);
            driver.Press("Collect");
            if (type != PuzzleEventType.PHOTOALBUM)
                return;
            // A click takes the picture, and the next one puts it away.
            driver.StepUntil(() => driver.FindAll<TakePhoto>().Any(), 5, "the camera");
            driver.StepSeconds(1);
            driver.Press(driver.Find<TakePhoto>().shutterButton);
            driver.StepSeconds(4);
            driver.Press(new Vector2(100, 100));
        }
    }

    /// <summary>When the fact is updated, as much of the new one is revealed. If that is everything, the reward follows.</summary>
    [Theory]
    [InlineData("HAT", 1, true)]
    [InlineData("A", 1, false)]
    public void A_fact_is_printed_anew_while_it_is_played(string fact, int won, bool goesOn)
    {
        using var magazine = new Magazine();
        var driver = magazine.Driver;
        Hold(PuzzleEventType.PHRASE);
        driver.StepUntil(() => driver.TryFind("Let's find them") is not null, 12, "the event");
        driver.StepSeconds(1);
        driver.Press("Let's find them");
        var held = (PieceEvent)PuzzleEvents.Instance!.ActiveEvents[0];
        var place = held.Pieces[0].PuzzleLocation!;
        PuzzleEvents.Instance.ShowingPuzzleCompleted(place.type, place.ID);
        PuzzleDataManager.instance!.Database!.Run("UPDATE Events SET PuzzleData=?", TwoPieces(PuzzleEventType.PHRASE, fact));
        PuzzleEvents.ContentChanged();
        Assert.Equal((fact.Length, won, goesOn), (held.Pieces.Count, held.PiecesCollected, PuzzleEvents.AnyActive));
        if (!goesOn)
            driver.StepUntil(() => driver.TryFind("Event Completed!") is not null, 20, "the reward");
        driver.AssertNoErrors();
    }

    [Fact]
    public void Three_badges_stand_apart_and_up_to_six_within_the_same_reach()
    {
        using var driver = new Driver();
        var cover = driver.World.Show(Node.At("Cover", null, 0, 0, 256, 360)).Add<EventTileContainer>();
        List<PieceEvent> held = [];
        var reach = 0f;
        foreach (var shown in new[] { 1, 2, 3, 4, 5, 6, 6 })
        {
            var latest = new WordStackEvent();
            latest.Create(held.Count + 1, DateTime.Today, DateTime.Today.AddDays(20 - held.Count), "", "", "", 0, 0);
            held.Add(latest);
            cover.Show([.. held.Select(static one => (one, new EventPiece(0)))], 1);
            // The event that ends first is in the first place, in front of the others.
            var badges = cover.Node.Children.Reverse().Select(static child => child.Get<EventBadge>()!).ToArray();
            Assert.Equal((shown, latest), (badges.Length, badges[0].Shown.Event));
            var (places, size) = (badges.Select(static badge => badge.Rect.AnchoredPosition).ToArray(), EventBadge.Side * badges[0].Rect.Scale.X);
            if (shown <= 3)
                Assert.All(places.Zip(places.Skip(1)), pair => Assert.True(Vector2.Distance(pair.First, pair.Second) > size));
            if (shown == 3)
                reach = Vector2.Distance(places[0], places[^1]);
            if (shown > 3)
                Assert.Equal(reach, Vector2.Distance(places[0], places[^1]), 0.01f);
        }
        cover.Most = 3;
        cover.Show([.. held.Select(static one => (one, new EventPiece(0)))], 1);
        Assert.Equal([1, 1, held.Count - 2], cover.Node.Children.Reverse().Select(static child => child.Get<EventBadge>()!.Shown.Count));
    }

    [Theory]
    [InlineData(Magazine.Special, true)]
    [InlineData(Magazine.Month, false)]
    public void Whoever_unlocks_a_puzzle_sees_that_it_has_a_piece(int issue, bool belongs)
    {
        using var magazine = new Magazine();
        var driver = magazine.Driver;
        Hold(PuzzleEventType.PHRASE);
        driver.StepUntil(() => driver.TryFind("Let's find them") is not null, 12, "the event");
        driver.StepSeconds(1);
        driver.Press("Let's find them");
        magazine.Open(issue, 0);
        driver.Press(Magazine.Page.ActivePanels.First(static tile => tile.HasPuzzle));
        driver.StepSeconds(1);
        var popup = driver.Find<PuzzlePopup>();
        Assert.Equal((belongs, belongs), (popup.eventIcon.ActiveInTree, popup.eventOutline.Node.ActiveInTree));
    }

    [Theory]
    [InlineData(576)]
    [InlineData(1344)]
    public void A_game_says_which_piece_it_wins_and_gives_the_place_back(int width)
    {
        using var magazine = new Magazine();
        var driver = magazine.Driver;
        driver.Resize(width, 768);
        Hold(PuzzleEventType.PHRASE);
        driver.StepUntil(() => driver.TryFind("Let's find them") is not null, 12, "the event");
        driver.StepSeconds(1);
        driver.Press("Let's find them");
        magazine.OpenLastCell(Magazine.Special, 0);
        Assert.NotNull(driver.TryFind("Piece to win"));
        driver.StepSeconds(6);
        Assert.Null(driver.TryFind("Piece to win"));
        driver.Press(driver.FindAll<HelpButton>().First(static helper => helper.Node.ActiveInTree));
        driver.StepSeconds(1);
        Assert.NotNull(driver.TryFind("Use it"));
    }

    /// <summary>Whoever goes home from an issue can choose another page of it. That would hide the covers with the pieces.</summary>
    [Fact]
    public void Who_reads_an_issue_when_an_event_begins_is_led_to_the_pieces()
    {
        using var magazine = new Magazine();
        var driver = magazine.Driver;
        magazine.OpenLastCell(Magazine.Special, 0);
        driver.Type("2");
        driver.StepSeconds(1);
        ScreenTransitions.instance!.GoHome();
        driver.StepUntil(static () => GameState.currentState == GameState.STATE.ShowingHUB, 12, "the home screen");
        driver.StepSeconds(1);
        driver.Find<HUBScreen>().specialIssues.Clicked_Issue(ManageIssues.instance!.SpecialIssues[0]);
        driver.StepSeconds(1);
        driver.Press("Page 01");
        driver.StepUntil(static () => GameState.currentState == GameState.STATE.ShowingDailyPage, 12, "the page");
        Hold(PuzzleEventType.PHRASE);
        driver.StepUntil(() => driver.TryFind("Let's find them") is not null, 12, "the greeting");
        driver.StepSeconds(1);
        driver.Press("Let's find them");
        driver.StepSeconds(5);
        Assert.Equal(GameState.STATE.ShowingHUB, GameState.currentState);
        Assert.Null(driver.TryFind("Not now"));
        driver.AssertNoErrors();
    }

    /// <summary>The publisher has a web page for each event. Its link is shown until the event begins.</summary>
    [Theory]
    [InlineData("https://example.org", "https://example.org/qvxl-20261014")]
    [InlineData("http://example.org", "")]
    [InlineData("", "")]
    public void An_event_that_is_to_come_has_its_page_in_the_browser(string host, string page)
    {
        using var magazine = new Magazine(new DateTime(2026, 10, 12, 9, 0, 0));
        Hold(PuzzleEventType.PHRASE);
        GameConfigData.Instance.Set("event_address", System.Text.Json.JsonSerializer.SerializeToElement(host));
        Actions.Process("open.event", $"{Id}");
        Assert.Equal(page, magazine.Driver.World.Browser.LastPage);
        magazine.Driver.AssertNoErrors();
    }

    [Fact]
    public void A_link_to_an_event_says_what_a_new_player_still_has_to_do()
    {
        using var magazine = new Magazine();
        Hold(PuzzleEventType.PHRASE);
        PuzzleDataManager.instance!.Database!.Run("UPDATE Events SET Entry_MinPuzzles=11");
        PuzzleEvents.ContentChanged();
        magazine.Driver.StepSeconds(6);
        Assert.False(PuzzleEvents.AnyActive);
        GameState.ReceivedDeepLink($"qvxl://events/{Id}");
        magazine.Driver.StepUntil(() => magazine.Driver.TryFind("Solve 11 more puzzles to take part in this event.") is not null, 12, "the answer");
        // The publisher isn't told that this event doesn't exist.
        PuzzleEvents.RemotelyAdjustedEvent(false, Id, """{"Published":2,"Start":"2026-10-14","Duration":9}""");
        Assert.DoesNotContain(magazine.Driver.World.Log.Latest, static line => line.Contains("There is no event", StringComparison.Ordinal));
        magazine.Driver.AssertNoErrors();
    }

    /// <summary>The event ends, or leaves the content, while the game is open.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_link_to_an_event_that_is_over_invites_nobody(bool isDropped)
    {
        using var magazine = new Magazine(new DateTime(2026, 10, 17, 23, 59, 30));
        Hold(PuzzleEventType.PHRASE);
        PuzzleDataManager.instance!.Database!.Run("UPDATE Events SET Entry_MinPuzzles=11");
        PuzzleEvents.ContentChanged();
        magazine.Driver.StepSeconds(6);
        if (isDropped)
        {
            PuzzleDataManager.instance!.Database!.Run("DELETE FROM Events");
            PuzzleEvents.ContentChanged();
        }
        else
            magazine.Driver.StepSeconds(30);
        GameState.ReceivedDeepLink($"qvxl://events/{Id}");
        magazine.Driver.StepSeconds(15);
        Assert.DoesNotContain(magazine.Driver.Words, static words => words.Contains("to take part", StringComparison.Ordinal));
        magazine.Driver.AssertNoErrors();
    }

    /// <summary>The publisher hides or solves the puzzle, or it is solved on another computer where it has no piece.</summary>
    [Theory]
    [InlineData("hide.pz")]
    [InlineData("complete.pz")]
    [InlineData(null)]
    public void A_piece_leaves_a_puzzle_that_is_taken_back_or_solved_elsewhere(string? command)
    {
        using var magazine = new Magazine();
        var driver = magazine.Driver;
        Hold(PuzzleEventType.PHRASE);
        driver.StepUntil(() => PuzzleEvents.AnyActive, 12, "the event");
        var pieces = ((PieceEvent)PuzzleEvents.Instance!.ActiveEvents[0]).Pieces;
        // Another issue has one more piece.
        var (issue, page) = (new Issue(), new PageDefinition(4000, 0, 1));
        issue.Setup(40, "#1.Orchard", "#TAG:sudo", 0, 1);
        page.AddPuzzle(PuzzleType.Sudoku, 0, 1, 0, 0, 0, 1);
        issue.Add(page);
        PuzzleDataManager.instance!.Issues.Add(issue);
        var solved = pieces[1].PuzzleLocation!.ID;
        if (command is not null)
            Actions.Process(command, $"sudo.{solved}");
        else
        {
            GameSaveManager.instance!.SaveGameData(PuzzleType.Sudoku, solved, [1], 1, 5, true, true);
            GameSaveManager.PuzzleCame.Raise((PuzzleType.Sudoku, solved));
            driver.StepUntil(() => driver.TryFind("Let's find them") is not null, 12, "the greeting");
            driver.StepSeconds(1);
            driver.Press(Key.Escape);
            driver.StepSeconds(5);
        }
        Assert.Equal(issue, pieces[1].PuzzleLocation?.issue);
        driver.AssertNoErrors();
    }

    /// <summary>The player begins the puzzle to which a piece has moved, and closes the game before solving it.</summary>
    [Fact]
    public void A_piece_that_has_moved_stays_on_its_new_puzzle()
    {
        using var magazine = new Magazine();
        var driver = magazine.Driver;
        var database = PuzzleDataManager.instance!.Database!;
        for (var page = 3; page < 8; page++)
        {
            database.Run("INSERT INTO IssuePage VALUES (?, ?, 0, ?, 0, 0)", 2000 + page, Magazine.Special, page);
            database.Run(
                "INSERT INTO IssuePagePuzzle SELECT ?, Type, Size, Difficulty, Position, LayoutSize, 0, ? FROM IssuePagePuzzle WHERE PuzzleID=201",
                2000 + page,
                300 + page
            );
            database.Run("INSERT INTO Sudoku SELECT ?, Size, Grid FROM Sudoku WHERE PuzzleID=201", 300 + page);
        }
        Hold(PuzzleEventType.PHRASE, Id, "A");
        driver.Close();
        driver.Begin();
        driver.StepUntil(() => driver.TryFind("Let's find them") is not null, 20, "the event");
        driver.StepSeconds(1);
        driver.Press("Let's find them");
        GameSaveManager.RecordHiddenPuzzle(PuzzleType.Sudoku, Place().ID, true);
        var (id, its) = (Place().ID, Place().page);
        magazine.OpenLastCell(Magazine.Special, its);
        Assert.NotNull(driver.TryFind("Piece to win"));
        driver.Close();
        driver.Begin();
        driver.StepUntil(static () => LoadGridwise.GamePlaying && PuzzleEvents.AnyActive, 20, "the event again");
        Assert.Equal(id, Place().ID);
        driver.AssertNoErrors();

        static FoundPuzzleLocation Place() => ((PieceEvent)PuzzleEvents.Instance!.ActiveEvents[0]).Pieces[0].PuzzleLocation!;
    }

    [Fact]
    public void A_full_album_can_be_looked_at_again()
    {
        using var magazine = new Magazine();
        var driver = magazine.Driver;
        Hold(PuzzleEventType.PHOTOALBUM);
        PuzzleDataManager.instance!.Database!.Run(
            "INSERT INTO EventAwards VALUES (?, ?, 3, 'By the sea', 'It is full.', NULL, NULL)",
            Id,
            (int)PuzzleEventType.PHOTOALBUM
        );
        PuzzleEvents.ContentChanged();
        GameSaveManager.Debug_CompleteEvent(Id);
        var progress = ScreenTransitions.instance!.playerProgressPanel!;
        progress.ClickedStrip();
        driver.StepSeconds(1);
        progress.Clicked_ShowEventDetails(Id);
        driver.StepSeconds(1);
        driver.Press("Open the album");
        driver.StepSeconds(1);
        var album = Assert.IsType<PhotoAlbumViewer>(EventScreen.Open);
        Assert.True(driver.World.Pointers.IsReachable(album.closeButton.Node));
        Assert.NotNull(((PhotoAlbumEvent)album.ActiveEvent!).GetPhoto(0, 1));
        // It doesn't tell how to win photographs any more.
        Assert.False(album.Hint!.Active);
        driver.Press(Key.Escape);
        driver.StepSeconds(1);
        Assert.Null(EventScreen.Open);
        driver.AssertNoErrors();
    }

    [Fact]
    public void An_event_is_called_off_and_held_after_all()
    {
        using var magazine = new Magazine();
        var driver = magazine.Driver;
        Hold(PuzzleEventType.PHRASE);
        driver.StepUntil(() => PuzzleEvents.AnyActive, 12, "the event");
        driver.StepSeconds(2);
        driver.Press("Let's find them");
        // Players who have won a piece are told why the event has disappeared.
        var place = ((PieceEvent)PuzzleEvents.Instance!.ActiveEvents[0]).Pieces[0].PuzzleLocation!;
        PuzzleEvents.Instance.ShowingPuzzleCompleted(place.type, place.ID);
        // A change on trial reaches test computers only.
        PuzzleEvents.RemotelyAdjustedEvent(false, Id, """{"Published":1,"EventDisabled":true}""");
        driver.StepSeconds(5);
        Assert.True(PuzzleEvents.AnyActive);
        PuzzleEvents.RemotelyAdjustedEvent(false, Id, """{"Published":2,"EventDisabled":true}""");
        driver.StepUntil(() => !PuzzleEvents.AnyActive, 5, "its early end");
        driver.StepUntil(() => driver.Words.Any(static words => words.Contains("called off", StringComparison.Ordinal)), 10, "a word about it");
        driver.Close();
        driver.Begin();
        driver.StepUntil(() => LoadGridwise.GamePlaying, 20, "the start of play");
        driver.StepSeconds(6);
        Assert.False(PuzzleEvents.AnyActive);
        PuzzleEvents.RemotelyAdjustedEvent(false, Id, """{"Published":2,"Start":"2026-10-13T00:00:00+14:00","Duration":9}""");
        driver.StepUntil(() => PuzzleEvents.AnyActive, 12, "the event again");
        // New content doesn't change the adjusted dates.
        PuzzleEvents.ContentChanged();
        Assert.Equal(new DateTime(2026, 10, 21, 23, 59, 59), PuzzleEvents.Instance!.ActiveEvents[0].EndDate);
        driver.AssertNoErrors();
    }

    [Fact]
    public void An_event_that_is_put_off_takes_its_letter_along()
    {
        using var magazine = new Magazine();
        var driver = magazine.Driver;
        Hold(PuzzleEventType.PHRASE);
        var letters = new List<int>();
        foreach (var start in new[] { "14", "15", "14" })
        {
            PuzzleEvents.RemotelyAdjustedEvent(false, Id, $$"""{"Published":2,"Start":"2026-10-{{start}}","Duration":4}""");
            driver.StepSeconds(12);
            letters.Add(driver.World.Root.GetAllBelow<Notice>().Count);
        }
        Assert.Equal([1, 0, 1], letters);
        driver.AssertNoErrors();
    }

    /// <summary>The player closes the game before getting home, where the news would be shown. Meanwhile, the publisher may have put the event back.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Who_took_part_in_an_event_that_left_the_content_is_told_after_a_restart(bool returns)
    {
        using var magazine = new Magazine();
        var driver = magazine.Driver;
        Hold(PuzzleEventType.PHRASE);
        driver.StepUntil(() => driver.TryFind("Let's find them") is not null, 12, "the event");
        driver.StepSeconds(1);
        driver.Press("Let's find them");
        magazine.Open(Magazine.Month, 0);
        var place = ((PieceEvent)PuzzleEvents.Instance!.ActiveEvents[0]).Pieces[0].PuzzleLocation!;
        PuzzleEvents.Instance.ShowingPuzzleCompleted(place.type, place.ID);
        PuzzleDataManager.instance!.Database!.Run("DELETE FROM Events");
        PuzzleEvents.ContentChanged();
        driver.StepUntil(() => !PuzzleEvents.AnyActive, 5, "its early end");
        if (returns)
            Hold(PuzzleEventType.PHRASE);
        // The next time, the player closes the game again before it can show anything.
        driver.Close();
        driver.Begin();
        driver.StepUntil(() => LoadGridwise.GamePlaying, 20, "the start of play");
        foreach (var told in new[] { !returns, false })
        {
            driver.Close();
            driver.Begin();
            driver.StepUntil(() => LoadGridwise.GamePlaying, 20, "the start of play");
            driver.StepSeconds(8);
            Assert.Equal(told, driver.Words.Any(static words => words.Contains("called off", StringComparison.Ordinal)));
            Assert.Equal(returns, PuzzleEvents.AnyActive);
        }
        driver.AssertNoErrors();
    }

    /// <summary>The publisher changes an event on the evening before it begins. It must not start with the old dates first.</summary>
    [Theory]
    [InlineData("""{"Published":2,"Start":"2026-10-15","Duration":3}""", true)]
    [InlineData("""{"Published":2,"EventDisabled":true}""", false)]
    public void An_event_is_changed_before_it_begins(string adjustment, bool isHeld)
    {
        using var magazine = new Magazine(new DateTime(2026, 10, 13, 23, 59, 30));
        var driver = magazine.Driver;
        Hold(PuzzleEventType.PHRASE);
        PuzzleEvents.RemotelyAdjustedEvent(false, Id, adjustment);
        for (var second = 0; second < 60; second++)
        {
            driver.StepSeconds(1);
            Assert.False(PuzzleEvents.AnyActive);
        }
        driver.Close();
        driver.Begin(new DateTime(2026, 10, 14, 23, 59, 30));
        if (isHeld)
            driver.StepUntil(static () => PuzzleEvents.AnyActive, 60, "midnight");
        else
            driver.StepSeconds(45);
        driver.StepSeconds(2);
        Assert.Equal(isHeld, PuzzleEvents.AnyActive);
        driver.AssertNoErrors();
    }

    [Theory]
    [InlineData(14)]
    [InlineData(16)]
    public void An_event_that_is_printed_with_a_later_end_keeps_it_after_a_restart(int firstDay)
    {
        using var magazine = new Magazine(new DateTime(2026, 10, firstDay, 9, 0, 0));
        var driver = magazine.Driver;
        Hold(PuzzleEventType.PHRASE);
        driver.StepUntil(static () => PuzzleEvents.AnyActive, 12, "the event");
        PuzzleDataManager.instance!.Database!.Run("UPDATE Events SET Date_End=?", 22_10_2026);
        PuzzleEvents.ContentChanged();
        var end = new DateTime(2026, 10, 21, 23, 59, 59);
        Assert.Equal(end, PuzzleEvents.Instance!.ActiveEvents[0].EndDate);
        driver.Close();
        driver.Begin();
        driver.StepUntil(static () => PuzzleEvents.AnyActive, 20, "the event after the restart");
        Assert.Equal(end, PuzzleEvents.Instance!.ActiveEvents[0].EndDate);
        driver.AssertNoErrors();
    }

    [Fact]
    public void An_event_with_a_mistake_keeps_nobody_from_playing()
    {
        using var magazine = new Magazine();
        var driver = magazine.Driver;
        // A jigsaw without a picture.
        Hold(PuzzleEventType.JIGSAW, data: new byte[6]);
        driver.Close();
        driver.Begin();
        driver.StepUntil(static () => LoadGridwise.GamePlaying, 20, "the start of play");
        driver.AssertNoErrors();
    }

    /// <summary>The player has the game closed when the event is prolonged, and opens it after the old end.
    /// The news comes with the content, or as the publisher's change after the player was told that the event is over.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void An_event_that_is_prolonged_goes_on_for_who_was_away(bool isTold)
    {
        using var magazine = new Magazine();
        var driver = magazine.Driver;
        Hold(PuzzleEventType.PHRASE);
        driver.StepUntil(static () => PuzzleEvents.AnyActive, 12, "the event");
        var place = ((PieceEvent)PuzzleEvents.Instance!.ActiveEvents[0]).Pieces[0].PuzzleLocation!;
        PuzzleEvents.Instance.ShowingPuzzleCompleted(place.type, place.ID);
        driver.Close();
        driver.Begin(new DateTime(2026, 10, 18, 9, 0, 0));
        driver.StepUntil(static () => LoadGridwise.GamePlaying, 20, "the start of play");
        Assert.False(PuzzleEvents.AnyActive);
        if (isTold)
        {
            driver.StepUntil(() => driver.Words.Any(static words => words.Contains("This event is over", StringComparison.Ordinal)), 12, "its end");
            PuzzleEvents.RemotelyAdjustedEvent(false, Id, """{"Published":2,"Start":"2026-10-14","Duration":8}""");
        }
        else
        {
            PuzzleDataManager.instance!.Database!.Run("UPDATE Events SET Date_End=?", 22_10_2026);
            PuzzleEvents.ContentChanged();
        }
        driver.StepUntil(static () => PuzzleEvents.AnyActive, 12, "the event again");
        Assert.Equal(1, driver.Find<EventCard>().Event.PiecesCollected);
        driver.AssertNoErrors();
    }

    /// <summary>Version 1.2.2 didn't save which end the content had.</summary>
    [Fact]
    public void An_event_that_was_begun_with_an_older_version_gets_more_time_as_well()
    {
        using var magazine = new Magazine();
        var driver = magazine.Driver;
        Hold(PuzzleEventType.PHRASE);
        driver.StepUntil(static () => PuzzleEvents.AnyActive, 12, "the event");
        var held = PuzzleEvents.Instance!.ActiveEvents[0];
        GameSaveManager.SaveEventProgress(Id, false, held.StartDate, held.EndDate, held.ProgressData);
        PuzzleDataManager.instance!.Database!.Run("UPDATE Events SET Date_End=?", 22_10_2026);
        driver.Close();
        driver.Begin();
        driver.StepUntil(static () => PuzzleEvents.AnyActive, 20, "the event after the update");
        Assert.Equal(new DateTime(2026, 10, 21, 23, 59, 59), PuzzleEvents.Instance!.ActiveEvents[0].EndDate);
        driver.AssertNoErrors();
    }

    /// <summary>The other computer has begun the event a day earlier, and doesn't know yet that it was prolonged.</summary>
    [Fact]
    public void Another_computer_doesnt_bring_back_an_old_end()
    {
        using var magazine = new Magazine(new DateTime(2026, 10, 15, 9, 0, 0));
        Hold(PuzzleEventType.PHRASE);
        PuzzleDataManager.instance!.Database!.Run("UPDATE Events SET Date_End=?", 22_10_2026);
        PuzzleEvents.ContentChanged();
        magazine.Driver.StepUntil(static () => PuzzleEvents.AnyActive, 12, "the event");
        var (held, start) = (PuzzleEvents.Instance!.ActiveEvents[0], new DateTime(2026, 10, 14));
        Assert.True(held.MergeProgress(false, start, start.AddDays(4).AddSeconds(-1), held.ProgressData));
        Assert.Equal((start, new DateTime(2026, 10, 21, 23, 59, 59)), (held.StartDate, held.EndDate));
    }

    [Fact]
    public void Who_comes_on_the_last_evening_is_told_how_much_time_is_left()
    {
        using var magazine = new Magazine(new DateTime(2026, 10, 17, 21, 0, 0));
        var driver = magazine.Driver;
        Hold(PuzzleEventType.PHRASE);
        driver.StepUntil(() => driver.TryFind("Let's find them") is not null, 12, "the greeting");
        Assert.Contains(driver.Words, static words => words.Contains("02:59:", StringComparison.Ordinal));
        driver.AssertNoErrors();
    }

    [Fact]
    public void A_puzzle_that_is_open_at_the_end_of_the_event_still_wins_its_piece()
    {
        using var magazine = new Magazine(new DateTime(2026, 10, 17, 23, 59, 0));
        var driver = magazine.Driver;
        Hold(PuzzleEventType.PHRASE, phrase: "A");
        driver.StepUntil(() => driver.TryFind("Let's find them") is not null, 12, "the greeting");
        driver.StepSeconds(1);
        driver.Press("Let's find them");
        magazine.OpenLastCell(Magazine.Special, ((PieceEvent)PuzzleEvents.Instance!.ActiveEvents[0]).Pieces[0].PuzzleLocation!.page);
        driver.StepSeconds(60);
        driver.Type("1");
        driver.StepUntil(() => driver.CanPress("Collect"), 20, "the reward");
        driver.StepSeconds(1);
        driver.Press("Collect");
        driver.StepUntil(() => driver.TryFind("Event Completed!") is not null, 12, "the event's reward");
        Assert.False(PuzzleEvents.AnyActive);
        driver.AssertNoErrors();
    }

    /// <summary>New events start one after the other. Those already begun are there as soon as the game has started,
    /// and so is the welcome that wasn't shown yet.</summary>
    [Fact]
    public void All_begun_events_go_on_at_once()
    {
        using var magazine = new Magazine();
        var driver = magazine.Driver;
        Firebase_Database.Debugging = true;
        Hold(PuzzleEventType.PHRASE, Id, "A");
        Hold(PuzzleEventType.PHRASE_WORDS, Id + 1, "One");
        driver.StepUntil(static () => PuzzleEvents.Instance!.ActiveEvents.Count == 2, 12, "both events");
        driver.Close();
        driver.Begin();
        Firebase_Database.Debugging = true;
        driver.StepUntil(static () => PuzzleEvents.AnyActive, 20, "the events");
        Assert.Equal(2, PuzzleEvents.Instance!.ActiveEvents.Count);
        driver.StepSeconds(5);
        // Only their first start is measured.
        driver.StepUntil(static () => Firebase_Analytics.Instance!.File.Working.IsCompleted, 10, "what was measured");
        Assert.Equal(
            2,
            File.ReadLines(Path.Combine(driver.Folder, Firebase_Analytics.FileName))
                .Count(static line => line.Contains("\"event_start\"", StringComparison.Ordinal))
        );
        Assert.NotNull(driver.TryFind("Let's find them"));
        driver.AssertNoErrors();
    }

    /// <summary>The second event was begun on another computer, where this puzzle was still free.</summary>
    [Fact]
    public void Two_events_dont_share_a_puzzle()
    {
        using var magazine = new Magazine();
        Hold(PuzzleEventType.PHRASE, Id, "A");
        Hold(PuzzleEventType.PHRASE_WORDS, Id + 1, "One");
        magazine.Driver.StepUntil(static () => PuzzleEvents.Instance!.ActiveEvents.Count == 2, 12, "both events");
        var held = PuzzleEvents.Instance!.ActiveEvents.Cast<PieceEvent>().ToArray();
        var (first, second) = (held[0].Pieces[0], held[1].Pieces[0]);
        var free = second.PuzzleLocation!.ID;
        second.PuzzleLocation = first.PuzzleLocation;
        held[1].UpdatePieces();
        Assert.Equal(free, second.PuzzleLocation?.ID);
        magazine.Driver.AssertNoErrors();
    }

    private static void Hold(PuzzleEventType type, int id = Id, string? phrase = null, byte[]? data = null)
    {
        PuzzleDataManager.instance!.Database!.Run(
            "INSERT INTO Events VALUES (?, ?, ?, ?, 'A fact', 'Who', 'Find it', 0, 0, 2, 0, 'COIN.250;FH.15', ?, 'It is so.', NULL)",
            id,
            (int)type,
            14_10_2026,
            18_10_2026,
            data ?? (phrase is null ? TwoPieces(type) : TwoPieces(type, phrase, phrase))
        );
        PuzzleEvents.ContentChanged();
    }

    private static byte[] TwoPieces(PuzzleEventType type, string letters = "OK", string words = "Hello, world!")
    {
        using var data = new MemoryStream();
        using var writer = new BinaryWriter(data);
        if (type == PuzzleEventType.PHOTOALBUM)
        {
            writer.Write((ushort)1);
            writer.Write("By the sea");
            writer.Write(new byte[3]);
            writer.Write((ushort)2);
            for (short slot = 1; slot <= 2; slot++)
            {
                writer.Write((ushort)1);
                writer.Write(slot);
                writer.Write("A crab on guard");
                writer.Write(0L);
            }
        }
        else
        {
            writer.Write((byte)1);
            writer.Write(type == PuzzleEventType.PHRASE ? letters : words);
        }
        return data.ToArray();
    }
}
