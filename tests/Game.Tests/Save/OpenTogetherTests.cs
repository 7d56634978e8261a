using Gridwise.Adverts;
using Gridwise.AppFrame;
using Gridwise.Engine;
using Gridwise.Engine.Testing;
using Gridwise.Events;
using Gridwise.Game.Tests.Events;
using Gridwise.Game.Tests.Pages;
using Gridwise.Player.Content;
using Gridwise.Player.Save;
using Gridwise.Player.Wallet;
using Gridwise.Press.Database;
using Gridwise.Puzzles.Framework;
using Gridwise.Rules;
using Gridwise.Save;
using Gridwise.Ui;
using Gridwise.Wallet;

namespace Gridwise.Game.Tests.Save;

/// <summary>The game is open on two computers, and the player alternates between them.</summary>
public sealed class OpenTogetherTests : IDisposable
{
    private const int FirstPuzzle = 131;
    private const int SecondPuzzle = 132;
    private const int Letter = 9;

    private readonly string shared = Directory.CreateTempSubdirectory("gridwise-shared-").FullName;
    private readonly Magazine deskMagazine = new();
    private readonly Magazine lapMagazine = new();

    public OpenTogetherTests()
    {
        foreach (var computer in new[] { Desk, Lap })
        {
            computer.World.Enter();
            CloudSaveManager.SharedFolder = shared;
            computer.Close();
            computer.Begin();
            computer.StepUntil(() => LoadGridwise.GamePlaying, 20, "the start of play");
        }
    }

    private Driver Desk => deskMagazine.Driver;
    private Driver Lap => lapMagazine.Driver;

    public void Dispose()
    {
        deskMagazine.Dispose();
        lapMagazine.Dispose();
        BusyFolder.Delete(shared);
    }

    [Fact]
    public void The_game_that_lies_open_follows_the_one_that_is_played()
    {
        Lap.World.Enter();
        FinishDay(2);
        Desk.World.Enter();
        deskMagazine.OpenLastCell(Magazine.Month, 13);
        var open = ScreenTransitions.instance!.screenActivePuzzleID;
        Write(Letter);
        FinishDay(1);
        HandOn(Desk);

        Lap.World.Enter();
        Lap.StepUntil(() => PuzzleDataManager.instance!.IsPuzzleInProgress(PuzzleType.Sudoku, open), 35, "the puzzle begun on the other computer");
        var other = open == FirstPuzzle ? SecondPuzzle : FirstPuzzle;
        PuzzleDataManager.instance!.ForceCompleted(PuzzleType.Sudoku, open, true);
        PuzzleDataManager.instance.SavePuzzleUnlocked(PuzzleType.Sudoku, other, PuzzleDifficulty.Hard);
        Write(Letter);
        ScreenTransitions.instance!.notices!.RemoveNotice(Letter);
        GameSaveManager.rewards.ActiveGiftcardReward("COIN.250");
        GameSaveManager.InkColor_Index = 3;
        GameSaveManager.RecordHiddenIssue(Magazine.Special, true);
        GameSaveManager.instance!.SaveUserSettings();
        HandOn(Lap);
        var coins = GameSaveManager.Coins;

        Desk.World.Enter();
        Desk.StepUntil(() => GameSaveManager.Coins == coins, 60, "the other computer's coins");
        Desk.StepUntil(static () => Purse.All.Any(static purse => purse.CloudSign.Active), 1, "the sign at the purse");
        Assert.Equal(3, GameSaveManager.InkColor_Index);
        Desk.StepSeconds(1);
        Assert.Equal((2, 2 * Statistics.xpReward_Day + Statistics.xpReward_Puzzle), (GameSaveManager.Stats.PagesCompleted, GameSaveManager.Stats.XP));
        Assert.False(ScreenTransitions.instance!.notices!.IsShowingNotice(Letter));
        Desk.StepUntil(() => GameState.currentState == GameState.STATE.ShowingDailyPage, 10, "the way out of a puzzle that is solved");
        Assert.Contains("another computer", ScreenTransitions.instance!.puzzleUpdated!.Words!.Value);
        Desk.StepUntil(() => Desk.TryFind("Continue") is not null, 10, "the news of the purse, which waits for the end of a puzzle");
        Desk.Press("Continue");
        Assert.True(PuzzleDataManager.instance!.IsPuzzleInProgress(PuzzleType.Sudoku, other));
        Assert.Null(PuzzleDataManager.instance.GetIssueUsingDBID(Magazine.Special));

        // Without any playing, both files stop changing.
        for (var (before, turns) = ("", 0); before != Files(); turns++)
        {
            Assert.InRange(turns, 0, 10);
            before = Files();
            Rest();
        }
        Desk.AssertNoErrors();
        Lap.AssertNoErrors();
    }

