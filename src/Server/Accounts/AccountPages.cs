using System.Net;

namespace Gridwise.Server.Accounts;

/// <summary>The small pages that the server shows in a browser.</summary>
internal static class AccountPages
{
    public static IResult Confirmed(bool done) =>
        Page(
            done ? "Thank you" : "This link no longer works",
            done ? "Your address is confirmed." : "Your account works all the same. If you choose a new password in the game, that confirms your address, too."
        );

    public static IResult SignedIn() => Page("You can go back", "You are signed in. Close this page and go back to the game.");

    public static IResult PasswordChanged() => Page("Done", "Sign in with your new password in the game.");

    /// <param name="problem">The error of the last attempt. Null for the first one.</param>
    public static IResult AskPassword(string account, string token, string? problem) =>
        Page(
            "A new password",
            $"""
            {(problem is null ? "" : $"<p class=problem>{Describe(problem)}</p>")}
            <form method=post>
              <input type=hidden name=account value="{WebUtility.HtmlEncode(account)}">
              <input type=hidden name=token value="{WebUtility.HtmlEncode(token)}">
              <label>At least six characters <input type=password name=password minlength=6 required autofocus autocomplete=new-password></label>
              <button>Save</button>
            </form>
            """
        );

    private static string Describe(string problem) =>
        problem switch
        {
            "InvalidToken" => "This link no longer works. Ask for another one in the game.",
            "PasswordTooPlain" => "That password is easy to guess. Please use more different letters, or a longer one.",
            _ => "Please choose a longer one.",
        };

    private static IResult Page(string title, string content) =>
        new Answer(
            $$"""
            <!doctype html>
            <html lang=en>
            <meta charset=utf-8>
            <meta name=viewport content="width=device-width">
            <title>{{title}}</title>
            <style>
              body { font: 18px/1.5 Figtree, system-ui, sans-serif; color: #1f2a44; background: #e9f3e1; margin: 0 }
              header { font: bold 28px Fraunces, serif; color: #143c14; background: #68c95b; padding: .6em 1em }
              main { background: white; border-radius: 12px; box-shadow: 0 2px 8px #0002; max-width: 22em; margin: 12vh auto; padding: 1em 1.6em 1.4em }
              h1 { font: bold 26px Fraunces, serif; margin: .3em 0 }
              input:not([type=hidden]), button { display: block; width: 100%; box-sizing: border-box; margin: .5em 0; padding: .6em; font: inherit; border: 1px solid #b8c2b0; border-radius: 8px }
              button { font-weight: bold; color: white; background: #0c8ad0; border: 0; cursor: pointer }
              .problem { color: #b3261e }
            </style>
            <header>Gridwise</header>
            <main>
            <h1>{{title}}</h1>
            {{content}}
            </main>
            """
        );

    /// <summary>Writes a page. Its address contains a secret, which must not be sent on as a referrer.</summary>
    private sealed class Answer(string page) : IResult
    {
        public Task ExecuteAsync(HttpContext context)
        {
            context.Response.ContentType = "text/html; charset=utf-8";
            context.Response.Headers["Referrer-Policy"] = "no-referrer";
            context.Response.Headers.CacheControl = "no-store";
            context.Response.Headers.ContentSecurityPolicy = "default-src 'none'; style-src 'unsafe-inline'; form-action 'self'; frame-ancestors 'none'";
            return context.Response.WriteAsync(page, context.RequestAborted);
        }
    }
}
