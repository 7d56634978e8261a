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
        service.MapGet("/who", (HttpRequest request) => request.Headers.Authorization == "Bearer pass" ? Results.Json(new { sub = Id, name = "Anna", email = "anna@example.org" }) : Results.Unauthorized());
        service.StartAsync().Wait();
    }

    public string Address { get; }

    /// <summary>By this she is known; another one is somebody else's.</summary>
    public string Id { get; set; } = "117";

    /// <summary>Anna has thought better of it.</summary>
    public bool Refuses { get; set; }

    public void Dispose() => service.DisposeAsync().AsTask().Wait();
}
