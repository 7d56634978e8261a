using System.Security.Claims;
using System.Security.Cryptography;
using System.Text;
using Gridwise.Server.Data;
using Gridwise.Server.Running;
using Microsoft.AspNetCore.Authentication;
using Microsoft.AspNetCore.Identity;
using Microsoft.AspNetCore.WebUtilities;
using Microsoft.EntityFrameworkCore;

namespace Gridwise.Server.Accounts;

/// <summary>Signs a player in with another service. At the end, the browser sends a code to the game on the same computer.
/// The code only works once, and only for the game that has started the sign-in.</summary>
internal static class BrowserSignIn
{
    private const string Port = "port";
    private const string Nonce = "nonce";
    private const string Known = "known";

    private const int HashLength = 64;
    private const int CodeBytes = 32;
    private const int FirstPort = 1024;
    private const int LastPort = 65535;

    private static readonly TimeSpan CodeLifetime = TimeSpan.FromMinutes(5);

    public static void Map(IEndpointRouteBuilder accounts)
    {
        accounts.MapGet("/browser/done", static () => AccountPages.SignedIn());
        accounts.MapGet("/browser/{provider}", (string provider, int port, string nonce, bool? known, ServerSettings settings) =>
        {
            if (
                !Providers.Offered(settings).Contains(provider)
                || port is < FirstPort or > LastPort
                || nonce.Length != HashLength
                || !nonce.All(char.IsAsciiHexDigitLower)
            )
                throw new RefusedException("InvalidSignIn");
            return Results.Challenge(
                new AuthenticationProperties
                {
                    Items =
                    {
                        [Port] = $"{port}",
                        [Nonce] = nonce,
                        [Known] = $"{known}",
                    },
                },
                [provider]
            );
        });
        accounts.MapPost("/browser", async (Code code, Magazine magazine, TimeProvider time, SignIns signIns) =>
            await signIns.Open(await RedeemCode(code, magazine, time))
        );
    }

    /// <summary>Called when the service has identified the player.</summary>
    public static async Task Arrived(TicketReceivedContext context)
    {
        var (services, who) = (context.HttpContext.RequestServices, context.Principal!);
        var id = who.FindFirstValue(ClaimTypes.NameIdentifier) ?? throw new RefusedException("InvalidSignIn");
        var (accounts, login, properties) = (
            services.GetRequiredService<PlayerAccounts>(),
            new UserLoginInfo(context.Scheme.Name, id, null),
            context.Properties!
        );
        var player = await accounts.Find(login);
        // The player was asked to confirm his existing account. If this login belongs to none, refuse it, and don't create a new account.
        if (player is null && properties.GetString(Known) == bool.TrueString)
        {
            GoHome(context, properties, "refused=1");
            return;
        }
        try
        {
            player ??= await accounts.Make(login, who.FindFirstValue(ClaimTypes.Email), who.FindFirstValue(ClaimTypes.Name));
        }
        catch (Exception problem) when (problem is RefusedException or DbUpdateException)
        {
            // The game is waiting for a result, and the browser can only report it by returning there.
            GoHome(context, properties, "refused=1");
            return;
        }
        var code = WebEncoders.Base64UrlEncode(RandomNumberGenerator.GetBytes(CodeBytes));
        var (mark, ends) = (Mark(code, properties.Items[Nonce]!), services.GetRequiredService<TimeProvider>().GetUtcNow().UtcDateTime + CodeLifetime);
        await services
            .GetRequiredService<Magazine>()
            .Players.Where(one => one.Id == player.Id)
            .ExecuteUpdateAsync(set => set.SetProperty(static one => one.BrowserCode, mark).SetProperty(static one => one.BrowserCodeEnds, ends));
        GoHome(context, properties, "code=" + code);
    }

    /// <summary>Called when the player or the service has cancelled the sign-in.</summary>
    public static Task Failed(RemoteFailureContext context)
    {
        if (context.Properties?.Items.ContainsKey(Port) == true)
            GoHome(context, context.Properties, "refused=1");
        else
        {
            context.Response.StatusCode = StatusCodes.Status400BadRequest;
            context.HandleResponse();
        }
        return Task.CompletedTask;
    }

    private static void GoHome(HandleRequestContext<RemoteAuthenticationOptions> context, AuthenticationProperties properties, string answer)
    {
        context.Response.Redirect($"http://127.0.0.1:{properties.Items[Port]}/?{answer}");
        context.HandleResponse();
    }

    private static async Task<Player> RedeemCode(Code code, Magazine magazine, TimeProvider time)
    {
        var (mark, now) = (Mark(code.Value, Hash(code.Nonce)), time.GetUtcNow().UtcDateTime);
        var player = await magazine.Players.AsNoTracking().SingleOrDefaultAsync(one => one.BrowserCode == mark && one.BrowserCodeEnds > now);
        // If two requests use the same code at the same time, only one of them clears it.
        var taken = await magazine
            .Players.Where(one => one.BrowserCode == mark)
            .ExecuteUpdateAsync(static set => set.SetProperty(static one => one.BrowserCode, (string?)null));
        return player is not null && taken == 1 ? player : throw new RefusedException("InvalidSignIn", StatusCodes.Status403Forbidden);
    }

    private static string Mark(string code, string nonceHash) => Hash($"{code} {nonceHash}");

    private static string Hash(string text) => Convert.ToHexStringLower(SHA256.HashData(Encoding.UTF8.GetBytes(text)));

    internal sealed record Code(string Value, string Nonce);
}
