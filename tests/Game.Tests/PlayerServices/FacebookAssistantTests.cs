using Gridwise.AppFrame;
using Gridwise.Engine.Testing;
using Gridwise.Game.Tests.Pages;
using Gridwise.PlayerServices;
using Gridwise.Server.Tests.Stage;

namespace Gridwise.Game.Tests.PlayerServices;

/// <summary>Another service vouches for the player, whose browser stands open beside the game.</summary>
public sealed class FacebookAssistantTests : IDisposable
{
    private readonly OtherService service = new();
    private readonly Magazine magazine = new(null, "Firebase_Database");
    private readonly TestServer server;

    public FacebookAssistantTests()
    {
        var address = $"http://127.0.0.1:{FreePort.Find()}";
        server = Task.Run(() => TestServer.Start("--Urls", address, "--PublicAddress", address, "--Providers:facebook:ClientId", "id", "--Providers:facebook:ClientSecret", "secret",
            "--Providers:facebook:AuthorizationEndpoint", service.Address + "ask", "--Providers:facebook:TokenEndpoint", service.Address + "token", "--Providers:facebook:UserInformationEndpoint", service.Address + "who")).Result;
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
        Driver.AssertNoErrors();
    }

    private bool LogIn(Action<string> inBrowser)
    {
        var (browser, before) = (Driver.World.Browser, Driver.World.Browser.LastPage);
        bool? signedIn = null;
        Wait(Assistant.LogIn("facebook"));
        Driver.StepUntil(() => browser.LastPage != before, 20, "the browser");
        Assert.True(Assistant.IsDoingLogin);
        inBrowser(browser.LastPage);
        Driver.StepUntil(() => signedIn is not null, 20, "an answer");
        Assert.False(Assistant.IsDoingLogin);
        return signedIn!.Value;

        async void Wait(Task<bool> answer) => signedIn = await answer;
    }

    private static void Visit(string page) => Task.Run(async () =>
    {
        using var browser = new HttpClient();
        try
        {
            await browser.GetAsync(page);
        }
        catch (HttpRequestException)
        {
            // The last page may come when the test is over.
        }
    });
}