    [Fact]
    public void A_level_that_both_have_reached_only_together_is_paid_once()
    {
        foreach (var (computer, id) in new[] { (Desk, 1), (Lap, 2) })
        {
            computer.World.Enter();
            Magazine.PayLevels("30.5");
            GameSaveManager.Stats.completedPuzzle(PuzzleType.Codeword, id, out var award);
            Assert.Equal((2, 30, 5), (award.Level, award.Coins, award.Tokens));
            Transactions.Awarded_PuzzleCompleted(0, 0, 0, PuzzleType.Codeword, id, 0);
        }
        Desk.World.Enter();
        HandOn(Desk);
        foreach (var computer in new[] { Lap, Desk, Lap })
        {
            computer.World.Enter();
            computer.StepUntil(static () => GameSaveManager.Coins > 600, 90, "the reward");
            HandOn(computer);
            Assert.Equal((3, 630, 105), (GameSaveManager.Stats.getAchievementLevel(PuzzleType.Codeword), GameSaveManager.Coins, GameSaveManager.Tokens));
        }
    }

    [Fact]
    public void The_shows_of_a_day_are_those_of_both_computers()
    {
        Lap.World.Enter();
        Magazine.Advertise();
        Lap.StepUntil(static () => VideoAds.CanShowVideo, 90, "a show");
        VideoAds.Instance!.ShowVideo(Prize.Coins("", 1), static _ => { });
        Lap.StepSeconds(13);
        SavedGame.Leave(Lap);
        Lap.Begin();
        Desk.World.Enter();
        Desk.StepUntil(static () => VideoAds.Instance!.TimesShown == 1, 90, "the other computer's show");
        Assert.Equal(9, VideoAds.Instance!.ShowsLeft);
        HandOn(Desk);
        Lap.World.Enter();
        HandOn(Lap);
        Assert.Equal((1, 9), (VideoAds.Instance!.TimesShown, VideoAds.Instance.ShowsLeft));
    }

    [Theory]
    [InlineData(true, 5000)]
    [InlineData(false, 900)]
    public void Purses_that_come_apart_while_both_are_open_are_left_to_the_player(bool takesOther, int coins)
    {
        Desk.World.Enter();
        GameSaveManager.UpdateCurrency_Remote(900, 100);
        deskMagazine.OpenLastCell(Magazine.Month, 13);
        Lap.World.Enter();
        PuzzleDataManager.instance!.ForceCompleted(PuzzleType.Sudoku, FirstPuzzle, true);
        GameSaveManager.UpdateCurrency_Remote(5000, 100);
        HandOn(Lap);

        Desk.World.Enter();
        Desk.StepUntil(static () => CloudDataFailedAutoMerge.instance!.IsVisible, 90, "the question");
        Desk.StepSeconds(1);
        Desk.Press(takesOther ? "The shared save" : "This computer's");
        Desk.Press("Choose this one");
        Desk.StepSeconds(1);
        Desk.Press("Keep this one");
        Desk.StepSeconds(40);
        Assert.Equal((coins, false), (GameSaveManager.Coins, Layers.AwaitAnswer));
        // Whoever keeps this computer's save plays on.
        Assert.Equal(!takesOther, GameState.currentState == GameState.STATE.ShowingPuzzle);
        Assert.Equal(takesOther, PuzzleDataManager.instance!.IsPuzzleCompleted(PuzzleType.Sudoku, FirstPuzzle, out _));
        Desk.AssertNoErrors();
    }

