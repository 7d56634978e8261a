using System.Text.Json;
using Gridwise.Server.Data;
using Microsoft.AspNetCore.Identity;
using Microsoft.EntityFrameworkCore;
using Npgsql;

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

    /// <summary>It isn't in the form agreed on.</summary>
    public static Refusal Unreadable => new("Unreadable");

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
        catch (Exception exception) when (!context.Response.HasStarted && Of(exception) is not null)
        {
            var refusal = Of(exception)!;
            if (DatabaseTrouble.Of(exception) is { } trouble) context.RequestServices.GetRequiredService<News>().Tell(trouble);
            context.Response.StatusCode = refusal.Status;
            await context.Response.WriteAsync(refusal.Message, context.RequestAborted);
        }
    }

    /// <summary>What an exception means to the caller; null for a fault of ours.</summary>
    private static Refusal? Of(Exception exception) => exception switch
    {
        Refusal known => known,
        DbUpdateException => TryAgain,
        _ when DatabaseTrouble.Of(exception) is not null => TryAgain,
        BadHttpRequestException { StatusCode: StatusCodes.Status413PayloadTooLarge } => TooLarge,
        // PostgreSQL refuses even to look for a text with a zero in it.
        BadHttpRequestException or JsonException or PostgresException { SqlState: PostgresErrorCodes.CharacterNotInRepertoire } => Unreadable,
        _ => null,
    };
}
