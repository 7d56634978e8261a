using System.Text.Json.Nodes;
using Gridwise.Engine.Testing;
using Gridwise.Files;
using Gridwise.Platform.Server;
using Gridwise.Player.PlayerServices;
using Gridwise.Player.Save;
using Gridwise.Player.Wallet;
using Gridwise.Rules;
using Gridwise.Server.Tests.Stage;
using static Gridwise.Game.Tests.Save.SavedGame;

namespace Gridwise.Game.Tests.Save;

/// <summary>A player moves to a new computer by copying the data folder, and shares the save later. The progress of both computers must be kept.</summary>
public sealed class CopiedFolderTests : IDisposable
{
    private readonly string shared = Directory.CreateTempSubdirectory("gridwise-shared-").FullName;
    private readonly Driver old = SavedGame.Start();
    private readonly Driver copy = SavedGame.Start();
    private readonly DateTime first = new(2026, 10, 14, 9, 0, 0);
    private int day;
    private int puzzle;
    private int solved;
    private int coins = 600;
    private int tokens = 100;

    public void Dispose()
    {
        old.Dispose();
        copy.Dispose();
        Directory.Delete(shared, true);
    }

    /// <param name="oldDays">The number of days on which the old computer is still used after copying.</param>
    /// <param name="sharedBefore">Whether the shared folder was selected before copying.</param>
    [Theory]
    [InlineData(0, 5, false)]
    [InlineData(0, 1, false)]
    [InlineData(12, 2, false)]
    [InlineData(1, 20, false)]
    [InlineData(30, 20, false)]
    [InlineData(3, 4, true)]
    public void Nothing_is_lost_charged_twice_or_asked(int oldDays, int newDays, bool sharedBefore)
    {
        old.Close();
        copy.Close();
        if (sharedBefore)
            Share(old);
        for (day = 0; day < 30; day++)
            Play(old);
        Copy(old.Folder, copy.Folder);
        for (var i = 0; i < Math.Max(oldDays, newDays); i++, day++)
        {
            if (i < oldDays)
                Play(old);
            if (i < newDays)
                Play(copy);
        }
        if (!sharedBefore)
        {
            Share(old);
            Share(copy);
        }
        foreach (var computer in new[] { copy, old, copy, old, copy })
        {
            Begin(computer);
            Assert.False(GameSaveManager.instance!.AwaitsChoice);
            End(computer);
        }
        foreach (var computer in new[] { old, copy })
        {
            Begin(computer);
            Assert.Equal((coins, tokens, solved), (GameSaveManager.Coins, GameSaveManager.Tokens, GameSaveManager.Stats.PuzzlesCompleted));
            End(computer);
        }
    }

    /// <summary>The shared folder has lost the values of one of the two.
    /// A third computer has already merged them, and knows both computers by the same name.</summary>
    [Fact]
    public void The_two_are_told_apart_also_where_the_place_has_forgotten_one()
    {
        using var third = SavedGame.Start();
        foreach (var computer in new[] { old, copy, third })
            computer.Close();
        Copy(old.Folder, copy.Folder);
        Play(copy);
        foreach (var computer in new[] { old, copy, third })
            Share(computer);
        Play(old);
        Look(third);
        foreach (var file in Directory.EnumerateFiles(shared))
            File.Delete(file);
        foreach (var computer in new[] { copy, third, old, copy, third, old })
            Look(computer);
        foreach (var computer in new[] { old, copy, third })
        {
            Begin(computer);
            Assert.Equal((coins, tokens, solved), (GameSaveManager.Coins, GameSaveManager.Tokens, GameSaveManager.Stats.PuzzlesCompleted));
            End(computer);
        }
    }

    /// <summary>Both computers play at the same time under one name.
    /// A third one hears of both, and the copy writes again before it hears of the third.</summary>
    [Fact]
    public void The_two_are_told_apart_also_if_they_were_open_at_the_same_time()
    {
        using var third = SavedGame.Start();
        foreach (var computer in new[] { old, copy, third })
            computer.Close();
        Copy(old.Folder, copy.Folder);
        Begin(old);
        Begin(copy);
        SolveOne(old);
        SolveOne(copy);
        Share(old);
        Share(third);
        foreach (var computer in new[] { old, third })
            Look(computer);
        foreach (var file in Directory.EnumerateFiles(shared))
            File.Delete(file);
        Share(copy);
        Look(copy);
        Begin(copy);
        Look(third);
        SolveOne(copy);
        foreach (var computer in new[] { third, copy, old, third, copy, old })
            Look(computer);
        foreach (var computer in new[] { old, copy, third })
        {
            Begin(computer);
            Assert.Equal((coins, tokens, solved), (GameSaveManager.Coins, GameSaveManager.Tokens, GameSaveManager.Stats.PuzzlesCompleted));
            End(computer);
        }
    }