    /// <summary>A minimized game runs no frames until the player returns.</summary>
    [Fact]
    public void The_last_move_before_a_game_is_minimized_reaches_the_other_computer()
    {
        Lap.World.Enter();
        lapMagazine.OpenLastCell(Magazine.Month, 13);
        var open = ScreenTransitions.instance!.screenActivePuzzleID;
        Lap.Press(Key.D1, Key.Shift);
        Lap.World.NotifyFocus(false);
        Lap.World.NotifyPause(true);
        var left = ReadBoard();
        Assert.NotNull(left);
        Desk.World.Enter();
        Desk.StepUntil(() => left.AsSpan().SequenceEqual(ReadBoard()), 90, "the last move");

        byte[]? ReadBoard() => GameSaveManager.instance!.RetreiveSaveData(PuzzleType.Sudoku, open, out _, out _, out _);
    }

    /// <summary>Until then, the player would go on with an old board.</summary>
    [Theory, InlineData(0.5, 1), InlineData(3, 5)]
    public void A_laptop_that_comes_online_after_it_was_opened_soon_has_what_was_played_meanwhile(double online, double soon)
    {
        Lap.World.Enter();
        Lap.World.NotifyFocus(false);
        Lap.StepSeconds(1);
        Desk.World.Enter();
        PuzzleDataManager.instance!.ForceCompleted(PuzzleType.Sudoku, FirstPuzzle, true);
        HandOn(Desk);
        Lap.World.Enter();
        Directory.Move(shared, shared + ".away");
        Lap.World.NotifyFocus(true);
        Lap.StepSeconds(online);
        Directory.Move(shared + ".away", shared);
        Lap.StepSeconds(soon);
        Assert.True(PuzzleDataManager.instance!.IsPuzzleCompleted(PuzzleType.Sudoku, FirstPuzzle, out _));
    }

    /// <summary>An evening at the desk is still on its way when the laptop is opened in the morning.</summary>
    /// <param name="isStarted">Whether the game is started on the laptop, where the puzzle is still unknown. Otherwise, it was left open there.</param>
    /// <param name="minutes">How long the laptop is awake without any news. After some minutes, its moves count as much as the evening.</param>
    [Theory, InlineData(false, 0), InlineData(true, 0), InlineData(false, 6)]
    public void The_first_move_of_a_morning_doesnt_replace_the_evening_on_the_other_computer(bool isStarted, int minutes)
    {
        foreach (var computer in new[] { Desk, Lap })
        {
            computer.World.Enter();
            computer.StepSeconds(400);
        }
        if (!isStarted)
            lapMagazine.OpenLastCell(Magazine.Month, 13);
        // Nothing may be under way any more, or the laptop would get the evening in its sleep.
        HandOn(Lap);
        if (isStarted)
            Lap.Close();

        Desk.World.Enter();
        deskMagazine.Open(Magazine.Month, 13);
        PuzzleDataManager.instance!.SavePuzzleUnlocked(PuzzleType.Sudoku, FirstPuzzle, PuzzleDifficulty.Hard);
        var evening = PuzzleDataManager.instance.GetPuzzle(PuzzleType.Sudoku, FirstPuzzle)!.GetSave()!;
        (evening[^2], evening[^1]) = (0b10, 0x40);
        GameSaveManager.instance!.SaveGameData(PuzzleType.Sudoku, FirstPuzzle, evening, -(int)PuzzleDifficulty.Hard, 5, false, true);
        HandOn(Desk);
        Desk.Close();

        Directory.Move(shared, shared + ".away");
        if (isStarted)
        {
            Lap.Begin();
            Lap.StepUntil(() => LoadGridwise.GamePlaying, 20, "the start of play");
            lapMagazine.OpenLastCell(Magazine.Month, 13);
        }
        Lap.World.Enter();
        Lap.World.Clock.Date += TimeSpan.FromHours(isStarted ? 0 : 10);
        Lap.StepSeconds(minutes * 60 + 2);
        Lap.Press(Key.D1, Key.Shift);
        Lap.StepSeconds(2);
        var morning = ReadBoard();
        Directory.Move(shared + ".away", shared);
        HandOn(Lap);
        Assert.Equal(minutes > 0 ? morning : evening, ReadBoard());
        if (minutes > 0)
            return;
        Lap.Press(Key.Z, Key.Control);
        Lap.StepSeconds(2);
        Assert.Equal(morning, ReadBoard());

        static byte[]? ReadBoard() => GameSaveManager.instance!.RetreiveSaveData(PuzzleType.Sudoku, FirstPuzzle, out _, out _, out _);
    }

