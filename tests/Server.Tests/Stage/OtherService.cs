using Microsoft.AspNetCore.Builder;
using Microsoft.AspNetCore.Http;
using Microsoft.AspNetCore.WebUtilities;
using Microsoft.Extensions.Logging;

namespace Gridwise.Server.Tests.Stage;

/// <summary>Simulates an OAuth service at which Anna has an account.</summary>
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
        service.MapGet("/ask", (string redirect_uri, string state) =>
            Results.Redirect(
                QueryHelpers.AddQueryString(
                    redirect_uri,
                    new Dictionary<string, string?> { ["state"] = state, [Refuses ? "error" : "code"] = Refuses ? "access_denied" : "ticket" }
                )
            )
        );
        service.MapPost("/token", static (HttpRequest request) =>
            request.Form["code"] == "ticket" ? Results.Json(new { access_token = "pass", token_type = "Bearer" }) : Results.BadRequest()
        );
        service.MapGet("/who", (HttpRequest request) => request.Headers.Authorization == "Bearer pass"
                ? Results.Json(
                    new
                    {
                        sub = Id,
                        name = Name,
                        email = "anna@example.org",
                    }
                )
                : Results.Unauthorized());
        service.StartAsync().Wait();
    }

    public string Address { get; }

    /// <summary>Anna's account number at this service. Another number means another person.</summary>
    public string Id { get; set; } = "117";

    public string Name { get; set; } = "Anna";

    /// <summary>Returns the settings that a server needs to use this service.</summary>
    public string[] SettingsFor(string address) =>
        [
            "--Urls",
            address,
            "--PublicAddress",
            address,
            "--Providers:google:ClientId",
            "id",
            "--Providers:google:ClientSecret",
            "secret",
            "--Providers:google:AuthorizationEndpoint",
            Address + "ask",
            "--Providers:google:TokenEndpoint",
            Address + "token",
            "--Providers:google:UserInformationEndpoint",
            Address + "who",
        ];

    /// <summary>Whether Anna cancels the sign-in.</summary>
    public bool Refuses { get; set; }

    /// <summary>Simulates her browser, which only follows redirects.</summary>
    public static async void Visit(string page)
    {
        using var browser = new HttpClient();
        try
        {
            await browser.GetAsync(page);
        }
        catch (HttpRequestException)
        {
            // The last page may arrive after the test has ended.
        }
    }

    public void Dispose() => service.DisposeAsync().AsTask().Wait();
}
