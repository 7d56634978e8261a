using Microsoft.AspNetCore.Builder;
using Microsoft.AspNetCore.Http;
using Microsoft.AspNetCore.WebUtilities;
using Microsoft.Extensions.Logging;

namespace Gridwise.Server.Tests.Stage;

/// <summary>A service that knows Anna, and vouches for her by OAuth.</summary>
internal sealed class OtherService : IDisposable
{
    private readonly WebApplication service;

    public OtherService()
    {
        Address = $"http://127.0.0.1:{FreePort.Find()}/";
        var builder = WebApplication.CreateSlimBuilder();
        builder.Logging.ClearProviders();
        service = builder.Build();
        service.Urls.Add(Address);
        service.MapGet("/ask", (string redirect_uri, string state) => Results.Redirect(QueryHelpers.AddQueryString(redirect_uri, new Dictionary<string, string?> { ["state"] = state, [Refuses ? "error" : "code"] = Refuses ? "access_denied" : "ticket" })));
        service.MapPost("/token", static (HttpRequest request) => request.Form["code"] == "ticket" ? Results.Json(new { access_token = "pass", token_type = "Bearer" }) : Results.BadRequest());
        service.MapGet("/who", (HttpRequest request) => request.Headers.Authorization == "Bearer pass" ? Results.Json(new { sub = Id, name = Name, email = "anna@example.org" }) : Results.Unauthorized());
        service.StartAsync().Wait();
    }

    public string Address { get; }

    /// <summary>By this she is known; another one is somebody else's.</summary>
    public string Id { get; set; } = "117";

    public string Name { get; set; } = "Anna";

    /// <summary>What a server needs to know of it.</summary>
    public string[] SettingsFor(string address) =>
        ["--Urls", address, "--PublicAddress", address, "--Providers:google:ClientId", "id", "--Providers:google:ClientSecret", "secret",
            "--Providers:google:AuthorizationEndpoint", Address + "ask", "--Providers:google:TokenEndpoint", Address + "token", "--Providers:google:UserInformationEndpoint", Address + "who"];

    /// <summary>Anna has thought better of it.</summary>
    public bool Refuses { get; set; }

    /// <summary>Her browser, which only follows where it is led.</summary>
    public static async void Visit(string page)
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
    }

    public void Dispose() => service.DisposeAsync().AsTask().Wait();
}
