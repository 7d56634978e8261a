using Gridwise.Platform;
using Gridwise.Server.Running;
using Microsoft.AspNetCore.Mvc;

namespace Gridwise.Server.Accounts;

/// <summary>The endpoints for creating, using and deleting accounts.</summary>
internal static class AccountEndpoints
{
    public static void Map(IEndpointRouteBuilder routes, ServerSettings settings)
    {
        // These endpoints need no strict rate limit, as calling them often neither reveals nor fills anything.
        var free = routes.MapGroup("/accounts");
        free.MapGet("/offers", async (string? device, string? nonce, PlayerAccounts players) =>
            new Offers(
                [.. Providers.Offered(settings)],
                settings.SendsMail,
                settings.Publisher,
                device is null || nonce is null ? null : await players.Prove(device, nonce)
            )
        );
        free.MapPost("/refresh", async (Refresh refresh, SignIns signIns) => await signIns.Renew(refresh.Token, refresh.IsCopy));
        free.MapPost("/ended", async (Numbers numbers, PlayerAccounts players) => await players.Ended(numbers.Accounts));

        var accounts = routes.MapGroup("/accounts").RequireRateLimiting(RateLimits.Accounts);
        accounts.MapPost("/device", async (DeviceKey device, PlayerAccounts players, SignIns signIns) => await signIns.Open(await players.FindDevice(device)));
        accounts.MapPost("/register", async (Registration wanted, PlayerAccounts players, PlayerMails mails, SignIns signIns) =>
        {
            var player = await players.Register(wanted);
            await mails.AskForConfirmation(player);
            return await signIns.Open(player);
        });
        accounts.MapPost("/login", async (Login login, PlayerAccounts players, SignIns signIns) => await signIns.Open(await players.Find(login)));
        // Each session that ends is remembered for long, and a token can be renewed into any number of sessions.
        accounts.MapPost("/leave", async (Refresh refresh, SignIns signIns) => await signIns.End(refresh.Token));
        accounts.MapPost("/providers", async (Address address, PlayerAccounts players) => await players.ProvidersOf(address.Email));
        accounts.MapPost("/reset", async (Address address, PlayerMails mails) => await mails.SendPasswordReset(address.Email));

        var own = free.MapGroup("/me").RequireAuthorization();
        // Games ask this after signing in, and when the player opens the account page, which says that a mail is waiting.
        own.MapGet("", async (Caller caller, PlayerMails mails) =>
        {
            var player = await caller.Player();
            await mails.AskAgainForConfirmation(player);
            return PlayerAccounts.ToAccount(player);
        });
        own.MapPost("/delete", async (DeletionRequest farewell, Caller caller, PlayerAccounts players) =>
            await players.Delete(await caller.Player(), farewell.Password, caller.SignedIn)
        );

        MapPages(accounts);
        BrowserSignIn.Map(accounts);
    }

    /// <summary>Maps the pages that the links in e-mails lead to.</summary>
    private static void MapPages(IEndpointRouteBuilder accounts)
    {
        accounts.MapGet("/confirm", async (string account, string token, PlayerAccounts players) =>
            AccountPages.Confirmed(await players.Confirm(account, token))
        );
        accounts.MapGet("/password", (string account, string token) => AccountPages.AskPassword(account, token, null));
        accounts
            .MapPost("/password", async ([FromForm] string account, [FromForm] string token, [FromForm] string password, PlayerAccounts players) =>
                await players.ResetPassword(account, token, password) is { } problem
                    ? AccountPages.AskPassword(account, token, problem)
                    : AccountPages.PasswordChanged()
            )
            .DisableAntiforgery();
    }
}

internal sealed record DeviceKey(string Id, string Secret);

internal sealed record Registration(string Email, string Password, string Name);

internal sealed record Login(string Email, string Password);

internal sealed record Refresh(string Token, bool IsCopy = false);

internal sealed record Address(string Email);

internal sealed record Numbers(string[] Accounts);

internal sealed record DeletionRequest(string? Password);
