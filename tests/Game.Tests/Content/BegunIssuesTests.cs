using Gridwise.AppFrame;
using Gridwise.Engine.Testing;
using Gridwise.Game.Tests.Pages;
using Gridwise.Game.Tests.Save;
using Gridwise.Platform.Folder;
using Gridwise.Platform.Server;
using Gridwise.Player.Content;
using Gridwise.Player.Save;
using Gridwise.Press.Database;
using Gridwise.Rules;
using Gridwise.Server.Tests.Stage;
using Microsoft.Data.Sqlite;

namespace Gridwise.Game.Tests.Content;

/// <summary>Different builds of the game print different puzzles for the same month. A player who has begun one keeps that edition.</summary>
public sealed class BegunIssuesTests : IDisposable
{
    private const int Begun = 131;
    private const int NeverBegun = 191;
    private const int OtherPrint = 5000;
    private const int GuestsPuzzle = Magazine.PagesAMonth * 10 + 1;

    private readonly string shared = Directory.CreateTempSubdirectory("gridwise-shared-").FullName;

    public void Dispose() => Directory.Delete(shared, true);

    [Fact]
    public void A_begun_month_outlives_the_working_copy_and_comes_to_the_other_computer()
    {
        using var magazine = new Magazine();
        var desk = magazine.Driver;
        Share(desk);
        PuzzleDataManager.instance!.SavePuzzleUnlocked(PuzzleType.Sudoku, Begun, PuzzleDifficulty.Hard);
        desk.Close();

        // Delete all content except what comes with this game, which doesn't include the month.
        File.Delete(Path.Combine(desk.Folder, ContentFiles.WorkingName));
        Start(desk);
        Assert.True(HasBegun(desk, Begun));
        Assert.Null(PuzzleDataManager.instance!.GetIssueUsingDBID(Magazine.Special));
        Assert.True(PuzzleDataManager.instance.ImportPuzzle(PuzzleType.Sudoku, Begun));
        Assert.True(PuzzleDataManager.instance.ImportSnippet(1, out _, out _, out _, out _));
        desk.Close();

        // The shared file is damaged. The computer that needs it asks for it, and gets another copy.
        var file = Path.Combine(shared, "issues", $"{Magazine.Month}.db");
        File.WriteAllBytes(file, File.ReadAllBytes(file)[..5000]);
        using var lap = new Magazine();
        PrintAnew(lap.Driver, true);
        Share(lap.Driver);
        lap.Driver.StepUntil(() => File.Exists(file + ".damaged"), 20, "the complaint");
        Start(desk);
        desk.StepUntil(() => File.Exists(Path.ChangeExtension(file, "2.db")), 20, "a whole file for the others");
        lap.Driver.StepUntil(() => !HasOtherPrint(lap.Driver), 60, "the other computer's issue");
        Assert.True(HasBegun(lap.Driver, Begun));
        lap.Driver.AssertNoErrors();
    }

    [Theory, InlineData(false), InlineData(true)]
    public void A_damaged_file_in_the_account_is_replaced_as_well(bool isDatabase)
    {
        using var account = new SharedAccount();
        using var game = TestServer.Connect(account.Address, Path.Combine(shared, "game"), static _ => { });
        var files = new ServerFiles(game, static (from, to) => File.Copy(from, to), static _ => { });
        var damaged = Path.Combine(shared, $"{Magazine.Month}.db");
        if (isDatabase)
            using (var other = new SqliteConnection($"Data Source={damaged};Pooling=False"))
            {
                other.Open();
                other.Run("PRAGMA journal_mode=WAL");
            }
        else
            File.WriteAllText(damaged, "Something else");
        Await(AccountPlace.Enter(game));
        Assert.True(Await(files.Offer(damaged, TestContext.Current.CancellationToken)));

        using var deskMagazine = new Magazine();
        using var lapMagazine = new Magazine();
        var (desk, lap) = (deskMagazine.Driver, lapMagazine.Driver);
        PrintAnew(lap, false);
        Play(desk, 1, 0);
        Join(lap);
        lap.StepUntil(() => IsThere($"{Magazine.Month}.db.damaged"), 20, "the complaint", every: 1);
        Join(desk);
        desk.StepUntil(() => IsThere($"{Magazine.Month}.2.db"), 20, "a good file for the others", every: 1);
        lap.StepUntil(() => !HasOtherPrint(lap), 60, "the other computer's issue");

        void Join(Driver computer)
        {
            account.Join(computer);
            Start(computer);
        }

        bool IsThere(string name) => Await(files.Names(TestContext.Current.CancellationToken)).Contains(name);
    }

