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

        // A new computer, whose print of the month has little in common with that.
        using var otherMagazine = new Magazine();
        var folder = otherMagazine.Driver.Folder;
        otherMagazine.Driver.Close();
        File.Delete(Path.Combine(folder, "preferences.json"));
        File.Delete(Path.Combine(folder, "preferences.json.last"));
        Directory.Delete(Path.Combine(folder, "begun"));
        using (var connection = ContentDatabase.Open(Path.Combine(folder, ContentFiles.WorkingName)))
        {
            connection.Run("UPDATE IssuePagePuzzle SET PuzzleID=PuzzleID+? WHERE Type=? AND PuzzleID<>?", OtherPrint, (int)PuzzleType.Sudoku, Begun);
            connection.Run("UPDATE Sudoku SET PuzzleID=PuzzleID+? WHERE PuzzleID<>?", OtherPrint, Begun);
        }
        using var lap = new Driver(new DriverOptions
        {
            DataFolder = folder,
            Start = world =>
            {
                CloudSaveManager.SharedFolder = shared;
                world.LoadScene("Game");
            },
        });
        lap.StepUntil(() => LoadGridwise.GamePlaying, 20, "the start of play");
        lap.StepUntil(() => PuzzleDataManager.instance!.FindIssue(PuzzleType.Sudoku, 1 + OtherPrint, out _) is null, 20, "the other computer's issue");
        Assert.True(HasBegun(lap, Begun));
        lap.AssertNoErrors();
    }

    private static bool HasBegun(Driver computer, int id)
    {
        computer.World.Enter();
        return PuzzleDataManager.instance!.FindIssue(PuzzleType.Sudoku, id, out _)?.dbID == Magazine.Month && PuzzleDataManager.instance.IsPuzzleInProgress(PuzzleType.Sudoku, id);
    }

    private void Share(Driver computer)
    {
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
