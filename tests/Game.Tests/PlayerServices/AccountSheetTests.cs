using Gridwise.AppFrame;
using Gridwise.Content;
using Gridwise.Engine.Testing;
using Gridwise.Game.Tests.Pages;
using Gridwise.PlayerServices;
using Gridwise.Rules;
using Gridwise.Save;
using Gridwise.Server.Tests.Stage;

namespace Gridwise.Game.Tests.PlayerServices;

/// <summary>A player signs in at one computer and goes on at another.</summary>
public sealed class AccountSheetTests : IDisposable
{
    private readonly TestServer server = Task.Run(() => TestServer.Start()).Result;
    private readonly Magazine deskMagazine = new(null, "Firebase_Database"), lapMagazine = new(null, "Firebase_Database");

    public AccountSheetTests()
    {
        foreach (var computer in new[] { Desk, Lap })
        {
            computer.World.Enter();
            Firebase_App.Address = server.Address;
            computer.Close();
            Begin(computer);
        }
    }

    private Driver Desk => deskMagazine.Driver;
    private Driver Lap => lapMagazine.Driver;

    public void Dispose()
    {
        deskMagazine.Dispose();
        lapMagazine.Dispose();
        Task.Run(async () => await server.DisposeAsync()).Wait();
    }

    [Fact]
    public void Whoever_signs_in_finds_his_game_and_nobody_else_does()
    {
        Enter(Desk, "anna", "New account");
        GameSaveManager.add_Coins(50);
        GameSaveManager.instance!.SavePuzzleUnlocked(PuzzleType.Sudoku, 131, PuzzleDifficulty.Hard);
        Desk.Press("close");
        Desk.StepSeconds(6);

        Enter(Lap, "anna", "Sign in");
        Lap.Press("close");
        Lap.StepUntil(static () => GameSaveManager.Coins == 650 && PuzzleDataManager.instance!.IsPuzzleInProgress(PuzzleType.Sudoku, 131), 40, "the other computer's coins");

        // Off: this computer only sends.
        OpenSheet(Lap);
        Lap.Press("Switch");
        Lap.StepSeconds(1);
        Desk.World.Enter();
        GameSaveManager.add_Coins(5);
        Desk.Step();
        Desk.Close();
        Lap.World.Enter();
        Lap.StepSeconds(65);
        Assert.Equal((650, false), (GameSaveManager.Coins, CloudSaveManager.IsInUse()));
        Lap.Press("Restore");
        Lap.StepUntil(() => Lap.TryFind("Yes") is not null, 20, "the question");
        Lap.StepSeconds(1);
        Lap.Press("Yes");
        Lap.StepUntil(static () => GameSaveManager.Coins == 655, 20, "the server's copy");

        // Somebody else plays without an account, and takes his game into one later.
        Lap.StepUntil(static () => LoadGridwise.GamePlaying, 20, "the start of play");
        SignOut(Lap, "a new one begins");
        Assert.Equal((600, false), (GameSaveManager.Coins, PuzzleDataManager.instance!.IsPuzzleInProgress(PuzzleType.Sudoku, 131)));
        GameSaveManager.add_Coins(7);
        Enter(Lap, "ben", "New account");
        Lap.StepSeconds(35);
        Assert.Equal(607, GameSaveManager.Coins);
        SignOut(Lap, "a new one begins");
        Assert.Equal(600, GameSaveManager.Coins);

        // Each finds his own game again, and the computer's rests meanwhile.
        GameSaveManager.add_Coins(1);
        foreach (var (player, coins) in new[] { ("anna", 655), ("ben", 607) })
        {
            Enter(Lap, player, "Sign in");
            Lap.StepUntil(() => LoadGridwise.GamePlaying && GameSaveManager.Coins == coins, 40, $"{player}'s game");
            Lap.StepSeconds(35);
            Assert.Equal(coins, GameSaveManager.Coins);
            SignOut(Lap, "the one it had by itself");
            Assert.Equal(601, GameSaveManager.Coins);
        }
        Lap.AssertNoErrors();
    }

