using Gridwise.AppFrame;
using Gridwise.Content;
using Gridwise.Engine.Testing;
using Gridwise.Game.Tests.Pages;
using Gridwise.Press.Database;
using Gridwise.Rules;
using Gridwise.Save;

namespace Gridwise.Game.Tests.Content;

/// <summary>Each build of the game prints a month with other puzzles; whoever has begun one goes on with it as it was.</summary>
public sealed class BegunIssuesTests : IDisposable
{
    private const int Begun = 131, OtherPrint = 5000;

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

        // Nothing is left of the pages but what this game brings along, which knows of no such month.
        File.Delete(Path.Combine(desk.Folder, ContentFiles.WorkingName));
        Start(desk);
        Assert.True(HasBegun(desk, Begun));
        Assert.Null(PuzzleDataManager.instance!.GetIssueUsingDBID(Magazine.Special));
        Assert.True(PuzzleDataManager.instance.ImportPuzzle(PuzzleType.Sudoku, Begun));
        Assert.True(PuzzleDataManager.instance.ImportSnippet(1, out _, out _, out _, out _));
        desk.Close();

        using var otherMagazine = new Magazine();
        var lap = otherMagazine.Driver;
        Share(lap, static connection =>
        {
            connection.Run("UPDATE IssuePagePuzzle SET PuzzleID=PuzzleID+? WHERE Type=?", OtherPrint, (int)PuzzleType.Sudoku);
            connection.Run("UPDATE Sudoku SET PuzzleID=PuzzleID+?", OtherPrint);
        });
        Assert.True(HasBegun(lap, Begun));
        Assert.Null(PuzzleDataManager.instance!.FindIssue(PuzzleType.Sudoku, Begun + OtherPrint, out _));
        lap.AssertNoErrors();
    }

    private static bool HasBegun(Driver computer, int id)
    {
        computer.World.Enter();
        return PuzzleDataManager.instance!.FindIssue(PuzzleType.Sudoku, id, out _)?.dbID == Magazine.Month && PuzzleDataManager.instance.IsPuzzleInProgress(PuzzleType.Sudoku, id);
    }

    private void Share(Driver computer, Action<Microsoft.Data.Sqlite.SqliteConnection>? change = null)
    {
        CloudSaveManager.SharedFolder = shared;
        computer.Close();
        if (change is not null)
            using (var connection = ContentDatabase.Open(Path.Combine(computer.Folder, ContentFiles.WorkingName))) change(connection);
        Start(computer);
    }

    private static void Start(Driver computer)
    {
        computer.Begin();
        computer.StepUntil(() => LoadGridwise.GamePlaying, 20, "the start of play");
    }
}
