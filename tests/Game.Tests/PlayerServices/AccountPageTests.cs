using System.Text.Json;
using Gridwise.AppFrame;
using Gridwise.Engine;
using Gridwise.Engine.Testing;
using Gridwise.Game.Tests.Pages;
using Gridwise.Game.Tests.Save;
using Gridwise.Player.Configuration;
using Gridwise.Player.Content;
using Gridwise.Player.PlayerServices;
using Gridwise.Player.Save;
using Gridwise.PlayerServices;
using Gridwise.Rules;
using Gridwise.Save;
using Gridwise.Server.Commands;
using Gridwise.Server.Running;
using Gridwise.Server.Tests.Stage;
using Gridwise.Ui;
using Gridwise.Ui.Popups;
using Microsoft.EntityFrameworkCore;
using Microsoft.Extensions.DependencyInjection;

namespace Gridwise.Game.Tests.PlayerServices;

/// <summary>A player signs in on one computer and continues on another.</summary>
public sealed class AccountPageTests : IDisposable
{
    private readonly TestServer server = Task.Run(() => TestServer.Start()).Result;
    private readonly Magazine deskMagazine = new(null, "Firebase_Database");
    private readonly Magazine lapMagazine = new(null, "Firebase_Database");

    public AccountPageTests()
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
        Desk.World.Enter();
        var notices = ScreenTransitions.instance!.notices!;
        notices.AddNotice(
            new()
            {
                ID = 501,
                container = new() { Height = 400 },
                control = new() { signedInType = 1 },
            }
        );
        Assert.True(notices.IsShowingNotice(501));
        Enter(Desk, "anna", true);
        Desk.StepUntil(() => !notices.IsShowingNotice(501), 5, "the end of a letter for those who haven't signed in");
        GameSaveManager.add_Coins(50);
        GameSaveManager.instance!.SavePuzzleUnlocked(PuzzleType.Sudoku, 131, PuzzleDifficulty.Hard);
        Desk.StepSeconds(6);

        Enter(Lap, "anna", false);
        Lap.StepUntil(
            static () => GameSaveManager.Coins == 650 && PuzzleDataManager.instance!.IsPuzzleInProgress(PuzzleType.Sudoku, 131),
            40,
            "the other computer's coins"
        );

        // If sharing is off, this computer only sends.
        OpenPage(Lap);
        Lap.Press("Off");
        Lap.StepSeconds(1);
        Lap.Press("Disable");
        Lap.StepSeconds(1);
        Desk.World.Enter();
        GameSaveManager.add_Coins(5);
        SavedGame.Leave(Desk);
        Lap.World.Enter();
        Lap.StepSeconds(65);
        Assert.Equal((650, false), (GameSaveManager.Coins, CloudSaveManager.IsInUse()));
        Lap.Press("close");
        ScreenTransitions.instance!.settingsPanel!.Show();
        Lap.StepSeconds(1);
        Lap.Press("Restore");
        Lap.StepUntil(() => Lap.TryFind("Yes") is not null, 20, "the question");
        Lap.StepSeconds(1);
        Lap.Press("Yes");
        Lap.StepUntil(static () => GameSaveManager.Coins == 655, 20, "the server's copy");

        // Another person plays without an account, and later moves the save to one.
        Lap.StepUntil(static () => LoadGridwise.GamePlaying, 20, "the start of play");
        SignOut(Lap, "a new one will begin");
        Assert.Equal((600, false), (GameSaveManager.Coins, PuzzleDataManager.instance!.IsPuzzleInProgress(PuzzleType.Sudoku, 131)));
        GameSaveManager.add_Coins(7);
        Enter(Lap, "benno", true);
        Lap.StepSeconds(35);
        Assert.Equal(607, GameSaveManager.Coins);
        PrivacyFlow.Instance!.Choose(Purpose.HowYouPlay, true);
        SignOut(Lap, "a new one will begin");
        Assert.Equal(600, GameSaveManager.Coins);