    [Fact]
    public void A_game_stays_with_the_computer_when_its_account_is_deleted_at_another()
    {
        Lap.World.Enter();
        var device = Firebase_Auth.Instance!.User!.Id;
        Enter(Lap, "anna", "New account");
        GameSaveManager.add_Coins(50);
        Lap.Press("close");
        Lap.StepSeconds(6);
        Enter(Desk, "anna", "Sign in");
        DeleteAccount();

        Lap.World.Enter();
        GameSaveManager.add_Coins(5);
        Lap.StepUntil(static () => Firebase_FireStoreV2.IsRefused, 90, "the server's refusal");
        SignOut(Lap, "stays on this computer");
        // The server ended the computer's first account when its game moved into the player's.
        Assert.NotEqual(device, Firebase_Auth.Instance!.User!.Id);
        Lap.StepSeconds(2);
        Assert.Equal(655, GameSaveManager.Coins);
        Enter(Lap, "anna", "New account");
        Lap.StepSeconds(35);
        Assert.Equal(655, GameSaveManager.Coins);
        Lap.AssertNoErrors();
    }

    [Fact]
    public void The_safety_copy_of_a_computer_without_a_player_goes_at_a_press()
    {
        Desk.World.Enter();
        GameSaveManager.add_Coins(50);
        Desk.StepUntil(() => Copies() > 5, 60, "the copy");
        OpenSheet(Desk);
        Desk.Press("Delete the copy");
        Desk.StepUntil(() => Desk.TryFind("Keep a copy") is not null && Copies() == 0, 20, "the end of the copy");
        GameSaveManager.add_Coins(50);
        Desk.StepSeconds(60);
        Assert.Equal(0, Copies());

        // Whoever closes the sheet before the answer has come finds it in order.
        Desk.Press("Keep a copy");
        Desk.StepUntil(() => Copies() > 5, 60, "the new copy");
        Desk.Press("Delete the copy");
        Desk.Press("close");
        Desk.StepUntil(() => Copies() == 0, 20, "the end of the new copy");
        OpenSheet(Desk);
        Desk.Press("Keep a copy");
        Desk.StepUntil(() => Copies() > 5, 60, "the last copy");
        Desk.AssertNoErrors();

        static int Copies()
        {
            var game = Firebase_App.Server!;
            return Task.Run(() => game.Read(0, default)).Result?.Documents.Count(static document => document.Text is not null) ?? 0;
        }
    }

    private static void Begin(Driver computer)
    {
        computer.Begin();
        computer.StepUntil(static () => LoadGridwise.GamePlaying && Firebase_Auth.SignedIn, 20, "the start of play");
    }

    private static void OpenSheet(Driver computer)
    {
        computer.World.Enter();
        ScreenTransitions.instance!.settingsPanel!.Show();
        computer.StepSeconds(1);
        computer.Press("Account");
        computer.StepSeconds(1);
    }

    private static void DeleteAccount()
    {
        var server = Firebase_App.Server!;
        Task.Run(() => server.Delete("secret1")).Wait();
    }

    private static void SignOut(Driver computer, string promise)
    {
        OpenSheet(computer);
        Assert.Contains(computer.Words, words => words.Contains(promise, StringComparison.Ordinal));
        computer.Press("Sign out");
        computer.StepUntil(static () => LoadGridwise.GamePlaying && Firebase_Auth.AnonymousAccount, 40, "the computer's own account");
    }

    private static void Enter(Driver computer, string name, string way)
    {
        OpenSheet(computer);
        foreach (var (field, text) in new[] { ("Your email address", $"{name}@example.org"), ("Password, six letters or more", "secret1"), ("Your name, for a new account", name) })
        {
            computer.Press(field);
            computer.Type(text);
        }
        computer.Press(way);
        computer.StepUntil(static () => !Firebase_Auth.AnonymousAccount, 20, "the account");
        computer.StepSeconds(1);
    }
}
