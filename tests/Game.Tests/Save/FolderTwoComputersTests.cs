using Gridwise.Engine.Testing;
using Gridwise.Platform;
using Gridwise.Platform.Folder;
using Gridwise.Player.PlayerServices;
using Gridwise.Player.Save;
using Gridwise.Save;
using Gridwise.Server.Tests.Stage;
using static Gridwise.Game.Tests.Save.SavedGame;

namespace Gridwise.Game.Tests.Save;

public sealed class FolderTwoComputersTests() : TwoComputersTests(new SharedFolder())
{
    private string shared => ((SharedFolder)Place).Path;

    [Fact]
    public void Damaged_files_of_others_count_for_nothing()
    {
        File.WriteAllText(Path.Combine(shared, "third.save.json"), """{"a":null}""");
        File.WriteAllText(Path.Combine(shared, "fourth.save.json"), "{");
        Play(Desk, static () => Solve(1, 50));
        Assert.Equal("650 100 1 True False", Play(Lap, static () => { }));
    }

    /// <summary>Somebody has given himself more coins than can be counted.</summary>
    [Fact]
    public void A_save_that_cant_be_merged_keeps_nobody_from_playing()
    {
        Desk.Begin();
        Play(Lap, static () => Solve(1, 50));
        Desk.World.Enter();
        Solve(2, int.MaxValue);
        Solve(3, int.MaxValue);
        Leave(Desk);
        Lap.Begin();
        Assert.Equal(650, GameSaveManager.Coins);
    }

    [Fact]
    public async Task A_device_without_an_end_counts_as_an_empty_file()
    {
        if (OperatingSystem.IsWindows())
            return;
        File.CreateSymbolicLink(Path.Combine(shared, "endless.save.json"), "/dev/zero");
        Assert.Empty(Assert.Single((await new FolderKeyValueStore(shared, false).Read(TestContext.Current.CancellationToken))!).Values);
    }

    [Fact]
    public void A_folder_is_shared_from_the_moment_it_is_chosen()
    {
        using var old = SavedGame.Start();
        Solve(1, 50);
        Assert.True(Share(shared));
        var file = Path.Combine(shared, "no folder");
        File.WriteAllText(file, "");
        Assert.False(Share(file));
        Leave(old);
        Assert.Equal("650 100 1 True False", Play(Lap, () => { }));

        bool Share(string folder)
        {
            var sharing = CloudSaveManager.ShareThrough(folder);
            old.StepUntil(() => sharing.IsCompleted, 20, "the folder");
            return sharing.Result;
        }
    }

    /// <summary>The shared drive may become available later than the game, or not on that day.</summary>
    [Fact]
    public void What_was_done_while_the_folder_was_out_of_reach_is_counted_once()
    {
        Play(Desk, () => Solve(1, 50));
        Play(Lap, () => { });
        Play(Desk, () => { });
        Directory.Move(shared, shared + ".away");
        Play(Lap, () => Spend(30));
        Desk.Begin();
        Solve(2, 40);
        Directory.Move(shared + ".away", shared);
        Desk.StepUntil(CloudSaveManager.IsInUse, 70, "the folder");
        Desk.Close();
        foreach (var computer in new[] { Lap, Desk, Lap })
            Play(computer, () => { });
        Assert.Equal("660 100 2 True True", Play(Desk, () => { }));
        Assert.Equal("660 100 2 True True", Play(Lap, () => { }));
    }

    /// <summary>Two people have shared the folder, and then each has signed in on one of the computers.</summary>
    [Fact]
    public void Saves_of_two_accounts_only_meet_in_the_folder_again_if_the_players_choose_it()
    {
        using var account = new SharedAccount();
        foreach (var (computer, player) in new[] { (Desk, "anna"), (Lap, "ben") })
        {
            Play(computer, () => Firebase_App.Address = account.Address);
            SignIn(account, computer, player);
            Play(computer, static () => { });
        }
        // The publisher gives up the server.
        Play(Desk, static () =>
        {
            Firebase_App.Address = "";
            Solve(1, 50);
        });
        Play(Lap, static () => Firebase_App.Address = "");
        foreach (var computer in new[] { Desk, Lap })
            Play(computer, static () => { });
        Assert.Equal("600 100 0 False False", Play(Lap, static () => { }));

        foreach (var computer in new[] { Desk, Lap })
            Play(computer, () =>
            {
                var sharing = CloudSaveManager.ShareThrough(shared);
                computer.StepUntil(() => sharing.IsCompleted, 20, "the folder");
            });
        Assert.Equal("650 100 1 True False", Play(Lap, static () => { }));
    }

    /// <summary>The simulated games belong to this thread, so it waits here.</summary>
    private static void SignIn(SharedAccount account, Driver computer, string player)
    {
        using var game = TestServer.Connect(account.Address, computer.Folder, static _ => { });
        Task.Run(() => Household.Enter(game, player)).GetAwaiter().GetResult();
    }

    /// <summary>An earlier version changes values here and in the folder, but not the stored times.
    /// Other computers must not take these values for known ones.</summary>
    [Fact]
    public async Task What_an_earlier_version_has_written_keeps_its_time()
    {
        var end = TestContext.Current.CancellationToken;
        var books = await Share("0", new Dictionary<string, long>());
        var (path, written) = (Path.Combine(shared, "lap.save.json"), books["written.coins"]);
        File.WriteAllText(
            path,
            File.ReadAllText(path).Replace($$"""{"Value":"1","Time":{{written}}}""", $$"""{"Value":"2","Time":{{written + 10}}}""", StringComparison.Ordinal)
        );
        Assert.Equal(written + 10, (await Share("2", new Dictionary<string, long>(books) { ["lap"] = DateTime.UtcNow.Ticks }))["written.coins"]);

        async Task<IReadOnlyDictionary<string, long>> Share(string coins, IReadOnlyDictionary<string, long> known)
        {
            var values = new SharedValues("lap", [KeyValuePair.Create("coins", coins)], known, new FolderKeyValueStore(shared, false));
            Assert.True(await values.Exchange(Task.CompletedTask, end));
            if (coins == "0")
                values.Set("coins", "1");
            var kept = values.Keep();
            Assert.True(await values.Exchange(Task.CompletedTask, end));
            return kept;
        }
    }

    [Fact]
    public void The_choice_between_two_saves_holds_only_when_it_is_confirmed()
    {
        using var driver = new Driver(static world => world.LoadScene("Popup.TwoSaves"));
        var popup = CloudDataFailedAutoMerge.instance!;
        foreach (var words in new[] { "This computer's", "Choose this one", "Back", "The shared save", "This computer's", "Choose this one" })
        {
            driver.StepSeconds(0.6);
            driver.Press(words);
        }
        driver.Press("Keep this one");
        driver.StepSeconds(0.6);
        Assert.False(driver.World.Pointers.IsReachable(driver.Find("The shared save").Parent!));
        Assert.True(popup.IsVisible);
        driver.Press("Keep this one");
        driver.StepSeconds(1);
        Assert.Equal((false, false), (popup.IsVisible, popup.User_GoingWithCloudVersion));
        driver.AssertNoErrors();
    }
}
