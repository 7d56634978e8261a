using System.Security.Claims;
using System.Text.Json;
using Gridwise.Server.Running;
using Microsoft.AspNetCore.Authentication;
using Microsoft.AspNetCore.Authentication.OAuth;
using Microsoft.AspNetCore.Identity;

namespace Gridwise.Server.Accounts;

/// <summary>The external services with which players can sign in, if the publisher has set them up.</summary>
internal static class Providers
{
    private static readonly Dictionary<string, ProviderSettings> Known = new(StringComparer.OrdinalIgnoreCase)
    {
        ["google"] = new()
        {
            AuthorizationEndpoint = "https://accounts.google.com/o/oauth2/v2/auth",
            TokenEndpoint = "https://oauth2.googleapis.com/token",
            UserInformationEndpoint = "https://openidconnect.googleapis.com/v1/userinfo",
            Scope = "openid email profile",
        },
        ["facebook"] = new()
        {
            AuthorizationEndpoint = "https://www.facebook.com/v23.0/dialog/oauth",
            TokenEndpoint = "https://graph.facebook.com/v23.0/oauth/access_token",
            UserInformationEndpoint = "https://graph.facebook.com/v23.0/me?fields=id,name,email",
            Scope = "email public_profile",
        },
    };

    /// <summary>The available sign-in services, the most common first.
    /// Without a public address there are none, as browsers couldn't return to this server.</summary>
    public static IEnumerable<string> Offered(ServerSettings settings)
    {
        var named = settings.PublicAddress is null ? [] : settings.Providers.Keys.Select(static name => name.ToLowerInvariant()).ToList();
        return Known.Keys.Intersect(named).Union(named);
    }

    public static void Add(AuthenticationBuilder authentication, ServerSettings settings)
    {
        foreach (var (name, provider) in settings.Providers)
        {
            if (provider.ClientId.Length == 0 || provider.ClientSecret.Length == 0)
                throw new FormatException($"The provider {name} needs a ClientId and a ClientSecret.");
            if (
                !Known.ContainsKey(name)
                && (provider.AuthorizationEndpoint is null || provider.TokenEndpoint is null || provider.UserInformationEndpoint is null)
            )
                throw new FormatException($"The provider {name} isn't known here, and needs its addresses.");
            authentication.AddOAuth(name.ToLowerInvariant(), options => Set(options, name.ToLowerInvariant(), provider, Known.GetValueOrDefault(name)));
        }
    }

    private static void Set(OAuthOptions options, string name, ProviderSettings provider, ProviderSettings? known)
    {
        options.ClientId = provider.ClientId;
        options.ClientSecret = provider.ClientSecret;
        options.AuthorizationEndpoint = provider.AuthorizationEndpoint ?? known?.AuthorizationEndpoint ?? "";
        options.TokenEndpoint = provider.TokenEndpoint ?? known?.TokenEndpoint ?? "";
        options.UserInformationEndpoint = provider.UserInformationEndpoint ?? known?.UserInformationEndpoint ?? "";
        options.CallbackPath = $"/accounts/browser/{name}/done";
        options.SignInScheme = IdentityConstants.BearerScheme;
        options.UsePkce = true;
        // Lax is enough, as the browser returns by following a link. HTTP is allowed for trying out a server at home.
        (options.CorrelationCookie.SameSite, options.CorrelationCookie.SecurePolicy) = (SameSiteMode.Lax, CookieSecurePolicy.SameAsRequest);
        foreach (var scope in (provider.Scope ?? known?.Scope ?? "").Split(' ', StringSplitOptions.RemoveEmptyEntries))
            options.Scope.Add(scope);
        options.ClaimActions.MapJsonKey(ClaimTypes.NameIdentifier, "sub");
        options.ClaimActions.MapJsonKey(ClaimTypes.NameIdentifier, "id");
        options.ClaimActions.MapJsonKey(ClaimTypes.Name, "name");
        options.ClaimActions.MapJsonKey(ClaimTypes.Email, "email");
        options.Events.OnCreatingTicket = AskWho;
        options.Events.OnTicketReceived = BrowserSignIn.Arrived;
        options.Events.OnRemoteFailure = BrowserSignIn.Failed;
    }

    private static async Task AskWho(OAuthCreatingTicketContext context)
    {
        using var question = new HttpRequestMessage(HttpMethod.Get, context.Options.UserInformationEndpoint);
        question.Headers.Authorization = new("Bearer", context.AccessToken);
        using var answer = await context.Backchannel.SendAsync(question, context.HttpContext.RequestAborted);
        answer.EnsureSuccessStatusCode();
        using var player = JsonDocument.Parse(await answer.Content.ReadAsStringAsync(context.HttpContext.RequestAborted));
        context.RunClaimActions(player.RootElement);
    }
}
