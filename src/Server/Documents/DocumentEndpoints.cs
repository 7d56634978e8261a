using System.Text.Json;
using Gridwise.Platform;
using Gridwise.Server.Accounts;
using Gridwise.Server.Running;
using Microsoft.AspNetCore.Http.Json;
using Microsoft.Extensions.Options;

namespace Gridwise.Server.Documents;

/// <summary>The texts that a player's computers meet in.</summary>
internal static class DocumentEndpoints
{
    /// <summary>The longest batch, in bytes: all that an account may hold, and some more for the JSON around it.</summary>
    private const int LargestBatch = DocumentStore.RoomOfAccount + (4 << 20);

    public static void Map(IEndpointRouteBuilder routes)
    {
        var documents = routes.MapGroup("/documents").RequireAuthorization();
        documents.MapGet("", async (long? since, bool? post, Caller caller, DocumentStore store, Spool spool, IOptions<JsonOptions> form, HttpContext context, CancellationToken end) =>
        {
            if (await store.Read(caller.Id, caller.Stamp, since ?? 0, post ?? false, end) is not { } changes) return Results.StatusCode(StatusCodes.Status304NotModified);
            await spool.Answer(context, "application/json", changes.Size, answer => JsonSerializer.SerializeAsync(answer, changes, form.Value.SerializerOptions, end));
            return Results.Empty;
        }).RequireRateLimiting(CallLimits.Large);
        documents.MapGet("/backup", async (int gift, Caller caller, Backups backups, Spool spool, HttpContext context, CancellationToken end) =>
        {
            var player = await caller.Player();
            await spool.Answer(context, "application/json", DocumentStore.RoomOfAccount, async answer =>
            {
                var save = await backups.Read(player.Id, gift, end);
                context.Response.Headers.ContentEncoding = "gzip";
                await answer.WriteAsync(save, end);
            });
        }).RequireRateLimiting(CallLimits.Large);
        // A game tells the last version that it knows, so that nothing new comes to lie beside what a database that was set back has of old.
        documents.MapPost("", async (List<Document> batch, long? since, Caller caller, DocumentStore store, CancellationToken end) =>
            await store.Write(caller.Id, caller.Stamp, batch, since, end)).WithMetadata(new BodyLimit(LargestBatch)).RequireRateLimiting(CallLimits.Large);
    }
}
