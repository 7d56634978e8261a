using Gridwise.AppFrame;
using Gridwise.Engine;
using Gridwise.Engine.Testing;
using Gridwise.Game.Tests.Pages;
using Gridwise.Platform;
using Gridwise.Player.PlayerServices;
using Gridwise.PlayerServices;
using Gridwise.Server.Tests.Stage;

namespace Gridwise.Game.Tests.PlayerServices;

/// <summary>The player signs in through another service, in a browser.</summary>
public sealed class FacebookAssistantTests : IDisposable
{
    private readonly OtherService service = new();
    private readonly Magazine magazine = new(null, "Firebase_Database");
    private readonly TestServer server;

    public FacebookAssistantTests()
    {
        var address = $"http://127.0.0.1:{FreePort.Find()}";
        server = Task.Run(() =>
            TestServer.Start(
                "--Urls",
                address,
                "--PublicAddress",
                address,
                "--Providers:facebook:ClientId",
                "id",
                "--Providers:facebook:ClientSecret",
                "secret",
                "--Providers:facebook:AuthorizationEndpoint",
                service.Address + "ask",
                "--Providers:facebook:TokenEndpoint",
                service.Address + "token",
                "--Providers:facebook:UserInformationEndpoint",
                service.Address + "who"
            )
        ).Result;
        Firebase_App.Address = server.Address;
        Driver.Close();
        Driver.Begin();
        Driver.StepUntil(static () => LoadGridwise.GamePlaying && Firebase_Auth.SignedIn, 20, "the start of play");
    }

    private Driver Driver => magazine.Driver;

    private static FacebookAssistant Assistant => FacebookAssistant.Instance!;

    public void Dispose()
    {
        magazine.Dispose();
        Task.Run(async () => await server.DisposeAsync()).Wait();
        service.Dispose();
    }

    [Fact]
    public void The_player_signs_in_or_turns_back_in_the_browser()
    {
        Assert.False(LogIn(static _ => Assistant.Cancel()));
        service.Refuses = true;
        Assert.False(LogIn(Visit));
        Assert.True(Firebase_Auth.AnonymousAccount);

        service.Refuses = false;
        Assert.True(LogIn(Visit));
        Assert.Equal(("facebook", "Anna"), (Firebase_Auth.Provider, Firebase_Auth.PlayerName));

        // Confirming the identity again doesn't change any settings.
        Firebase_FireStoreV2.DisableLoading();
        Assert.True(LogIn(Visit, Firebase_Auth.Player));
        Assert.False(Firebase_FireStoreV2.IsLoadingEnabled);
        Driver.AssertNoErrors();
    }

    /// <summary>The browser is closed before signing in. Later, the server asks the player to confirm the identity.</summary>
    [Fact]
    public void Nobody_waits_for_a_browser_that_gives_no_answer()
    {
        ScreenTransitions.instance!.SigninManager!.Show();
        Driver.StepUntil(() => Driver.TryFind("Sign in with Facebook") is not null, 20, "what the server offers");
        Driver.StepSeconds(1);
        Driver.Press("Sign in with Facebook");
        Driver.StepUntil(() => Driver.TryFind("Cancel") is not null, 20, "the way back");
        Driver.Press(Key.Enter);
        Driver.StepUntil(() => Driver.TryFind("Sign in with Facebook") is not null, 20, "the page");

        AnswerAfter("Sign in with Facebook");
        Driver.StepUntil(() => Driver.TryFind("Continue") is not null, 20, "the account");
        Driver.Press(Key.Enter);
        server.Clock.Pass(TimeSpan.FromMinutes(6));
        Driver.Press("Delete Account");
        Driver.Press("Yes, delete");
        Driver.StepUntil(() => Driver.TryFind("Abort") is not null && Assistant.IsDoingLogin, 20, "the question who it is");
        Driver.Press("Abort");
        Driver.StepUntil(() => Driver.TryFind("Delete account canceled") is not null, 20, "the end of that");
        Driver.StepSeconds(0.5);
        Assert.Equal("facebook", Firebase_Auth.Provider);
        var player = Firebase_Auth.Player;
        foreach (var who in new[] { "118", "117" })
        {
            Assert.Equal(player, Firebase_Auth.Player);
            Driver.Press("Back");
            Driver.Press("Delete Account");
            service.Id = who;
            AnswerAfter("Yes, delete");
            // If another person uses the browser, nothing is deleted, and that person isn't signed in.
            if (who == "118")
                Driver.StepUntil(() => Driver.TryFind("Delete account canceled") is not null, 20, "the refusal");
        }
        Driver.StepUntil(static () => Firebase_Auth.Player is null, 20, "the end of the account");
        Driver.AssertNoErrors();

        void AnswerAfter(string button)
        {
            var before = Driver.World.Browser.LastPage;
            Driver.Press(button);
            Driver.StepUntil(() => Driver.World.Browser.LastPage != before, 20, "the browser");
            Visit(Driver.World.Browser.LastPage);
        }
    }

    /// <summary>Whoever closes the page has thought again, even if the browser's page still stands there.</summary>
    /// <param name="isAsked">Whether the browser has opened before that.</param>
    [Theory, InlineData(false), InlineData(true)]
    public void A_closed_page_deletes_no_account_and_opens_no_browser(bool isAsked)
    {
        Assert.True(LogIn(Visit));
        server.Clock.Pass(TimeSpan.FromMinutes(6));
        var (page, browser, before) = (ScreenTransitions.instance!.SigninManager!, Driver.World.Browser, Driver.World.Browser.LastPage);
        page.Show();
        Driver.StepSeconds(1);
        Driver.Press("Delete Account");
        page.DeleteConfirmed();
        if (isAsked)
            Driver.StepUntil(() => browser.LastPage != before, 20, "the browser");
        before = browser.LastPage;
        page.ClosePressed();
        // A closing page still takes presses.
        page.ProviderPressed("facebook");
        page.DeleteConfirmed();
        if (isAsked)
            Visit(before);
        Driver.StepSeconds(5);
        Assert.False(Assistant.IsDoingLogin);
        Assert.Equal(before, browser.LastPage);
        IReadOnlyList<string>? ended = null;
        Ask();
        Driver.StepUntil(() => ended is not null, 20, "the server");
        Assert.Empty(ended!);
        Driver.AssertNoErrors();

        async void Ask() => ended = await Firebase_App.Server!.Ended([Firebase_Auth.Player!.Id]);
    }

    private bool LogIn(Action<string> inBrowser, Account? again = null)
    {
        var (browser, before) = (Driver.World.Browser, Driver.World.Browser.LastPage);
        bool? signedIn = null;
        Wait(Assistant.LogIn("facebook", again));
        Driver.StepUntil(() => browser.LastPage != before, 20, "the browser");
        Assert.True(Assistant.IsDoingLogin);
        inBrowser(browser.LastPage);
        Driver.StepUntil(() => signedIn is not null, 20, "an answer");
        Assert.False(Assistant.IsDoingLogin);
        return signedIn!.Value;

        async void Wait(Task<bool> answer) => signedIn = await answer;
    }

    private static void Visit(string page) =>
        Task.Run(async () =>
        {
            using var browser = new HttpClient();
            try
            {
                await browser.GetAsync(page);
            }
            catch (HttpRequestException)
            {
                // The last request may arrive after the end of the test.
            }
        });
}
