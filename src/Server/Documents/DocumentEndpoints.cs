using System.Text.Json;
using Gridwise.Platform;
using Gridwise.Server.Accounts;
using Gridwise.Server.Running;
using Microsoft.AspNetCore.Http.Json;
using Microsoft.Extensions.Options;

namespace Gridwise.Server.Documents;

/// <summary>The endpoints for the documents that a player's computers share.</summary>
internal static class DocumentEndpoints
{
    /// <summary>The maximum size of a batch in bytes: the limit of an account, plus some space for the JSON format.</summary>
    private const int LargestBatch = DocumentStore.RoomOfAccount + (4 << 20);

    public static void Map(IEndpointRouteBuilder routes)
    {
        var documents = routes.MapGroup("/documents").RequireAuthorization();
        documents
            .MapGet(
                "",
                async (
                    long? since,
                    bool? post,
                    Caller caller,
                    DocumentStore store,
                    Spool spool,
                    IOptions<JsonOptions> form,
                    HttpContext context,
                    CancellationToken end
                ) =>
                {
                    if (await store.Read(caller.Id, caller.Stamp, since ?? 0, post ?? false, end) is not { } changes)
                        return Results.StatusCode(StatusCodes.Status304NotModified);
                    await spool.Answer(context, "application/json", changes.Size, answer =>
                        JsonSerializer.SerializeAsync(answer, changes, form.Value.SerializerOptions, end)
                    );
                    return Results.Empty;
                }
            )
            .RequireRateLimiting(RateLimits.Large);
        documents
            .MapGet("/backup", async (int gift, Caller caller, Backups backups, Spool spool, HttpContext context, CancellationToken end) =>
            {
                var player = await caller.Player();
                await spool.Answer(context, "application/json", DocumentStore.RoomOfAccount, async answer =>
                {
                    var save = await backups.Read(player.Id, gift, end);
                    context.Response.Headers.ContentEncoding = "gzip";
                    await answer.WriteAsync(save, end);
                });
            })
            .RequireRateLimiting(RateLimits.Large);
        // A game sends the last version that it knows. If the database was restored from a backup since, the batch is refused,
        // so that new and old data aren't mixed.
        documents
            .MapPost("", async (List<Document> batch, long? since, Caller caller, DocumentStore store, CancellationToken end) =>
                await store.Write(caller.Id, caller.Stamp, batch, since, end)
            )
            .WithMetadata(new BodyLimit(LargestBatch))
            .RequireRateLimiting(RateLimits.Large);
    }
}
