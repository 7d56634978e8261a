using Microsoft.AspNetCore.Identity;
using Microsoft.EntityFrameworkCore;

namespace Gridwise.Server.Running;

/// <summary>The server says no. The game is told the reason by a name.</summary>
public sealed class Refusal(string reason, int status = StatusCodes.Status400BadRequest) : Exception(reason)
{
    public int Status => status;

    /// <summary>The caller isn't signed in any more: the account is gone, or its password was changed.</summary>
    public static Refusal SignedOut => new("SignedOut", StatusCodes.Status401Unauthorized);

    /// <summary>Two did the same in the same moment, or the database is away.</summary>
    public static Refusal TryAgain => new("TryAgain", StatusCodes.Status503ServiceUnavailable);

    public static Refusal TooLarge => new("TooLarge", StatusCodes.Status413PayloadTooLarge);

    public static void Unless(IdentityResult result)
    {
        if (!result.Succeeded) throw new Refusal(result.Errors.First().Code);
    }

    /// <summary>Answers with the reason whenever something below refuses.</summary>
    public static async Task Tell(HttpContext context, RequestDelegate next)
    {
        try
        {
            await next(context);
        }
        catch (Exception exception) when (exception is Refusal or DbUpdateException && !context.Response.HasStarted)
        {
            var refusal = exception as Refusal ?? TryAgain;
            context.Response.StatusCode = refusal.Status;
            await context.Response.WriteAsync(refusal.Message, context.RequestAborted);
        }
    }
}