    /// <summary>Whoever can write into the shared place could otherwise keep the game busy for years, and from closing.</summary>
    [Fact]
    public void A_shared_issue_that_would_take_too_long_to_read_counts_as_damaged()
    {
        var file = Path.Combine(Directory.CreateDirectory(Path.Combine(shared, "issues")).FullName, $"{Magazine.Month}.db");
        using (var trap = ContentDatabase.Open(file))
        {
            trap.Run(
                "CREATE TABLE IssuePagePuzzle AS WITH RECURSIVE slot(n) AS (SELECT 1 UNION ALL SELECT n+1 FROM slot WHERE n<500) "
                    + "SELECT 1 AS IssuePageID, 9 AS Type, 1 AS PuzzleID FROM slot"
            );
            trap.Run("CREATE TABLE IssuePage AS SELECT IssuePageID, 1 AS PageNumber, ? AS IssueID FROM IssuePagePuzzle", Magazine.Month);
            trap.Run("CREATE TABLE Issue AS SELECT IssueID FROM IssuePage");
        }
        using var magazine = new Magazine();
        Share(magazine.Driver);
        magazine.Driver.StepUntil(() => File.Exists(file + ".damaged"), 20, "the complaint");
    }

    /// <summary>It was uploaded again and again, each time with the next number, until the disk was full.</summary>
    [Fact]
    public void A_computer_whose_own_copy_is_damaged_asks_for_another()
    {
        using var magazine = new Magazine();
        var desk = magazine.Driver;
        Share(desk);
        PuzzleDataManager.instance!.SavePuzzleUnlocked(PuzzleType.Sudoku, Begun, PuzzleDifficulty.Hard);
        var file = Path.Combine(shared, "issues", $"{Magazine.Month}.db");
        desk.StepUntil(() => File.Exists(file), 20, "the first copy");
        desk.Close();
        foreach (var copy in new[] { file, Path.Combine(desk.Folder, "begun", $"{Magazine.Month}.db") })
            File.WriteAllBytes(copy, File.ReadAllBytes(copy)[..5000]);
        Start(desk);
        desk.StepUntil(() => File.Exists(file + ".damaged"), 20, "the complaint");
        desk.StepSeconds(100);
        Assert.Equal(2, Directory.GetFiles(Path.GetDirectoryName(file)!).Length);
    }

    /// <summary>With version 1.2.3, a virus scanner could prevent the sharing of an issue. Each attempt left such a file, twice a minute.</summary>
    [Fact]
    public async Task Files_that_were_never_finished_leave_the_shared_folder()
    {
        var (left, coming) = ($"202612.db.{Guid.NewGuid():N}.next", $"202701.db.{Guid.NewGuid():N}.next");
        foreach (var name in new[] { left, coming, "202611.db" })
            await File.WriteAllTextAsync(Path.Combine(shared, name), "", TestContext.Current.CancellationToken);
        foreach (var name in new[] { left, "202611.db" })
            File.SetLastWriteTimeUtc(Path.Combine(shared, name), DateTime.UtcNow.AddDays(-2));
        Assert.Equal(["202611.db", coming], (await new FolderFiles(shared).Names(TestContext.Current.CancellationToken)).Order());
    }

