using Gridwise.AppFrame;
using Gridwise.Engine;
using Gridwise.Engine.Testing;
using Gridwise.Game.Tests.AppFrame;
using Gridwise.Game.Tests.Pages;
using Gridwise.Game.Tests.Save;
using Gridwise.Platform;
using Gridwise.Player.Content;
using Gridwise.Player.PlayerServices;
using Gridwise.Player.Save;
using Gridwise.Player.Wallet;
using Gridwise.PlayerServices;
using Gridwise.Rules;
using Gridwise.Server.Commands;
using Gridwise.Wallet;

namespace Gridwise.Game.Tests.PlayerServices;

/// <summary>A publisher's surveys and payments, for a player with an account.</summary>
public sealed class OfferTests : IDisposable
{
    private readonly SharedAccount account = new();
    private readonly Magazine magazine = new(null, "Firebase_Database");

    private Driver Driver => magazine.Driver;

    public void Dispose()
    {
        magazine.Dispose();
        account.Dispose();
    }

    /// <summary>The player answers on both computers before these know of each other.</summary>
    [Fact]
    public void A_survey_and_a_payment_count_once_on_two_computers()
    {
        using var lap = new Magazine(null, "Firebase_Database");
        Magazine[] computers = [magazine, lap];
        Publish(
            "wishes",
            """{"Published":2,"Title":"Two minutes","Pays":"TOKEN.20","Questions":[{"Ask":"Why?"},{"Ask":"More?","Answers":["Sudoku","<b>Kakuro"]},{"Ask":"Else?"}]}"""
        );
        foreach (var computer in computers)
            Begin(computer);
        var (player, tokens) = (Firebase_Auth.Instance!.User!.Id, GameSaveManager.Tokens);
        foreach (var computer in computers)
        {
            var driver = computer.Driver;
            driver.World.Enter();
            driver.StepUntil(static () => TapjoyAssistant.Instance!.Offers.Any(), 90, "the survey");
            CurrencyPanel.instance!.ShowTokens();
            driver.StepSeconds(1.5);
            driver.Press("Answer a survey");
            driver.StepSeconds(1);
        }
        foreach (var computer in computers)
        {
            var driver = computer.Driver;
            driver.World.Enter();
            driver.Press("Paper");
            driver.Type("Tea");
            driver.Press("Next");
            driver.Press("<b>Kakuro");
            driver.StepSeconds(1);
            driver.World.Clipboard.Text = new string('x', 100_000);
            driver.Press(Key.V, Key.Control);
            // After going back and forward, the answers are still there.
            driver.Press("Back");
            driver.Press("<b>Kakuro");
            driver.StepSeconds(1);
            driver.Press("Send my answers");
            Assert.Equal(tokens + 20, GameSaveManager.Tokens);
            driver.StepSeconds(1);
            driver.Press("Continue");
        }
        Pay(player, "50");
        foreach (var computer in computers)
        {
            computer.Driver.World.Enter();
            HelpshiftAssistant.Instance!.Look();
            computer.Driver.StepUntil(() => GameSaveManager.Tokens >= tokens + 70, 60, "the payment");
            SavedGame.Leave(computer.Driver);
        }
        foreach (var computer in (Magazine[])[magazine, lap, magazine])
        {
            computer.Driver.Begin();
            computer.Driver.StepUntil(static () => LoadGridwise.GamePlaying, 20, "the start of play");
            computer.Driver.StepSeconds(40);
            Assert.Equal(tokens + 70, GameSaveManager.Tokens);
            Assert.Equal(
                ["tapjoy.tokens", "tapresearch"],
                Transactions
                    .local_transaction_list.Where(static line => line.StartsWith("pI;", StringComparison.Ordinal))
                    .Select(static line => line.Split(';')[1][1..])
                    .Order()
            );
            computer.Driver.Close();
        }
        Assert.Equal(
            $$"""{"Why?":"Tea","More?":"<b>Kakuro","Else?":"{{new string('x', SurveyAnswers.LongestAnswer)}}"}""",
            Assert.Single(account.Read()["wishes"]).Text
        );
    }

    /// <summary>Their saves aren't merged, so neither computer knows that the other was paid.</summary>
    [Fact]
    public void Computers_that_do_not_share_get_a_payment_once_when_they_look_at_the_same_moment()
    {
        using var lap = new Magazine(null, "Firebase_Database");
        Magazine[] computers = [magazine, lap];
        foreach (var computer in computers)
        {
            Begin(computer);
            Firebase_FireStoreV2.DisableLoading();
            computer.Driver.StepSeconds(2);
        }
        var tokens = GameSaveManager.Tokens;
        Pay(Firebase_Auth.Instance!.User!.Id, "TOKEN.50");
        for (var frame = 0; frame < 45 * 60; frame++)
            foreach (var computer in computers)
            {
                computer.Driver.World.Enter();
                if (frame % 60 == 0)
                    HelpshiftAssistant.Instance!.Look();
                computer.Driver.Step();
            }
        Assert.Equal(
            [tokens, tokens + 50],
            computers
                .Select(static computer =>
                {
                    computer.Driver.World.Enter();
                    return GameSaveManager.Tokens;
                })
                .Order()
        );
    }