    /// <summary>A sync program copies the data folder back and forth, or the player does, and the game was left open on one of the computers.</summary>
    /// <param name="returns">Whether the player comes back to the open game before it writes its own save again.</param>
    [Theory, InlineData(true), InlineData(false)]
    public void What_replaces_the_save_of_an_open_game_is_merged(bool returns)
    {
        old.Close();
        copy.Close();
        Play(old);
        Begin(old);
        for (var evening = 0; evening < 2; evening++)
        {
            old.World.Preferences.Finish();
            Copy(old.Folder, copy.Folder);
            Play(copy);
            LockedFile.Retry(() => File.Copy(SaveOf(copy), SaveOf(old), true));
            old.World.Enter();
            if (returns)
                old.World.NotifyFocus(true);
            Solve(++puzzle);
            coins += 50;
            old.StepSeconds(5);
        }
        End(old);
        Begin(old);
        Assert.Equal((coins, tokens), (GameSaveManager.Coins, GameSaveManager.Tokens));
        End(old);
    }

    /// <summary>Both games lie open, and a sync program copies the save whenever one of them writes it.</summary>
    [Fact]
    public void Two_open_games_stop_replacing_each_others_save()
    {
        old.Close();
        copy.Close();
        Play(old);
        Copy(old.Folder, copy.Folder);
        foreach (var computer in new[] { old, copy })
        {
            Begin(computer);
            PlayerActivity.Current = new Idle();
            Solve(++puzzle);
            coins += 50;
        }
        var (copies, seen) = (0, "");
        for (var turn = 0; turn < 100; turn++)
        {
            var (computer, other) = turn % 2 == 0 ? (old, copy) : (copy, old);
            computer.World.Enter();
            computer.StepSeconds(40);
            computer.World.Preferences.Finish();
            if (File.ReadAllText(SaveOf(computer)) is var save && save == seen)
                continue;
            (copies, seen) = (copies + 1, save);
            LockedFile.Retry(() => File.Copy(SaveOf(computer), SaveOf(other), true));
        }
        Assert.InRange(copies, 2, 8);
        foreach (var computer in new[] { old, copy })
        {
            computer.World.Enter();
            Assert.Equal(coins, GameSaveManager.Coins);
        }
    }

    /// <summary>Both computers were used while a sync program couldn't copy the data folder. Most programs keep one save and set the other aside.
    /// Some set both aside. The game does so itself if it starts while the other save is being copied.
    /// The last one is what an older version has left if a virus scanner never let it replace the save.</summary>
    [Theory]
    [InlineData("preferences.sync-conflict-20261014-201500-ABCDEFG.json", "preferences.json")]
    [InlineData("preferences (laptop's conflicted copy 2026-10-14).json", "preferences.json")]
    [InlineData("preferences.json..path1", "preferences.json..path2")]
    [InlineData("preferences.json.damaged-20261014201500", "preferences.json")]
    [InlineData("preferences.json.next", "preferences.json")]
    public void What_a_sync_program_has_set_aside_is_merged(string theirs, string ours)
    {
        old.Close();
        copy.Close();
        Play(old);
        Copy(old.Folder, copy.Folder);
        Play(old);
        Play(copy);
        File.Delete(SaveOf(old) + ".last");
        File.Move(SaveOf(old), Path.Combine(old.Folder, ours));
        File.Copy(SaveOf(copy), Path.Combine(old.Folder, theirs));
        for (var start = 0; start < 2; start++)
        {
            Begin(old);
            Assert.Equal((coins, tokens, solved), (GameSaveManager.Coins, GameSaveManager.Tokens, GameSaveManager.Stats.PuzzlesCompleted));
            End(old);
        }
    }

    /// <summary>The file stays in the folder. If it counted as a save that is still to be merged, the open game would keep every other one, too.</summary>
    [Fact]
    public void A_save_that_was_set_aside_and_rejected_is_done_with()
    {
        old.Close();
        copy.Close();
        Play(old);
        Copy(old.Folder, copy.Folder);
        foreach (var (computer, found) in new[] { (old, 900), (copy, 5000) })
        {
            Begin(computer);
            Solve(++puzzle);
            GameSaveManager.UpdateCurrency_Remote(found, 100);
            End(computer);
        }
        File.Copy(SaveOf(copy), Path.Combine(old.Folder, "preferences.sync-conflict.json"));
        Begin(old);
        Assert.True(GameSaveManager.instance!.AwaitsChoice);
        GameSaveManager.instance.ChooseSave(true);
        End(old);
        Begin(old);
        Assert.Equal((900, false, true), (GameSaveManager.Coins, GameSaveManager.instance!.AwaitsChoice, CloudSaveManager.Values.IsComplete));
        End(old);

        // Both go on with the save that was kept, and the next conflict is merged as usual.
        Copy(old.Folder, copy.Folder);
        (coins, tokens) = (900, 100);
        Play(old);
        Play(copy);
        File.Copy(SaveOf(copy), Path.Combine(old.Folder, "preferences.sync-conflict-2.json"));
        Begin(old);
        Assert.Equal((coins, tokens), (GameSaveManager.Coins, GameSaveManager.Tokens));
    }