    /// <summary>Two builds have printed the same month, and the player has begun it on both computers before they share the save.</summary>
    [Theory]
    [InlineData(3, 1, false)]
    [InlineData(1, 3, true)]
    public void Both_computers_go_on_with_the_print_that_holds_more_of_what_was_done(int onDesk, int onLap, bool otherPrintHolds)
    {
        using var deskMagazine = new Magazine();
        using var lapMagazine = new Magazine();
        var (desk, lap) = (deskMagazine.Driver, lapMagazine.Driver);
        PrintAnew(lap, false);
        Play(desk, onDesk, 0);
        Play(lap, onLap, OtherPrint);
        Share(desk);
        desk.StepUntil(() => File.Exists(Path.Combine(shared, "issues", $"{Magazine.Month}.db")), 20, "the first print");
        Share(lap);
        // It takes a while until both know about each other.
        for (
            var look = 0;
            look < 100 && !(HasOtherPrint(desk) == otherPrintHolds && HasOtherPrint(lap) == otherPrintHolds && HasAll(desk) && HasAll(lap));
            look++
        )
        {
            desk.StepSeconds(20);
            lap.StepSeconds(20);
        }
        Assert.Equal((otherPrintHolds, otherPrintHolds), (HasOtherPrint(desk), HasOtherPrint(lap)));
        Assert.Equal((true, true), (HasAll(desk), HasAll(lap)));
        desk.AssertNoErrors();
        lap.AssertNoErrors();

        bool HasAll(Driver computer) =>
            Enumerable.Range(0, onDesk).All(page => HasBegun(computer, page * 10 + 1))
            && Enumerable.Range(0, onLap).All(page => HasBegun(computer, page * 10 + 1 + OtherPrint));
    }

    /// <summary>The laptop has added a puzzle to the desk's print, but can't share that on the same day.</summary>
    [Fact]
    public void A_puzzle_that_was_added_to_a_print_is_shared_after_the_next_start_at_the_latest()
    {
        using var deskMagazine = new Magazine();
        using var lapMagazine = new Magazine();
        var (desk, lap) = (deskMagazine.Driver, lapMagazine.Driver);
        var obstacle = Directory.CreateDirectory(Path.Combine(shared, "issues", $"{Magazine.Month}.2.db"));
        BeginApart(desk, lap);
        desk.Close();
        Share(lap);
        lap.StepUntil(() => !HasOtherPrint(lap), 100, "the desk's print");
        lap.StepSeconds(25);
        lap.Close();
        obstacle.Delete();

        Start(lap);
        lap.StepUntil(() => File.Exists(obstacle.FullName), 100, "the print with the puzzle");
        lap.Close();
        Start(desk);
        desk.StepUntil(() => HasBegun(desk, 1 + OtherPrint), 100, "the puzzle");
    }

    /// <summary>A sync program brings the laptop's print, with a puzzle that was added to it, before the laptop's save.</summary>
    [Fact]
    public void A_print_that_comes_before_its_save_is_taken_as_soon_as_the_save_is_there()
    {
        using var deskMagazine = new Magazine();
        using var lapMagazine = new Magazine();
        var (desk, lap) = (deskMagazine.Driver, lapMagazine.Driver);
        BeginApart(desk, lap);
        Share(lap);
        lap.StepUntil(() => File.Exists(Path.Combine(shared, "issues", $"{Magazine.Month}.2.db")), 100, "the print with the puzzle");
        var save = new FileInfo(Path.Combine(shared, $"{CloudSaveManager.ComputerName}.save.json"));
        SavedGame.Leave(lap);
        var place = save.FullName;
        save.MoveTo(Path.Combine(shared, "on its way"));
        desk.StepSeconds(70);
        Assert.False(HasBegun(desk, 1 + OtherPrint));
        save.MoveTo(place);
        desk.StepUntil(() => HasBegun(desk, 1 + OtherPrint), 100, "the puzzle");
    }

    [Fact]
    public void An_issue_that_arrives_waits_until_its_page_has_gone_from_the_screen()
    {
        using var deskMagazine = new Magazine();
        using var lapMagazine = new Magazine();
        var (desk, lap) = (deskMagazine.Driver, lapMagazine.Driver);
        PrintAnew(lap, false);
        Share(lap);
        lapMagazine.Open(Magazine.Month, 3);
        Play(desk, 1, 0);
        Share(desk);
        desk.StepUntil(() => File.Exists(Path.Combine(shared, "issues", $"{Magazine.Month}.db")), 20, "the issue");
        lap.StepSeconds(80);
        Assert.True(HasOtherPrint(lap));
        // After the issue was received, it isn't requested again.
        File.WriteAllText(Path.Combine(shared, "issues", $"{Magazine.Month}.db"), "");
        ScreenTransitions.instance!.ReturnToHUB();
        lap.StepUntil(() => !HasOtherPrint(lap), 60, "the issue at home");
        lap.AssertNoErrors();
    }