    /// <summary>The survey itself may be gone, but its saved answers show that it is done.</summary>
    [Fact]
    public void Answers_go_once_their_pay_is_on_the_disk()
    {
        Publish("wishes", """{"Published":2,"Title":"Two minutes","Pays":"TOKEN.20","Questions":[{"Ask":"Why?"}]}""");
        Driver.World.Enter();
        Firebase_App.Address = account.Server.Address;
        Driver.Close();
        Driver.Begin();
        Driver.StepUntil(static () => LoadGridwise.GamePlaying && Firebase_Auth.SignedIn && TapjoyAssistant.Instance!.Offers.Any(), 90, "the survey");
        Driver.World.Preferences.Finish();
        var blocked = Directory.CreateDirectory(Path.Combine(Driver.Folder, "preferences.json.next"));
        TapjoyController.Instance!.Show(TapjoyAssistant.Instance!.Offers.Single());
        Driver.StepSeconds(1);
        Driver.Press("Send my answers");
        Driver.StepUntil(() => Driver.World.Preferences.Trouble is not null, 20, "the disk's refusal");
        Driver.StepSeconds(2);
        Assert.Null(Sent());
        blocked.Delete();
        HelpshiftAssistant.Instance!.Look();
        Driver.StepUntil(static () => Sent() is not null, 60, "the answers", 1);

        static Changes? Sent() => Firebase_App.Server!.ReadPost(0, default).Result is { Documents.Count: > 0 } post ? post : null;
    }

    [Fact]
    public void Whoever_leaves_right_after_a_choice_sends_nothing()
    {
        var tokens = GameSaveManager.Tokens;
        SurveySheet.instance!.Show(
            PublishedOffer.Read("wishes", """{"Title":"Two minutes","Pays":"TOKEN.20","Questions":[{"Ask":"More?","Answers":["Sudoku","Kakuro"]}]}""", out _)!
        );
        Driver.StepSeconds(1);
        Driver.Press("Sudoku");
        Driver.Step(10);
        Driver.Press("Not now");
        Driver.StepSeconds(1);
        Assert.Equal(tokens, GameSaveManager.Tokens);
    }

    [Fact]
    public void A_daily_one_comes_once_a_day_on_the_way_to_a_page_and_never_over_a_puzzle()
    {
        Publish("club", """{"Published":2,"Title":"Our club","Pays":"COIN.250","Daily":true,"Page":"http://example.org/club?a=b#top"}""");
        Begin(magazine);
        Driver.StepUntil(static () => TapjoyAssistant.Instance!.Offers.Any(), 90, "the offer");
        foreach (var comes in new[] { true, false })
        {
            Assert.Null(Driver.TryFind("Our club"));
            magazine.Open(Magazine.Month, Places.Today);
            Assert.Equal(comes, Driver.TryFind("Our club") is not null);
            if (comes)
                Driver.Press("Not now");
            Driver.StepSeconds(1);
            if (!comes)
                magazine.Play(Magazine.Tile(PuzzleType.Sudoku));
            Driver.StepSeconds(1);
            if (!comes)
                Driver.Press("back");
            Driver.StepSeconds(2);
            Driver.Press("home");
            Driver.StepSeconds(2);
        }
        Driver.World.Clock.Date += TimeSpan.FromDays(1);
        Driver.StepSeconds(5);
        // On the way to a puzzle that opens by itself, the survey would cover it.
        var (issue, begun) = (PuzzleDataManager.instance!.GetIssueUsingDBID(Magazine.Month)!, Places.Today * 10 + 2);
        ScreenTransitions.instance!.SelectPageAndPlayPuzzle(issue, Places.Today, PuzzleType.Sudoku, begun);
        Driver.StepUntil(static () => GameState.currentState == GameState.STATE.ShowingPuzzle, 10, "the puzzle");
        Driver.StepSeconds(5);
        Assert.Null(Driver.TryFind("Our club"));
        Driver.Press("back");
        Driver.StepSeconds(2);
        Driver.Press("home");
        Driver.StepSeconds(2);
        magazine.Open(Magazine.Month, Places.Today);
        Driver.Press("Take a look");
        Assert.Equal($"http://example.org/club?a=b&player={Firebase_Auth.Instance!.User!.Id}#top", Driver.World.Browser.LastPage);
        Driver.AssertNoErrors();
    }

