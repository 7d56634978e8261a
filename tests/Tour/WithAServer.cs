/*
 * Plays one long story against a test server of its own, with the same player, account and save
 * throughout. Walk runs its steps in a fixed order, since later ones build on earlier ones:
 * Register creates the account to which GoBack sends a gift, and MeetAdverts plays the further
 * evenings that GoBack undoes. Publish runs the publisher's commands on the server, and OpenGift
 * picks up their result in the game. The server and the game have separate clocks, which must be
 * moved together.
 */
using Gridwise.Adverts;
using Gridwise.AppFrame;
using Gridwise.Engine;
using Gridwise.Player.Content;
using Gridwise.Player.PlayerServices;
using Gridwise.Player.Save;
using Gridwise.PlayerServices;
using Gridwise.Rules;
using Gridwise.Server.Commands;
using Gridwise.Server.Tests.Stage;

namespace Gridwise.Tour;

/// <summary>Plays several evenings with everything that a publisher can offer, from creating an account to signing out.</summary>
public sealed class WithAServer : IDisposable
{
    private static readonly DateTime FirstEvening = new(2026, 12, 20, 19, 0, 0);

    /// <summary>
    /// Task.Run starts the server on a pool thread, so blocking on Result can't hold up a
    /// continuation that needs this thread. The test framework creates the class anew for each
    /// test, which gives each its own server.
    /// </summary>
    private readonly TestServer server = Task.Run(() => TestServer.Start()).Result;

    public void Dispose() => Task.Run(async () => await server.DisposeAsync()).Wait();

    [Fact]
    public void A_player_with_an_account_takes_part_in_everything()
    {
        // The feed is published before the player starts, so its content is there from the game's
        // first request.
        Feed.Publish(server.Feed);
        Player.Walk(FirstEvening, Walk, server.Address);
    }

    private void Walk(Player player)
    {
        player.LeaveIntroduction();
        Register(player);
        WriteLetter(player);
        EarnByAnswers(player);
        MeetOtherGames(player);
        MeetAdverts(player);
        GoBack(player);
        SignOut(player);
    }

    private static void Register(Player player)
    {
        var driver = player.Driver;
        // The game first signs in by itself with an anonymous account. Registering waits for that
        // to finish.
        driver.StepUntil(static () => Firebase_Auth.SignedIn, 20, "the computer's own account");
        player.Press("menu");
        player.Look("menu");
        player.Press("Sign in");
        player.Look("nobody is signed in");
        driver.Type("anna@example.org");
        driver.Press(Key.Enter);
        // The form appears only after the address has been sent, so the password must wait for it.
        // Typing starts in the password field, and Tab moves on to the name.
        driver.StepUntil(() => driver.TryFind("Register") is not null, 20, "the form");
        driver.Type("secret1");
        driver.Press(Key.Tab);
        driver.Type("Anna");
        player.Look("a new account");
        player.Press("Register");
        driver.StepUntil(() => driver.TryFind("Continue") is not null, 20, "the account");
        player.Look("signed in");
        player.Press("Continue");
        player.Look("account");
        player.Press("close");
    }

    private void WriteLetter(Player player)
    {
        var driver = player.Driver;
        player.Press("menu");
        player.Press("How to play");
        player.Look("help");
        // Brings the end of the help page into view, where the next press finds its button.
        driver.Find<ScrollView>("Page").NormalisedY = 0;
        player.Press("Write to us");
        driver.Type("My Sudoku is open again, and I had solved it yesterday.");
        player.Look("letter");
        player.Press("Send letter");
        player.Look("letter sent");
        player.Press("All right");
        // The letter travels while the game steps, so the server's list of letters is asked for
        // again until it contains the text.
        driver.StepUntil(() => Publish(new LettersCommand()).Contains("My Sudoku", StringComparison.Ordinal), 60, "the letter", 1);
        // Answering has to wait until the letter has arrived. The last word describes the gift
        // that comes with the answer, as two entries parted by a semicolon.
        Publish(new AnswerCommand(), "1", "Sorry! Yours is solved again. This is for your patience.", "COIN.250;FH.30");
        OpenGift(player, "answer");
        player.Press("Collect");
        player.Look("gift taken");
        driver.Press(Key.Escape);
        driver.StepSeconds(1);
    }

    private static void EarnByAnswers(Player player)
    {
        var driver = player.Driver;
        // Both the offer and the survey must have arrived, since the coin page and the token page
        // below each need one.
        driver.StepUntil(static () => TapjoyAssistant.Instance!.Offers.Count() == 2, 90, "survey and offer");
        player.Press("coin");
        player.Look("an offer in the purse");
        player.Press("See an offer");
        // Only the start is compared, because the player's own identifier follows it.
        Assert.StartsWith("https://example.org/club?player=", driver.World.Browser.LastPage);
        player.Press("token");
        // The panel opens at the page that was last open, so a second click selects the right one.
        player.Press("token");
        player.Look("a survey in the purse");
        player.Press("Answer a survey");
        player.Look("a question to choose");
        player.Press("Crosswords");
        driver.Type("A puzzle about trains.");
        player.Look("a question to write");
        player.Press("Send my answers");
        player.Look("answers sent");
        player.Press("Continue");
    }