    /// <summary>Otherwise, a stroke would go on in a board that has changed below it, or begin on one that no longer counts.</summary>
    [Fact]
    public void An_open_puzzle_only_changes_once_the_pointer_is_released_and_shows_it_at_once()
    {
        Desk.World.Enter();
        deskMagazine.OpenLastCell(Magazine.Month, 13);
        var id = ScreenTransitions.instance!.screenActivePuzzleID;
        Desk.World.Input.PointerPressed(default, PointerButton.Right);
        GameSaveManager.instance!.SaveGameData(PuzzleType.Sudoku, id, null, 3, 60, true, true);
        GameState.instance!.RemotePuzzleSaveChanged(PuzzleType.Sudoku, id);
        Desk.StepSeconds(5);
        Assert.False(PuzzleDataManager.instance!.IsPuzzleCompleted(PuzzleType.Sudoku, id, out _));
        Desk.World.Input.PointerReleased(default, PointerButton.Right);
        Desk.StepUntil(() => PuzzleDataManager.instance.IsPuzzleCompleted(PuzzleType.Sudoku, id, out _), 5, "the other computer's progress");
        Assert.NotEqual(GameState.STATE.ShowingPuzzle, GameState.currentState);
    }

    /// <summary>The player comes back to an open puzzle, and the game merges it together with years of play.</summary>
    [Fact]
    public void A_move_right_after_a_merge_doesnt_replace_what_was_merged()
    {
        const byte marks = 0x40;
        Desk.World.Enter();
        deskMagazine.OpenLastCell(Magazine.Month, 13);
        var open = ScreenTransitions.instance!.screenActivePuzzleID;
        var board = PuzzleDataManager.instance!.GetPuzzle(PuzzleType.Sudoku, open)!.GetSave()!;
        (board[^2], board[^1]) = (0b10, marks);
        Lap.World.Enter();
        for (var other = 1; other <= 2000; other++)
            GameSaveManager.instance!.SaveGameData(PuzzleType.Sudoku, open + other, null, 1, 5, true, true);
        GameSaveManager.instance!.SaveGameData(PuzzleType.Sudoku, open, board, -(int)PuzzleDifficulty.Hard, 5, false, true);
        HandOn(Lap);
        Desk.World.Enter();
        Desk.StepUntil(() => ReadBoard()?.SequenceEqual(board) == true, 60, "the other computer's pencil mark");
        Desk.Press(Key.D1, Key.Shift);
        Desk.StepSeconds(2);
        Assert.Equal([0b11, marks], ReadBoard()![^2..]);

        byte[]? ReadBoard() => GameSaveManager.instance!.RetreiveSaveData(PuzzleType.Sudoku, open, out _, out _, out _);
    }

    /// <summary>Saves store all crosswords as one kind, but pages distinguish three.</summary>
    [Fact]
    public void A_diamond_solved_on_the_other_computer_shows_on_its_page()
    {
        const int diamond = 777;
        Desk.World.Enter();
        var slot = new PuzzleOnAPage(PuzzleType.Crossword_Diamond, 0, 0, 0, 0, 0, diamond);
        PuzzleDataManager.instance!.GetIssueUsingDBID(Magazine.Month)!.Pages[0].Puzzles.Add(slot);
        GameSaveManager.instance!.SaveGameData(PuzzleType.Crossword, diamond, null, 3, 60, true, true);
        GameState.instance!.RemotePuzzleSaveChanged(PuzzleType.Crossword, diamond);
        Desk.StepSeconds(5);
        Assert.True(slot.cache_Completed);
    }