    /// <summary>The player rejects a save that has replaced that of the open game. Later, a copy of the one that was kept replaces it.</summary>
    [Fact]
    public void What_replaces_the_save_after_a_rejected_one_is_merged()
    {
        old.Close();
        copy.Close();
        Play(old);
        Copy(old.Folder, copy.Folder);
        foreach (var (computer, found) in new[] { (copy, 5000), (old, 900) })
        {
            Begin(computer);
            Solve(++puzzle);
            GameSaveManager.UpdateCurrency_Remote(found, 100);
            if (computer == copy)
                End(copy);
        }
        PlayerActivity.Current = new Idle();
        Replace(static () => GameSaveManager.instance!.AwaitsChoice);
        GameSaveManager.instance!.ChooseSave(true);
        old.StepSeconds(5);
        old.World.Preferences.Finish();
        Copy(old.Folder, copy.Folder);
        (coins, tokens) = (900, 100);
        Play(copy);
        Replace(() => (GameSaveManager.Coins, GameSaveManager.Tokens) == (coins, tokens));
        Assert.True(CloudSaveManager.Values.IsComplete);

        void Replace(Func<bool> isTaken)
        {
            old.World.Enter();
            old.StepSeconds(5);
            old.World.Preferences.Finish();
            LockedFile.Retry(() => File.Copy(SaveOf(copy), SaveOf(old), true));
            old.StepUntil(isTaken, 100, "the other save");
        }
    }

    /// <summary>Nobody is signed in, and both computers have the same name and path, so the server can't distinguish them.</summary>
    [Fact]
    public void Neither_takes_the_place_of_the_others_safety_copy()
    {
        using var account = new SharedAccount();
        var earlier = Directory.CreateDirectory(Path.Combine(shared, "copy")).FullName;
        copy.Close();
        old.World.Enter();
        Firebase_App.Address = account.Server.Address;
        old.Close();
        Ask(account, static game => game.SignInDevice());
        PlayAlone(1);
        Copy(old.Folder, earlier);
        PlayAlone(2);
        PlayAlone(3);
        Copy(earlier, old.Folder);
        PlayAlone(4);
        var wallets = Ask(account, static game => game.Read(0, default))!
            .Documents.Where(static document => document.Path.EndsWith("/Wallet", StringComparison.Ordinal));
        Assert.Equal([700, 750], wallets.Select(static wallet => (int)JsonNode.Parse(wallet.Text!)!["Wallet"]!["Coins"]!).Order());
    }

    private T Ask<T>(SharedAccount account, Func<ServerConnection, Task<T>> question) =>
        Task.Run(async () =>
        {
            using var game = TestServer.Connect(account.Server.Address, old.Folder, static _ => { });
            return await question(game);
        }).Result;

    private void PlayAlone(int puzzle)
    {
        old.Begin();
        Solve(puzzle);
        old.Step();
        GameSaveManager.instance!.performSaveSettings();
        var copying = CloudSaveManager.LeaveCopy();
        old.StepUntil(() => copying.IsCompleted, 20, "the safety copy");
        Assert.True(copying.Result);
        old.Close();
    }

    private static string SaveOf(Driver computer) => Path.Combine(computer.Folder, "preferences.json");

    private static void Copy(string from, string to)
    {
        foreach (var file in Directory.EnumerateFiles(to))
            File.Delete(file);
        foreach (var file in Directory.EnumerateFiles(from))
            File.Copy(file, Path.Combine(to, Path.GetFileName(file)));
    }

    private void Share(Driver computer)
    {
        Begin(computer);
        CloudSaveManager.SharedFolder = shared;
        computer.Close();
    }

    /// <summary>Solves three puzzles, one at an easier level, and replays one.</summary>
    private void Play(Driver computer)
    {
        Begin(computer);
        for (var i = 0; i < 3; i++)
            Solve(++puzzle);
        Transactions.Spent_SpeedPlaySelected(40, PuzzleType.Sudoku, puzzle);
        Transactions.Spent_PuzzleReplayed(1, PuzzleType.Sudoku, 1);
        (solved, coins, tokens) = (solved + 3, coins + 110, tokens - 1);
        End(computer);
    }

    private void Begin(Driver computer)
    {
        computer.Begin(first.AddDays(day));
        computer.StepSeconds(1);
    }

    private void SolveOne(Driver computer)
    {
        computer.World.Enter();
        Solve(++puzzle);
        (solved, coins) = (solved + 1, coins + 50);
        End(computer);
    }

    private void Look(Driver computer)
    {
        Begin(computer);
        End(computer);
    }

    private static void End(Driver computer)
    {
        if (CloudSaveManager.IsInUse())
            HandOn(computer);
        computer.AssertNoErrors();
        computer.Close();
    }

    private sealed class Idle : PlayerActivity
    {
        public override bool IsQuiet => true;
    }
}
