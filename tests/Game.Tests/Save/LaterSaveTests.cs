using Gridwise.Engine.Testing;
using Gridwise.Platform;
using Gridwise.Platform.Folder;
using Gridwise.Player.Save;
using Gridwise.Rules;
using static Gridwise.Game.Tests.Save.SavedGame;

namespace Gridwise.Game.Tests.Save;

/// <summary>If a player goes back to an earlier version of the game, the later version's save must be complete when that returns.</summary>
public sealed class LaterSaveTests : IDisposable
{
    private const string Version = "default..qvxl.settings.version";

    private readonly Driver desk = SavedGame.Start();
    private readonly Driver lap = SavedGame.Start();
    private IMeetingPlace? place;

    public void Dispose()
    {
        desk.Dispose();
        lap.Dispose();
        place?.Dispose();
    }

    [Theory]
    [InlineData(null)]
    [InlineData(typeof(SharedFolder))]
    [InlineData(typeof(SharedAccount))]
    public void What_a_later_version_has_saved_stays_whole_and_takes_in_what_was_played_meanwhile(Type? meeting)
    {
        place =
            meeting == typeof(SharedAccount) ? new SharedAccount()
            : meeting == typeof(SharedFolder) ? new SharedFolder()
            : null;
        foreach (var computer in new[] { desk, lap })
        {
            if (place is null)
                computer.Close();
            else
                place.Join(computer);
        }
        Play(desk, static () =>
        {
            Solve(1);
            GameSaveManager.instance!.SaveGameData(PuzzleType.Sudoku, 9, [7], -2, 5, false, true);
        });
        var later = SaveAsLater();

        foreach (var puzzle in new[] { 2, 3 })
            Play(desk, () =>
            {
                Assert.Equal((puzzle == 2, puzzle - 2), (CloudSaveManager.BeginsBesideLater, GameSaveManager.Stats.PuzzlesCompleted));
                GameSaveManager.instance!.FollowPlayer();
                Assert.False(desk.World.BeginsAnew);
                Solve(puzzle);
            });
        ReturnToLater(later);

        foreach (var computer in place is null ? [desk, desk] : new[] { desk, lap, desk, lap })
            Play(computer, static () =>
            {
                Assert.Equal((750, 100, 3), (GameSaveManager.Coins, GameSaveManager.Tokens, GameSaveManager.Stats.PuzzlesCompleted));
                Assert.Equal([7], GameSaveManager.instance!.RetreiveSaveData(PuzzleType.Sudoku, 9, out _, out _, out _));
            });
        desk.Begin();
        Assert.DoesNotContain(desk.World.Preferences.Keys, static key => key.Contains("beside", StringComparison.Ordinal));
    }

    /// <summary>For example, the help desk may restore a backup for a player who believes that everything is lost.</summary>
    [Fact]
    public void Nor_does_an_earlier_save_that_is_brought_back_meanwhile_take_its_place()
    {
        var folder = new SharedFolder();
        place = folder;
        place.Join(lap);
        Play(lap, static () => Solve(1));
        desk.Close();
        Play(desk, static () => Solve(2));
        var later = SaveAsLater();
        Play(desk, () =>
        {
            Solve(3);
            var look = new SharedValues("", [], new Dictionary<string, long>(), new FolderKeyValueStore(folder.Path, false));
            var looking = look.Exchange(Task.CompletedTask, desk.World.Outside);
            desk.StepUntil(() => looking.IsCompleted, 10, "the earlier save");
            GameSaveManager.instance!.SwitchTo(look.News.Single(), [CloudSaveManager.ComputerName]);
            desk.StepSeconds(1);
            Assert.Equal((650, 1), (GameSaveManager.Coins, GameSaveManager.Stats.PuzzlesCompleted));
        });
        ReturnToLater(later);
        for (var i = 0; i < 2; i++)
            Play(desk, static () => Assert.Equal((700, 2), (GameSaveManager.Coins, GameSaveManager.Stats.PuzzlesCompleted)));
    }

    /// <summary>The laptop is a copy of the desk's data folder, and has the same name until both are connected.</summary>
    [Fact]
    public void What_only_the_later_save_knows_is_not_taken_for_what_a_copy_of_it_has_told()
    {
        var folder = new SharedFolder();
        place = folder;
        place.Join(desk);
        Play(desk, static () => { });
        lap.Close();
        foreach (var file in Directory.EnumerateFiles(desk.Folder))
            File.Copy(file, Path.Combine(lap.Folder, Path.GetFileName(file)), true);
        folder.Move(true);
        Play(desk, static () => Solve(1));
        var later = SaveAsLater();
        folder.Move(false);
        Play(lap, static () => Solve(2));
        Play(desk, static () => Solve(3));
        folder.Move(true);
        ReturnToLater(later);
        // Which computer has sent it can only be determined once they are connected.
        Play(desk, static () => Assert.Equal((650, 1), (GameSaveManager.Coins, GameSaveManager.Stats.PuzzlesCompleted)));
        folder.Move(false);
        foreach (var computer in new[] { desk, lap, desk })
            Play(computer, static () => Assert.Equal((750, 3), (GameSaveManager.Coins, GameSaveManager.Stats.PuzzlesCompleted)));
    }

    /// <summary>Changes the save as a later version would, here and in the shared place.</summary>
    private List<KeyValuePair<string, string>> SaveAsLater()
    {
        desk.Begin();
        GameSaveManager.instance!.SavingDisabled = true;
        CloudSaveManager.Set(SaveKeys.Version, "102");
        CloudSaveManager.SaveBooks();
        var later = Kept();
        var sending = CloudSaveManager.Values.Send(desk.World.Outside);
        desk.StepUntil(() => sending.IsCompleted, 10, "the others");
        desk.Kill();
        return later;
    }

    /// <summary>The later version is installed again, and finds its save unchanged.</summary>
    private void ReturnToLater(List<KeyValuePair<string, string>> later)
    {
        desk.Begin();
        Assert.Equal(later, Kept());
        desk.World.Preferences.SetString(Version, "101");
        Kept();
        desk.Kill();
    }

    /// <summary>Writes the preferences to disk, and returns the later version's save.</summary>
    private List<KeyValuePair<string, string>> Kept()
    {
        var preferences = desk.World.Preferences;
        preferences.Save();
        preferences.Finish();
        return
        [
            .. preferences
                .Keys.Where(static key => key.StartsWith("default..", StringComparison.Ordinal))
                .Order(StringComparer.Ordinal)
                .Select(key => KeyValuePair.Create(key, preferences.GetString(key))),
        ];
    }

    private static void Play(Driver computer, Action play)
    {
        computer.Begin();
        computer.StepSeconds(1);
        play();
        computer.StepSeconds(1);
        if (CloudSaveManager.IsInUse())
            HandOn(computer);
        computer.AssertNoErrors();
        computer.Close();
    }
}