    [Fact]
    public void A_guest_at_the_computer_doesnt_take_home_what_its_owner_has_begun()
    {
        using var magazine = new Magazine();
        var computer = magazine.Driver;
        Play(computer, 1, 0);
        computer.Close();
        File.Delete(Path.Combine(computer.Folder, "preferences.json"));
        File.Delete(Path.Combine(computer.Folder, "preferences.json.last"));
        Start(computer);
        PuzzleDataManager.instance!.SavePuzzleUnlocked(PuzzleType.Sudoku, GuestsPuzzle, PuzzleDifficulty.Hard);
        Share(computer);
        var issues = Path.Combine(shared, "issues");
        computer.StepUntil(() => File.Exists(Path.Combine(issues, $"{Magazine.Special}.db")), 60, "the guest's own issue");
        computer.StepSeconds(40);
        Assert.False(File.Exists(Path.Combine(issues, $"{Magazine.Month}.db")));
    }

    private static T Await<T>(Task<T> work) => work.GetAwaiter().GetResult();

    /// <summary>Each computer has its own print, and the player has begun puzzles in both. So far, only the desk shares its print.</summary>
    private void BeginApart(Driver desk, Driver lap)
    {
        PrintAnew(lap, false);
        Play(desk, 3, 0);
        Play(lap, 1, OtherPrint);
        Share(desk);
        desk.StepUntil(() => File.Exists(Path.Combine(shared, "issues", $"{Magazine.Month}.db")), 20, "the first print");
    }

    private static void Play(Driver computer, int puzzles, int print)
    {
        computer.World.Enter();
        computer.StepUntil(() => LoadGridwise.GamePlaying, 20, "the start of play");
        for (var page = 0; page < puzzles; page++)
            PuzzleDataManager.instance!.SavePuzzleUnlocked(PuzzleType.Sudoku, page * 10 + 1 + print, PuzzleDifficulty.Hard);
    }

    /// <summary>Gives a closed computer an edition of the month that hardly has any puzzles in common with the other one.</summary>
    private static void PrintAnew(Driver computer, bool isNew)
    {
        computer.Close();
        if (isNew)
        {
            File.Delete(Path.Combine(computer.Folder, "preferences.json"));
            File.Delete(Path.Combine(computer.Folder, "preferences.json.last"));
        }
        Directory.Delete(Path.Combine(computer.Folder, "begun"), true);
        using (var connection = ContentDatabase.Open(Path.Combine(computer.Folder, ContentFiles.WorkingName)))
        {
            connection.Run("UPDATE IssuePagePuzzle SET PuzzleID=PuzzleID+? WHERE Type=? AND PuzzleID<>?", OtherPrint, (int)PuzzleType.Sudoku, Begun);
            connection.Run("UPDATE Sudoku SET PuzzleID=PuzzleID+? WHERE PuzzleID<>?", OtherPrint, Begun);
        }
        computer.Begin();
    }

    private static bool HasOtherPrint(Driver computer)
    {
        computer.World.Enter();
        return PuzzleDataManager.instance!.FindIssue(PuzzleType.Sudoku, NeverBegun + OtherPrint, out _) is not null;
    }

    private static bool HasBegun(Driver computer, int id)
    {
        computer.World.Enter();
        return PuzzleDataManager.instance!.FindIssue(PuzzleType.Sudoku, id, out _)?.dbID == Magazine.Month
            && PuzzleDataManager.instance.IsPuzzleInProgress(PuzzleType.Sudoku, id);
    }

    private void Share(Driver computer)
    {
        computer.World.Enter();
        CloudSaveManager.SharedFolder = shared;
        computer.Close();
        Start(computer);
    }

    private static void Start(Driver computer)
    {
        computer.Begin();
        computer.StepUntil(() => LoadGridwise.GamePlaying, 20, "the start of play");
    }
}
