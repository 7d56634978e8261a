using Gridwise.AppFrame;
using Gridwise.Engine.Testing;
using Gridwise.Game.Tests.Pages;
using Gridwise.Player.Content;
using Gridwise.Player.Save;
using Gridwise.Press.Database;
using Gridwise.Rules;

namespace Gridwise.Game.Tests.Content;

/// <summary>However the content on the disk is damaged, the game starts, tells the player, and keeps the progress.</summary>
public sealed class DamagedContentTests
{
    private const int PageSize = 4096;

    public static TheoryData<string, Action<string>> Damages =>
        new()
        {
            { "deleted", File.Delete },
            { "cut off", static path => File.WriteAllBytes(path, File.ReadAllBytes(path)[..PageSize]) },
            { "overwritten", static path => File.WriteAllBytes(path, new byte[ContentDatabase.SmallestFile]) },
            { "unreadable in its catalogue", static path => Spoil(path, "IssuePage") },
        };

    [Theory]
    [MemberData(nameof(Damages), DisableDiscoveryEnumeration = true)]
    public void Broken_pages_are_printed_anew(string damage, Action<string> spoil)
    {
        using var magazine = new Magazine();
        var driver = magazine.Driver;
        GameSaveManager.add_Coins(17);
        driver.Close();
        spoil(WorkingCopy(driver));
        // An old working copy that can't be deleted must not matter.
        Directory.CreateDirectory(Path.Combine(driver.Folder, "rmt_enc_660a.db"));
        Start(driver);
        Assert.True(driver.TryFind("About your puzzles") is not null, damage);
        Assert.NotEmpty(PuzzleDataManager.instance!.Issues);
        Assert.Equal(GameSaveManager.default_coins + 17, GameSaveManager.Coins);
        driver.Close();
        Start(driver);
        Assert.Null(driver.TryFind("About your puzzles"));
        driver.AssertNoErrors();
    }

    [Fact]
    public void Damage_that_shows_in_play_is_mended_at_the_next_start()
    {
        using var magazine = new Magazine();
        var driver = magazine.Driver;
        driver.Close();
        Spoil(WorkingCopy(driver), "Sudoku");
        Start(driver);
        Assert.Null(driver.TryFind("About your puzzles"));
        Assert.False(PuzzleDataManager.instance!.ImportPuzzle(PuzzleType.Sudoku, 1));
        driver.Close();
        Start(driver);
        Assert.NotNull(driver.TryFind("About your puzzles"));
    }

    [Fact]
    public void Without_any_pages_the_game_still_opens()
    {
        using var magazine = new Magazine();
        var driver = magazine.Driver;
        driver.Close();
        File.Delete(WorkingCopy(driver));
        Directory.CreateDirectory(WorkingCopy(driver) + ".next");
        Start(driver);
        Assert.Contains(driver.Words, static words => words.StartsWith("The puzzle pages can't be opened.", StringComparison.Ordinal));
        driver.Press("All right");
        driver.StepSeconds(1);
        driver.Press("menu");
        driver.StepSeconds(1);
        driver.Press("Settings");
        driver.StepSeconds(1);
        Assert.Equal(GameState.STATE.ShowingHUB, GameState.currentState);
    }

    [Fact]
    public void Half_a_copy_never_fills_the_disk()
    {
        Assert.SkipUnless(OperatingSystem.IsLinux(), "Only there a disk that is always full comes with the system.");
        using var magazine = new Magazine();
        var driver = magazine.Driver;
        driver.Close();
        File.Delete(WorkingCopy(driver));
        var half = WorkingCopy(driver) + ".next";
        File.CreateSymbolicLink(half, "/dev/full");
        Start(driver);
        Assert.Contains(driver.Words, static words => words.StartsWith("The disk is full", StringComparison.Ordinal));
        Assert.False(Path.Exists(half) || new FileInfo(half).LinkTarget is not null);
    }

    [Fact]
    public void A_game_that_ends_on_its_splash_leaves_the_pages_closed()
    {
        using var magazine = new Magazine();
        var driver = magazine.Driver;
        driver.Close();
        driver.Begin();
        PuzzleDataManager.OpenAhead();
        // This file exists as long as the database is being read.
        var inUse = WorkingCopy(driver) + "-shm";
        Assert.True(SpinWait.SpinUntil(() => File.Exists(inUse), TimeSpan.FromSeconds(20)));
        driver.Close();
        Assert.False(File.Exists(inUse));
    }

    private static string WorkingCopy(Driver driver) => Path.Combine(driver.Folder, ContentFiles.WorkingName);

    private static void Start(Driver driver)
    {
        driver.Begin();
        driver.StepUntil(() => LoadGridwise.GamePlaying, 20, "the start of play");
        driver.StepSeconds(1);
    }

    /// <summary>Damages the database page on which a table begins.</summary>
    private static void Spoil(string path, string table)
    {
        long page;
        using (var connection = ContentDatabase.Open(path))
            page = (long)connection.Ask("SELECT rootpage FROM sqlite_master WHERE name=?", table)!;
        using var file = File.OpenWrite(path);
        file.Position = (page - 1) * PageSize + 100;
        file.Write(new byte[100]);
    }
}
