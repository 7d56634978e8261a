using Gridwise.Platform;
using Gridwise.Server.Accounts;
using Gridwise.Server.Running;

namespace Gridwise.Server.Documents;

/// <summary>The texts that a player's computers meet in.</summary>
internal static class DocumentEndpoints
{
    /// <summary>What an account may have, and a little for how it is written.</summary>
    private const int LargestBatch = DocumentStore.RoomOfAccount + (4 << 20);

    public static void Map(IEndpointRouteBuilder routes)
    {
        var documents = routes.MapGroup("/documents").RequireAuthorization();
        documents.MapGet("", async (long? since, bool? post, Caller caller, DocumentStore store, CancellationToken end) =>
            await store.Read(caller.Id, caller.Stamp, since ?? 0, post ?? false, end) is { } changes ? Results.Ok(changes) : Results.StatusCode(StatusCodes.Status304NotModified));
        documents.MapGet("/backup", async (int gift, Caller caller, Backups backups, HttpResponse response, CancellationToken end) =>
        {
            var save = await backups.Read((await caller.Player()).Id, gift, end);
            response.Headers.ContentEncoding = "gzip";
            return Results.Bytes(save, "application/json");
        }).RequireRateLimiting(CallLimits.Large);
        documents.MapPost("", async (List<Document> batch, Caller caller, DocumentStore store, CancellationToken end) =>
            await store.Write((await caller.Player()).Id, batch, end)).WithMetadata(new BodyLimit(LargestBatch)).RequireRateLimiting(CallLimits.Large);
    }
}