    /// <summary>An open game saves a puzzle again when it merges it. That must not count as later than the moves that are still on their way.</summary>
    [Fact]
    public void Moves_that_a_game_hasnt_seen_yet_are_newer_than_what_it_merges()
    {
        Desk.World.Enter();
        deskMagazine.Open(Magazine.Month, 13);
        PuzzleDataManager.instance!.SavePuzzleUnlocked(PuzzleType.Sudoku, FirstPuzzle, PuzzleDifficulty.Easy);
        Lap.World.Enter();
        PuzzleDataManager.instance!.ForceCompleted(PuzzleType.Sudoku, FirstPuzzle, true);
        PuzzleDataManager.instance.SavePuzzleUnlocked(PuzzleType.Sudoku, FirstPuzzle, PuzzleDifficulty.Easy);
        HandOn(Lap);
        GameSaveManager.instance!.SaveGameData(PuzzleType.Sudoku, FirstPuzzle, [7], -(int)PuzzleDifficulty.Easy, 5, true, true);
        foreach (var computer in new[] { Desk, Lap })
        {
            computer.World.Enter();
            HandOn(computer);
        }
        Assert.Equal([7], GameSaveManager.instance.RetreiveSaveData(PuzzleType.Sudoku, FirstPuzzle, out _, out _, out _));
    }

    /// <summary>The player has finished it on the other computer, and pays for playing it again there.</summary>
    [Fact]
    public void A_replay_doesnt_begin_with_what_was_played_here_before()
    {
        Desk.World.Enter();
        deskMagazine.OpenLastCell(Magazine.Month, 13);
        var open = ScreenTransitions.instance!.screenActivePuzzleID;
        Desk.Press(Key.D1, Key.Shift);
        HandOn(Desk);
        Lap.World.Enter();
        PuzzleDataManager.instance!.ForceCompleted(PuzzleType.Sudoku, open, true);
        PuzzleDataManager.instance.SavePuzzleUnlocked(PuzzleType.Sudoku, open, PuzzleDifficulty.Easy);
        foreach (var computer in new[] { Lap, Desk, Lap })
        {
            computer.World.Enter();
            HandOn(computer);
            Assert.Null(GameSaveManager.instance!.RetreiveSaveData(PuzzleType.Sudoku, open, out var level, out _, out _));
            Assert.Equal(-(int)PuzzleDifficulty.Easy, level);
        }
    }

    /// <summary>Puzzles solved on both computers are counted together as soon as they are merged, without a restart.</summary>
    [Fact]
    public void Puzzles_solved_apart_are_counted_together_at_once()
    {
        foreach (var (computer, id) in new[] { (Lap, FirstPuzzle), (Desk, SecondPuzzle) })
        {
            computer.World.Enter();
            PuzzleDataManager.instance!.ForceCompleted(PuzzleType.Sudoku, id, true);
            PuzzleDataManager.instance.RecomputeAllPuzzleStats();
            HandOn(computer);
        }
        Desk.StepUntil(static () => GameSaveManager.Stats.PuzzlesCompleted == 2, 60, "the count");
    }