        // Each player gets the right save again, and the anonymous one is kept.
        GameSaveManager.add_Coins(1);
        PrivacyFlow.Instance!.Choose(Purpose.HowYouPlay, true);
        Firebase_Analytics.LogEvent("of_the_computer", []);
        foreach (var (player, coins) in new[] { ("benno", 607), ("anna", 655) })
        {
            Enter(Lap, player, false);
            Lap.StepUntil(() => LoadGridwise.GamePlaying && GameSaveManager.Coins == coins, 40, $"{player}'s game");
            Lap.StepSeconds(35);
            Assert.Equal(coins, GameSaveManager.Coins);
            if (player == "benno")
            {
                // Both players have agreed to analytics, each for their own account.
                Firebase_Analytics.LogEvent("of_benno", []);
                Lap.StepSeconds(300);
                Lap.StepUntil(() => ToldOf(player).Contains("of_benno"), 10, "what he did", 1);
            }
            Assert.DoesNotContain("of_the_computer", ToldOf(player));
            SignOut(Lap, "the game it had before");
            Assert.Equal(601, GameSaveManager.Coins);
        }
        Lap.AssertNoErrors();
    }

    [Fact]
    public void A_game_stays_with_the_computer_when_its_account_is_deleted_at_another()
    {
        Lap.World.Enter();
        var device = Firebase_Auth.Instance!.User!.Id;
        Enter(Lap, "anna", true);
        GameSaveManager.add_Coins(50);
        Lap.StepSeconds(6);
        Enter(Desk, "anna", false);
        DeleteAccount(Desk);
        Desk.StepUntil(static () => Firebase_Auth.SignedIn, 20, "the computer's own account");
        // What the player had deleted isn't stored again, unless she asks for it.
        GameSaveManager.add_Coins(1);
        Desk.StepSeconds(60);
        Assert.Equal(0, Copies());
        Desk.Press("Keep a copy");
        Desk.StepUntil(() => Copies() > 5, 60, "the copy", 1);

        Lap.World.Enter();
        GameSaveManager.add_Coins(5);
        Lap.StepUntil(static () => Firebase_FireStoreV2.IsRefused, 90, "the server's refusal");
        Lap.StepUntil(() => Lap.TryFind("Please sign in again") is not null, 20, "the message");
        Lap.Press("All right");
        Lap.StepSeconds(1);
        SignOut(Lap, "will stay on this computer");
        // The server deleted the computer's first anonymous account when its save was moved to the player's.
        Assert.NotEqual(device, Firebase_Auth.Instance!.User!.Id);
        device = Firebase_Auth.Instance.User.Id;
        Lap.StepSeconds(2);
        Assert.Equal(655, GameSaveManager.Coins);
        Enter(Lap, "anna", true);
        Lap.StepSeconds(35);
        Assert.Equal(655, GameSaveManager.Coins);
        // Letters and gifts for the anonymous account were moved, too.
        SignOut(Lap, "a new one will begin");
        Assert.NotEqual(device, Firebase_Auth.Instance!.User!.Id);
        Lap.AssertNoErrors();
    }

    [Fact]
    public void Two_games_that_began_on_one_computer_can_become_one_on_another()
    {
        Enter(Lap, "anna", true);
        GameSaveManager.add_Coins(50);
        Lap.StepSeconds(6);
        Enter(Desk, "anna", false);
        Desk.StepUntil(static () => GameSaveManager.Coins == 650, 40, "what anna has earned");
        // While a message is open, no other game is merged.
        Desk.StepUntil(static () => PopupController.Instance!.GetActive() is CloudDataChanged, 5, "the message about it");
        Desk.StepSeconds(1);
        Desk.Press(Key.Escape);
        SignOut(Lap, "a new one will begin");
        GameSaveManager.add_Coins(7);
        Enter(Lap, "benno", true);
        Lap.StepSeconds(6);

        // Benno is the first to sign in at the desk after this, and takes over the game that is open there.
        DeleteAccount(Desk);
        GameSaveManager.instance!.SavePuzzleUnlocked(PuzzleType.Sudoku, 131, PuzzleDifficulty.Hard);
        Desk.StepSeconds(6);
        Enter(Desk, "benno", false, "Yes, it's mine");
        foreach (var computer in new[] { Desk, Lap })
        {
            computer.World.Enter();
            computer.StepSeconds(35);
            Assert.Equal(657, GameSaveManager.Coins);
        }
        Desk.AssertNoErrors();
    }

    [Fact]
    public void Whoever_signs_in_at_somebody_elses_computer_leaves_the_game_there()
    {
        Enter(Desk, "benno", true);
        GameSaveManager.add_Coins(50);
        Desk.StepSeconds(6);
        Lap.World.Enter();
        var device = Firebase_Auth.Instance!.User!.Id;
        GameSaveManager.add_Coins(7);
        GameSaveManager.instance!.SavePuzzleUnlocked(PuzzleType.Sudoku, 131, PuzzleDifficulty.Hard);
        Lap.StepSeconds(6);

        // Until the question is answered, nobody is signed in, even if the game ends meanwhile.
        EnterUntilAsked(Lap, "benno");
        Lap.Press(Key.Escape);
        Lap.StepUntil(() => Lap.Words.Any(static words => words.Contains("Sign in canceled", StringComparison.Ordinal)), 20, "the end of the sign-in");
        EnterUntilAsked(Lap, "benno");
        Lap.Close();
        Begin(Lap);
        Assert.Equal((607, device), (GameSaveManager.Coins, Firebase_Auth.Instance!.User!.Id));

        Enter(Lap, "benno", false, "No, it isn't");
        Lap.StepUntil(static () => LoadGridwise.GamePlaying && GameSaveManager.Coins == 650, 40, "benno's game");
        Assert.False(PuzzleDataManager.instance!.IsPuzzleInProgress(PuzzleType.Sudoku, 131));

        // The server moves, so nobody is signed in while his game is open. The anonymous account, with its letters and backups, isn't his.
        var next = server.Address.Replace("127.0.0.1", "localhost", StringComparison.Ordinal);
        Firebase_App.Address = server.Services.GetRequiredService<ServerSettings>().PublicAddress = next;
        Lap.Close();
        Begin(Lap);
        Assert.Equal((650, device), (GameSaveManager.Coins, Firebase_Auth.Instance!.User!.Id));
        Lap.StepUntil(() => Lap.TryFind("All right") is not null, 20, "the message");
        Lap.Press("All right");
        Lap.StepSeconds(1);
        Enter(Lap, "benno", false);
        SignOut(Lap, "the game it had before");
        Assert.Equal(
            (607, true, device),
            (GameSaveManager.Coins, PuzzleDataManager.instance!.IsPuzzleInProgress(PuzzleType.Sudoku, 131), Firebase_Auth.Instance!.User!.Id)
        );
        Desk.World.Enter();
        Desk.StepSeconds(35);
        Assert.Equal(650, GameSaveManager.Coins);
        Lap.AssertNoErrors();
    }

    [Fact]
    public void Only_a_press_opens_another_game_and_each_on_this_computer_can_be_reached()
    {
        Enter(Lap, "anna", true);
        GameSaveManager.add_Coins(50);
        SignOut(Lap, "a new one will begin");
        GameSaveManager.add_Coins(1);
        Enter(Lap, "anna", false);
        Lap.StepUntil(static () => LoadGridwise.GamePlaying && GameSaveManager.Coins == 650, 40, "anna's game");

        // The server has a new address, where nobody is signed in.
        Firebase_App.Address = server.Address.Replace("127.0.0.1", "localhost", StringComparison.Ordinal);
        Lap.Close();
        Begin(Lap);
        Lap.StepUntil(() => Lap.TryFind("Please sign in again") is not null, 20, "the message");
        Assert.Equal((650, true), (GameSaveManager.Coins, Firebase_Auth.AnonymousAccount));
        Lap.Press("All right");
        Lap.StepSeconds(1);

        // A player who signs in for the first time takes over the anonymous save, and not that of another player.
        Enter(Lap, "benno", true);
        Lap.StepUntil(static () => LoadGridwise.GamePlaying && GameSaveManager.Coins == 601, 40, "the computer's game");
        SignOut(Lap, "a new one will begin");
        Enter(Lap, "anna", false);
        Lap.StepUntil(static () => LoadGridwise.GamePlaying && GameSaveManager.Coins == 650, 40, "anna's game again");

        // After deleting the account, its save is kept on the computer, beside the anonymous one.
        DeleteAccount(Lap);
        foreach (var coins in new[] { 600, 650 })
        {
            OpenPage(Lap);
            Lap.Press(Lap.Words.First(static words => words.StartsWith("Other game", StringComparison.Ordinal)));
            Lap.StepUntil(() => LoadGridwise.GamePlaying && GameSaveManager.Coins == coins, 40, "the other game");
        }
        Lap.AssertNoErrors();
    }

    [Fact]
    public void The_safety_copy_of_a_computer_without_a_player_goes_at_a_press()
    {
        Desk.World.Enter();
        GameSaveManager.add_Coins(50);
        Desk.StepUntil(() => Copies() > 5, 60, "the copy", 1);
        OpenPage(Desk);
        Desk.Press("Delete the copy");
        Desk.StepUntil(() => Desk.TryFind("Keep a copy") is not null && Copies() == 0, 20, "the end of the copy", 1);
        GameSaveManager.add_Coins(50);
        Desk.StepSeconds(60);
        Assert.Equal(0, Copies());

        // If the player closes the page before the server has answered, it is up to date when opened again.
        Desk.Press("Keep a copy");
        Desk.StepUntil(() => Copies() > 5, 60, "the new copy", 1);
        Desk.Press("Delete the copy");
        Desk.Press("close");
        Desk.StepUntil(() => Copies() == 0, 20, "the end of the new copy", 1);
        OpenPage(Desk);
        Desk.StepUntil(() => Desk.TryFind("Keep a copy") is not null, 20, "the button for another");
        Desk.Press("Keep a copy");
        Desk.StepUntil(() => Copies() > 5, 60, "the last copy", 1);
        Desk.AssertNoErrors();
    }

    [Fact]
    public void Whatever_is_typed_gets_an_answer_and_a_way_back()
    {
        OpenPage(Desk);
        // Enter was pressed too early, and the player continues typing.
        Desk.Press(Desk.Find<InputField>());
        Desk.Type("anna@example");
        Desk.Press(Key.Enter);
        Assert.NotNull(Desk.TryFind("Please check your email address."));
        Desk.Type(".org");
        Assert.Equal("anna@example.org", Desk.Find<InputField>().Value);
        foreach (
            var (address, isOne) in new[]
            {
                ("a@b", false),
                ("@b.c", false),
                ("anna.b", false),
                ("anna@b.", false),
                ("anna@.c", true),
                ("a.na@b", true),
                ("anna@example.org", true),
            }
        )
        {
            Desk.Find<EntryFrame>().Field.Value = address;
            Assert.True(isOne == Desk.Find<Button>("Continue").Interactable, address);
        }
        Desk.Press(Key.Enter);
        Desk.StepUntil(() => Desk.TryFind("EMAIL NOT REGISTERED, REGISTERING NEW USER") is not null, 20, "the form");

        // Another person registers the address first.
        RegisterElsewhere();
        var password = new string('x', 10_000);
        foreach (
            var (field, text) in new[] { ("A password, six characters or more", password), ("What should we call you? Four letters or more", "<b>Anna</b>") }
        )
            Desk.Find<InputField>(field).Value = text;
        Follow("This address already has an account. Sign in with its password.");
        Desk.Press(Key.Enter);
        Desk.StepUntil(() => Desk.TryFind("EMAIL REGISTERED, ENTER PASSWORD") is not null, 20, "the other form");
        Follow("This email address and password don't match.");
        Desk.Press(Key.Enter);
        Desk.StepUntil(() => Desk.TryFind("Password") is not null, 20, "the form once more");

        // Changing the address closes the form, and the player continues typing.
        Desk.Press(Desk.Find<InputField>("Your email address"));
        Desk.Press(Key.A, Key.Control);
        Desk.Type("other@example.org");
        Assert.Null(Desk.TryFind("Password"));
        Desk.Press(Key.Enter);
        Desk.StepUntil(() => Desk.TryFind("Register") is not null, 20, "the form for another");
        (Desk.Find<InputField>("A password, six characters or more").Value, Desk.Find<InputField>("What should we call you? Four letters or more").Value) = (
            password,
            "<b>Anna</b>"
        );
        Follow("Sign in complete!");
        Desk.Press(Key.Enter);
        Desk.Step();
        Assert.Contains("Hello <b>Anna</b>", Desk.Words);
        Desk.AssertNoErrors();

        void Follow(string end)
        {
            Desk.Press(Desk.Find<InputField>("Your email address"));
            Desk.Press(Key.Enter);
            Desk.StepUntil(() => Desk.Words.Any(words => words.Contains(end, StringComparison.Ordinal)), 20, end);
        }
    }

    [Fact]
    public void Players_without_an_account_are_invited_three_times_a_day_at_most_and_an_hour_apart()
    {
        Assert.False(IsInvited(9, 0));
        foreach (var (hour, minute, isInvited) in new[] { (10, 0, true), (10, 50, false), (11, 1, true), (12, 2, true), (14, 0, false), (24, 10, true) })
            Assert.True(isInvited == IsInvited(hour, minute, true), $"{hour}:{minute}");

        Desk.Press("Sign in");
        Desk.StepSeconds(1);
        Assert.Equal(AccountView.Address, ScreenTransitions.instance!.SigninManager!.View);
        Assert.Equal(4, Desk.World.Preferences.GetInt("signInRequest_askedCount"));
        Desk.AssertNoErrors();

        bool IsInvited(int hour, int minute, bool isWanted = false)
        {
            Desk.World.Enter();
            Desk.Close();
            Desk.Begin(new DateTime(2026, 10, 15).AddHours(hour).AddMinutes(minute));
            Desk.StepUntil(static () => LoadGridwise.GamePlaying && Firebase_Auth.SignedIn && Layers.PlayerIsFree, 20, "the start of play");
            if (isWanted)
                GameConfigData.Instance.Set("popup_request_signin", JsonSerializer.SerializeToElement(true));
            MessageQueue.ShowDue(Occasion.LeftPuzzle);
            Desk.StepSeconds(1);
            return Desk.TryFind("Take your game with you") is not null;
        }
    }

    /// <summary>The connection breaks after the server has deleted the account, and before the game knows.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void What_was_deleted_without_an_answer_isnt_stored_again(bool isClosed)
    {
        Enter(Desk, "anna", true);
        GameSaveManager.add_Coins(50);
        Desk.StepSeconds(6);
        OpenPage(Desk);
        (server.BreaksOff, server.Refuses) = ("/accounts/me/delete", "/accounts/ended");
        Confirm();
        Desk.StepUntil(() => Desk.TryFind("The server can't be reached. Please try again later.") is not null, 20, "the failure");
        server.Refuses = null;
        if (isClosed)
        {
            Desk.Close();
            Begin(Desk);
            Desk.StepUntil(() => Desk.TryFind("Please sign in again") is not null, 90, "the message");
            Desk.Press("All right");
            Desk.StepSeconds(1);
            SignOut(Desk, "will stay on this computer");
        }
        else
        {
            Desk.Press("Back");
            Confirm();
            Desk.StepUntil(() => Desk.TryFind("Nobody is signed in") is not null, 20, "the end of the account");
        }
        GameSaveManager.add_Coins(1);
        Desk.StepSeconds(60);
        Assert.Equal((651, 0), (GameSaveManager.Coins, Copies()));
        Desk.AssertNoErrors();

        void Confirm()
        {
            Desk.Press("Delete Account");
            Desk.Press("Yes, delete");
            Desk.Type("secret1");
            Desk.Press(Key.Enter);
        }
    }

    /// <summary>The connection fails just when a player's letters and gifts move from the computer's own account to the player's.</summary>
    [Fact]
    public void What_the_server_keeps_for_a_player_doesnt_stay_for_the_next_at_the_computer()
    {
        Desk.World.Enter();
        var device = Firebase_Auth.Instance!.User!.Id;
        server.Refuses = "/functions/ConvertAnonymousSaveToSignedIn";
        Enter(Desk, "anna", true);
        Give(device);
        server.Refuses = null;
        SignOut(Desk, "a new one will begin");
        HelpshiftAssistant.Instance!.Look();
        Desk.StepSeconds(15);
        ScreenTransitions.instance!.notices!.Show();
        Desk.StepSeconds(1);
        Assert.Null(Desk.TryFind("Open your gift"));
        Desk.Press(Key.Escape);
        Desk.StepSeconds(1);

        Enter(Desk, "anna", false);
        Desk.StepUntil(static () => LoadGridwise.GamePlaying && Firebase_Auth.Player is not null, 40, "anna's game");
        HelpshiftAssistant.Instance!.Look();
        ScreenTransitions.instance!.notices!.Show();
        Desk.StepUntil(() => Desk.TryFind("Open your gift") is not null, 20, "her gift");
    }

    /// <summary>The analytics data that the publisher has received about a player.</summary>
    private List<string> ToldOf(string name) =>
        Task.Run(async () =>
        {
            await using var scope = server.Services.CreateAsyncScope();
            var magazine = scope.ServiceProvider.GetRequiredService<Gridwise.Server.Data.Magazine>();
            return await magazine
                .Measurements.Where(one => one.Owner == magazine.Players.Single(player => player.Name == name).Id)
                .Select(static one => one.Name)
                .ToListAsync();
        }).Result;

    private void Give(string account) => Task.Run(() => server.Run(new GiftCommand(), account, "COIN.250")).Wait();

    private void RegisterElsewhere() => Task.Run(() => server.NewPlayer()).Wait();

    /// <summary>The account is created anyway.</summary>
    [Fact]
    public void A_newcomer_whose_mail_fails_is_signed_in_and_told_so()
    {
        var settings = server.Services.GetRequiredService<ServerSettings>();
        (settings.PublicAddress, settings.Mail, settings.MailFrom) = (server.Address, "smtp://127.0.0.1:1", "magazine@example.org");
        Enter(Desk, "anna", true);
        Assert.Contains("Sending validation email...Failed", ScreenTransitions.instance!.SigninManager!.StatusLines);
    }

    private static void Begin(Driver computer)
    {
        computer.Begin();
        computer.StepUntil(static () => LoadGridwise.GamePlaying && Firebase_Auth.SignedIn, 20, "the start of play");
    }

    private static void OpenPage(Driver computer)
    {
        computer.World.Enter();
        ScreenTransitions.instance!.SigninManager!.Show();
        computer.StepSeconds(1);
    }

    /// <summary>The number of documents in the account of the computer that was entered last.</summary>
    private static int Copies()
    {
        var game = Firebase_App.Server!;
        return Task.Run(() => game.Read(0, default)).Result?.Documents.Count(static document => document.Text is not null) ?? 0;
    }

    private static void SignOut(Driver computer, string promise)
    {
        OpenPage(computer);
        Assert.Contains(computer.Words, words => words.Contains(promise, StringComparison.Ordinal));
        computer.Press("Sign out");
        computer.StepUntil(static () => LoadGridwise.GamePlaying && Firebase_Auth.AnonymousAccount, 40, "the computer's own account");
    }

    private static void DeleteAccount(Driver computer)
    {
        OpenPage(computer);
        // A password that was visible in another form is hidden in this one.
        ScreenTransitions.instance!.SigninManager!.ToggleShowPassword();
        computer.Press("Delete Account");
        computer.Press("Yes, delete");
        Assert.True(computer.Find<InputField>().Masked);
        computer.Type("guess123");
        computer.Press(Key.Enter);
        computer.StepUntil(() => computer.TryFind("This email address and password don't match.") is not null, 20, "the refusal");
        Assert.NotNull(Firebase_Auth.Player);
        computer.Type("secret1");
        computer.Press(Key.Enter);
        computer.StepUntil(() => computer.TryFind("Nobody is signed in") is not null, 20, "the end of the account");
    }

    /// <summary>Signs in, using only the keyboard. The page checks whether the address already has an account.</summary>
    /// <param name="answer">The answer to the question whose the computer's game is. Null if that isn't asked.</param>
    private static void Enter(Driver computer, string name, bool isNew, string? answer = null)
    {
        if (answer is null)
            FillForm(computer, name, isNew);
        else
        {
            EnterUntilAsked(computer, name);
            computer.Press(answer);
        }
        computer.StepUntil(static () => Firebase_Auth.Player is not null, 20, "the account");
        computer.StepSeconds(1);
        if (computer.TryFind("Continue") is null)
            return;
        computer.Press(Key.Enter);
        computer.Press(Key.Escape);
        computer.StepSeconds(1);
    }

    private static void EnterUntilAsked(Driver computer, string name)
    {
        FillForm(computer, name, false);
        computer.StepUntil(() => computer.TryFind("Is this game yours, too?") is not null, 20, "the question");
        computer.StepSeconds(1);
    }

    private static void FillForm(Driver computer, string name, bool isNew)
    {
        OpenPage(computer);
        computer.Type($"{name}@example.org");
        computer.Press(Key.Enter);
        computer.StepUntil(
            () =>
                computer.TryFind(isNew ? "Register" : "Forgot your password?") is not null
                || !isNew && computer.TryFind("EMAIL REGISTERED, ENTER PASSWORD") is not null,
            20,
            "the form"
        );
        computer.Type("secret1");
        if (isNew)
        {
            computer.Press(Key.Tab);
            computer.Type(name);
        }
        computer.Press(Key.Enter);
    }
}
