using System.Text.Json;
using Gridwise.Server.Data;
using Microsoft.AspNetCore.Identity;
using Microsoft.EntityFrameworkCore;
using Npgsql;

namespace Gridwise.Server.Running;

/// <summary>An exception that refuses a request. The game receives the reason as a name.</summary>
public sealed class RefusedException(string reason, int status = StatusCodes.Status400BadRequest) : Exception(reason)
{
    public int Status => status;

    /// <summary>The caller is no longer signed in, because the account was deleted or its password was changed.</summary>
    public static RefusedException SignedOut => new("SignedOut", StatusCodes.Status401Unauthorized);

    /// <summary>Two requests have done the same at the same time, or the database is unavailable.</summary>
    public static RefusedException TryAgain => new("TryAgain", StatusCodes.Status503ServiceUnavailable);

    public static RefusedException TooLarge => new("TooLarge", StatusCodes.Status413PayloadTooLarge);

    /// <summary>The request has an invalid format.</summary>
    public static RefusedException Unreadable => new("Unreadable");

    public static void Unless(IdentityResult result)
    {
        if (!result.Succeeded)
            throw new RefusedException(result.Errors.First().Code);
    }

    /// <summary>Middleware that sends the reason to the caller when something refuses his request.</summary>
    public static async Task SendReason(HttpContext context, RequestDelegate next)
    {
        try
        {
            await next(context);
        }
        catch (Exception exception) when (!context.Response.HasStarted && Of(exception) is not null)
        {
            var refusal = Of(exception)!;
            if (DatabaseTrouble.Of(exception) is { } trouble)
                context.RequestServices.GetRequiredService<ProblemLog>().Report(trouble);
            context.Response.StatusCode = refusal.Status;
            await context.Response.WriteAsync(refusal.Message, context.RequestAborted);
        }
    }

    /// <summary>Converts an exception to a refusal. Null if it is a fault of the server itself.</summary>
    private static RefusedException? Of(Exception exception) =>
        exception switch
        {
            RefusedException known => known,
            DbUpdateException => TryAgain,
            _ when DatabaseTrouble.Of(exception) is not null => TryAgain,
            BadHttpRequestException { StatusCode: StatusCodes.Status413PayloadTooLarge } => TooLarge,
            // PostgreSQL even refuses to search for a text with a null character.
            BadHttpRequestException or JsonException or PostgresException { SqlState: PostgresErrorCodes.CharacterNotInRepertoire } => Unreadable,
            // The text isn't in the encoding that it should have, or in one that nobody knows.
            InvalidOperationException { InnerException: ArgumentException or NotSupportedException } => Unreadable,
            _ => null,
        };
}