    /// <summary>Help is only free in the first puzzle of a kind. What the open one charges has to be on its buttons.</summary>
    [Fact]
    public void Help_shows_its_price_once_a_puzzle_of_this_kind_is_solved_on_the_other_computer()
    {
        const int price = 20;
        Desk.World.Enter();
        PuzzleDataManager.instance!.Database!.Run("INSERT INTO Config_int VALUES (?, 'SolveCellCost', ?)", (int)PuzzleType.Sudoku, price);
        PuzzleDataManager.instance.reloadConfig();
        deskMagazine.OpenLastCell(Magazine.Month, 13);
        var help = Desk.FindAll<HelpButton>().Single(static help => help.CostKey == "SolveCellCost");
        Assert.Equal("Free", help.Price.Value);
        var other = ScreenTransitions.instance!.screenActivePuzzleID == FirstPuzzle ? SecondPuzzle : FirstPuzzle;

        Lap.World.Enter();
        PuzzleDataManager.instance!.ForceCompleted(PuzzleType.Sudoku, other, true);
        HandOn(Lap);

        Desk.World.Enter();
        Desk.StepUntil(static () => GameSaveManager.Stats.PuzzlesCompleted == 1, 60, "the count");
        Desk.StepSeconds(1);
        Assert.Equal($"-{price}", help.Price.Value);
    }

    /// <summary>The page shows the puzzle in small, so the game has loaded it, and merges whatever the other computer sends.</summary>
    /// <param name="isReplay">Whether it was solved here before. Undo would then solve it again, and end the game that was paid for.</param>
    [Theory, InlineData(false), InlineData(true)]
    public void Undo_doesnt_take_back_what_was_played_on_the_other_computer(bool isReplay)
    {
        Desk.World.Enter();
        deskMagazine.Open(Magazine.Month, 13);
        var model = PuzzleDataManager.instance!.GetPuzzle(PuzzleType.Sudoku, FirstPuzzle)!;
        var board = model.GetSave()!;
        if (isReplay)
        {
            PuzzleDataManager.instance.ForceCompleted(PuzzleType.Sudoku, FirstPuzzle, true);
            HandOn(Desk);
            Lap.World.Enter();
            Lap.StepUntil(static () => PuzzleDataManager.instance!.IsPuzzleCompleted(PuzzleType.Sudoku, FirstPuzzle, out _), 60, "the solved puzzle");
        }
        foreach (var digit in new byte[] { 2, 3 })
        {
            Lap.World.Enter();
            board[^2] = digit;
            GameSaveManager.instance!.SaveGameData(PuzzleType.Sudoku, FirstPuzzle, board, -(int)PuzzleDifficulty.Hard, 5, isReplay, true);
            HandOn(Lap);
            Desk.World.Enter();
            HandOn(Desk);
            Desk.StepUntil(() => model.GetSave()![^2] == digit, 60, "the other computer's move");
        }
        Assert.False(model.CanUndo());
    }

    /// <summary>One computer can only start the event after enough solved puzzles were merged.
    /// The other one finishes it, and later receives a piece that was won in between.</summary>
    [Fact]
    public void An_event_begun_on_one_goes_on_with_its_pieces_on_the_other_and_stays_finished()
    {
        foreach (var (magazine, entry) in new[] { (lapMagazine, 3), (deskMagazine, 0) })
            ApartTests.Hold(magazine, PuzzleEventType.PHRASE, [1, 5, .. "WHALE"u8], entry);
        Desk.StepUntil(() => Desk.TryFind("Let's find them") is not null, 20, "the event's greeting");
        Desk.StepSeconds(1);
        Desk.Press("Let's find them");
        var held = Held;
        Win();
        for (var id = 1; id <= 3; id++)
            PuzzleDataManager.instance!.ForceCompleted(PuzzleType.Codeword, id, true);
        PuzzleDataManager.instance!.RecomputeAllPuzzleStats();
        HandOn(Desk);

        Lap.World.Enter();
        Lap.StepUntil(static () => PuzzleEvents.AnyActive, 90, "the event on the other computer");
        Assert.Equal(1, Held.PiecesCollected);

        Desk.World.Enter();
        while (!held.Completed)
            Win();
        PuzzleEvents.Instance!.EventCompleted(held);
        Lap.World.Enter();
        Win();
        GameSaveManager.add_Coins(7);
        Lap.StepSeconds(1);
        Lap.Close();
        Desk.World.Enter();
        Desk.StepUntil(static () => GameSaveManager.Coins % 10 == 7, 90, "the other computer's news");
        Assert.True(held.Completed);
        Desk.AssertNoErrors();

        static void Win()
        {
            var place = Held.Pieces.Find(static piece => !piece.Collected)!.PuzzleLocation!;
            PuzzleEvents.Instance!.ShowingPuzzleCompleted(place.type, place.ID);
        }
    }