    private static void MeetOtherGames(Player player)
    {
        // Finds the first page, in the order of the issues, with a place for other games. The
        // index is kept with its issue because GoTo needs both, and First throws if no page has
        // such a place.
        var (issue, page) = PuzzleDataManager
            .instance!.Issues.SelectMany(static issue => issue.Pages.Select((page, index) => (issue, index)))
            .First(static place => place.issue.Pages[place.index].MoreGamesPosition != 0);
        player.GoTo(issue, page);
        // The tile shows its contents in turn, so the limit is longer than for the other waits.
        player.Driver.StepUntil(() => player.Driver.TryFind("Other games") is not null, 120, "their turn on the page's tile");
        player.Driver.StepSeconds(1);
        player.Look("other games on a page");
        player.Press("Take a look");
        player.Look("other games");
        player.Press("Mossaby");
        Assert.Equal("https://example.org/mossaby", player.Driver.World.Browser.LastPage);
        player.Driver.Press(Key.Escape);
        player.GoHome();
    }

    /// <summary>New players see no adverts in their first days.</summary>
    private void MeetAdverts(Player player)
    {
        player.SolveIntroduction(10);
        player.Look("a question");
        player.Press("Decline");
        // The next puzzle starts an event, which is announced first.
        player.Open(PuzzleType.CrossSum);
        player.Finish();
        player.Collect(null);
        player.Press("Not now");
        // The first evening has been played already, so day 2 adds one day and gives 21 December,
        // and day 4 gives 23 December.
        for (var day = 2; day <= 4; day++)
        {
            // The server's clock moves by the same day as the game's, and does so first, so that
            // the restarted game meets a server on its own date.
            server.Clock.Pass(TimeSpan.FromDays(1));
            player.CloseAndStartAgain(FirstEvening.AddDays(day - 1));
            // The second evening opens with another button than the third and fourth.
            player.Press(day == 2 ? "Start" : "Continue");
            player.WaitFor(GameState.STATE.ShowingHUB);
            player.Look($"evening {day}");
            player.Press("Collect");
        }
        var driver = player.Driver;
        ManageIssues.instance!.FindToday(out var issue, out var page);
        player.GoTo(issue!, page);
        player.Look("hot off the press");
        driver.StepUntil(static () => BannerAds.bannerVisible, 60, "the strip");
        driver.StepSeconds(3);
        player.Look("an advert at the page's foot");
        // The advert must be loaded before the puzzle is finished, or there would be none to show
        // after the reward is collected.
        driver.StepUntil(static () => AdWrapper.Instance!.CanShowInterstitial, 60, "the advert's picture");
        player.Open(PuzzleType.Sudoku);
        player.Finish();
        player.Collect(null);
        // This flag also covers the advert after a puzzle, not only videos that the player chose
        // to watch.
        driver.StepUntil(static () => VelmoraRewardedVideo.Instance!.IsPlaying, 20, "the advert");
        driver.StepSeconds(1);
        player.Look("an advert after a puzzle");
        driver.Press(Key.Escape);
        driver.StepSeconds(1);
        player.GoHome();
    }

    /// <summary>The publisher restores the save from the end of the first evening.</summary>
    private void GoBack(Player player)
    {
        // The count is taken before the restore replaces the statistics, for the comparison at the
        // end.
        var (driver, solved) = (player.Driver, GameSaveManager.Stats.PuzzlesCompleted);
        driver.StepSeconds(6);
        // The gift is addressed to the signed-in account, so this step depends on Register.
        Publish(new GiftCommand(), Firebase_Auth.Instance!.User!.Id, "RESTORE.A");
        OpenGift(player, "an earlier game");
        player.Press("Restore");
        // In the restored game, the second evening begins again.
        player.Press("Start");
        player.Press("Collect");
        driver.StepUntil(() => driver.TryFind("Restore Complete") is not null, 60, "the earlier game");
        driver.StepSeconds(1);
        player.Look("earlier game restored");
        player.Press("All right");
        // The upper limit shows that later puzzles are gone, and the lower one that the restored
        // save isn't blank. With 14 solved before, 1 to 13 pass. This relies on MeetAdverts having
        // finished a puzzle after the first evening.
        Assert.InRange(GameSaveManager.Stats.PuzzlesCompleted, 1, solved - 1);
    }

    private static void SignOut(Player player)
    {
        // The restored game may not have announced the event yet.
        player.Driver.StepSeconds(6);
        // Deals with an announcement before the menu is needed, as it would otherwise stand in the
        // way.
        player.HearOfEvents();
        player.Press("menu");
        player.Press("Account");
        player.Look("before signing out");
        player.Press("Sign out");
        // Signing out loads the game again under an anonymous account. Both conditions are needed,
        // as the account alone doesn't tell that the game is running again.
        player.Driver.StepUntil(static () => LoadGridwise.GamePlaying && Firebase_Auth.AnonymousAccount, 40, "the computer's own account");
        player.Driver.StepSeconds(5);
        player.Look("signed out");
    }

    /// <summary>
    /// The gift must have been published before this call. It is left open, so the caller presses
    /// the button that takes it, "Collect" or "Restore". The stop names two pictures, one of the
    /// notice and one of the gift.
    /// </summary>
    private void OpenGift(Player player, string stop)
    {
        // Asks for new messages at once, rather than leaving it to the game to look later.
        HelpshiftAssistant.Instance!.Look();
        player.Press("menu");
        player.Press("Notices");
        player.Driver.StepUntil(() => player.Driver.TryFind("Open your gift") is not null, 60, "the gift");
        player.Look(stop);
        player.Press("Open your gift");
        player.Look($"{stop}, gift");
    }

    /// <summary>
    /// Returns the command's output, which WriteLetter searches for its letter. The call blocks, so
    /// the game doesn't step while the command runs, and a failure in the command arrives wrapped
    /// in an AggregateException.
    /// </summary>
    private string Publish(IServerCommand command, params string[] words) => Task.Run(() => server.Run(command, words)).Result;
}