    /// <summary>The player isn't interested, and closes the game each day.</summary>
    [Fact]
    public void Daily_ones_take_turns_over_restarts()
    {
        Publish("club", """{"Published":2,"Title":"Our club","Pays":"COIN.250","Daily":true,"Page":"https://example.org/club"}""");
        foreach (var title in new[] { "First survey", "Second survey" })
            Publish(title, $$"""{"Published":2,"Title":"{{title}}","Pays":"TOKEN.20","Daily":true,"Questions":[{"Ask":"Why?"}]}""");
        account.Join(Driver);
        foreach (var title in new[] { "Our club", "First survey", "Second survey", "Our club" })
        {
            Driver.Begin();
            Driver.StepUntil(static () => LoadGridwise.GamePlaying && Firebase_Auth.SignedIn && TapjoyAssistant.Instance!.Offers.Any(), 90, "the offers");
            magazine.Open(Magazine.Month, Places.Today);
            Assert.NotNull(Driver.TryFind(title));
            Driver.Press("Not now");
            Driver.StepSeconds(1);
            Driver.World.Clock.Date += TimeSpan.FromDays(1);
            Driver.Close();
        }
    }

    [Theory]
    [InlineData("")]
    [InlineData("null")]
    [InlineData("""{"Title":"A","Pays":"TOKEN.5"}""")]
    [InlineData("""{"Title":"A","Pays":"TOKEN.5","Page":null}""")]
    [InlineData("""{"Title":"A","Pays":"TOKEN.5","Page":"/bin/sh"}""")]
    [InlineData("""{"Title":"A","Pays":"TOKEN.5","Page":"file:///bin/sh"}""")]
    [InlineData("""{"Title":"A","Pays":"TOKEN.5","Page":"qvxl://gifting/17"}""")]
    [InlineData("""{"Title":"A","Pays":"TOKEN.-5","Page":"https://example.org"}""")]
    [InlineData("""{"Title":"A","Pays":"TOKEN.2000000000","Page":"https://example.org"}""")]
    [InlineData("""{"Title":"A","Pays":"FH.30","Page":"https://example.org"}""")]
    [InlineData("""{"Title":"A","Pays":null,"Page":"https://example.org"}""")]
    [InlineData("""{"Pays":"TOKEN.5","Page":"https://example.org"}""")]
    [InlineData("""{"Title":"A","Pays":"TOKEN.5","Questions":null}""")]
    [InlineData("""{"Title":"A","Pays":"TOKEN.5","Questions":[null]}""")]
    [InlineData("""{"Title":"A","Pays":"TOKEN.5","Questions":[{"Ask":"B","Answers":null}]}""")]
    [InlineData("""{"Title":"A","Pays":"TOKEN.5","Questions":[{"Ask":"B","Answers":["C",null]}]}""")]
    [InlineData("""{"Title":"A","Pays":"TOKEN.5","Questions":[{"Answers":["C"]}]}""")]
    [InlineData("""{"Title":"A","Pays":"TOKEN.5","Questions":[{"Ask":"B"},{"Ask":"B"}]}""")]
    [InlineData("""{"Title":"A","Pays":"TOKEN.5","Questions":[{"Ask":"B"}],"Page":"https://example.org"}""")]
    public void What_makes_no_sense_is_left_out_with_a_reason(string text)
    {
        Assert.Null(PublishedOffer.Read("a", text, out var fault));
        Assert.NotEmpty(fault);
    }

    /// <summary>The player still has to choose between two saves, and has opened the address of an unknown gift.</summary>
    [Fact]
    public void While_nothing_can_be_saved_the_server_is_left_in_peace()
    {
        Begin(magazine);
        Driver.StepSeconds(3);
        Pay(Firebase_Auth.Instance!.User!.Id, "50");
        GameSaveManager.instance!.SavingDisabled = true;
        var visits = account.Server.Visits;
        Gifts.Redeem(int.MaxValue);
        Driver.StepSeconds(2);
        Assert.InRange(account.Server.Visits - visits, 1, 15);
    }

    private string Feed => Directory.CreateDirectory(Path.Combine(account.Server.Feed, TapjoyAssistant.List)).FullName;

    private void Publish(string name, string text) => File.WriteAllText(Path.Combine(Feed, $"{name}.json"), text);

    private void Begin(Magazine computer)
    {
        account.Join(computer.Driver);
        computer.Driver.Begin();
        computer.Driver.StepUntil(static () => LoadGridwise.GamePlaying && Firebase_Auth.SignedIn, 20, "the start of play");
    }

    private void Pay(string player, string amount) => Task.Run(() => account.Server.Run(new PayCommand(), player, amount)).Wait();
}