    /// <summary>The other computer has read the publisher's list first, and has already shared what it read.</summary>
    [Fact]
    public void A_prolonged_event_is_prolonged_in_both_open_games()
    {
        const string change = """{"Published":2,"Start":"2026-10-14","Duration":14}""";
        foreach (var magazine in new[] { lapMagazine, deskMagazine })
        {
            ApartTests.Hold(magazine, PuzzleEventType.PHRASE, [1, 5, .. "WHALE"u8]);
            magazine.Driver.StepUntil(static () => PuzzleEvents.AnyActive, 20, "the event");
        }
        Lap.World.Enter();
        PuzzleEvents.RemotelyAdjustedEvent(false, Held.ID, change);
        HandOn(Lap);
        Desk.World.Enter();
        Desk.StepUntil(() => Desk.TryFind("Let's find them") is not null, 20, "the event's greeting");
        Desk.StepSeconds(1);
        Desk.Press("Let's find them");
        Desk.StepUntil(static () => GameSaveManager.LoadEvent_RemoteAdjust(Held.ID)!.Length > 0, 90, "the other computer's news");
        PuzzleEvents.RemotelyAdjustedEvent(false, Held.ID, change);
        Assert.Equal(new DateTime(2026, 10, 27, 23, 59, 59), Held.EndDate);
        Desk.AssertNoErrors();
    }

    /// <summary>Each player's save has its own keys on the computer.</summary>
    [Fact]
    public void Another_player_finds_a_save_of_his_own_and_leaves_the_first_one_as_it_was()
    {
        Desk.World.Enter();
        FinishDay(1);
        GameSaveManager.add_Coins(17);
        foreach (var (player, coins, days) in new[] { ("anna", 600, 0), ("default.", 617, 1), ("anna", 605, 0) })
        {
            CloudSaveManager.currentPlayerIdentifier = player;
            GameSaveManager.instance!.ReopenSave();
            Desk.Step();
            Desk.StepUntil(() => LoadGridwise.GamePlaying, 20, "the other save");
            Assert.Equal((coins, days), (GameSaveManager.Coins, GameSaveManager.Stats.PagesCompleted));
            if (player == "anna")
                GameSaveManager.add_Coins(5);
            Desk.StepSeconds(1);
        }
        Desk.Close();
        Desk.Begin();
        Desk.StepUntil(() => LoadGridwise.GamePlaying, 20, "the start of play");
        Assert.Equal(610, GameSaveManager.Coins);
        Desk.AssertNoErrors();
    }

    private static PieceEvent Held => (PieceEvent)PuzzleEvents.Instance!.ActiveEvents[0];

    private static void Write(int letter) =>
        ScreenTransitions.instance!.notices!.AddNotice(
            new()
            {
                ID = letter,
                container = new() { Height = 400 },
            }
        );

    private static void FinishDay(int day) => GameSaveManager.Stats.completedPage(999 + day, day * 1_000_000 + 10_2026, day, out _, out _, false);

    /// <summary>Runs until the computer has merged the others' progress, and has sent its own. On a busy computer, that may take long.</summary>
    private static void HandOn(Driver computer)
    {
        Exchange();
        computer.StepSeconds(35);
        Exchange();

        void Exchange()
        {
            var exchange = CloudSaveManager.Exchange();
            computer.StepUntil(() => exchange.IsCompleted, 20, "the shared folder");
        }
    }

    private void Rest()
    {
        for (var turn = 0; turn < 3; turn++)
        {
            foreach (var computer in new[] { Desk, Lap })
            {
                computer.World.Enter();
                HandOn(computer);
            }
        }
    }

    private string Files() => string.Join('\n', Directory.EnumerateFiles(shared, "*.save.json").Order().Select(File.ReadAllText));
}
