using Gridwise.Server.Accounts;
using Gridwise.Server.Running;

namespace Gridwise.Server.Issues;

/// <summary>The endpoints for the issues that a player has started, which his other computers download.</summary>
internal static class IssueEndpoints
{
    public static void Map(IEndpointRouteBuilder routes)
    {
        var issues = routes.MapGroup("/issues").RequireAuthorization();
        issues.MapGet("", async (Caller caller, IssueStore store, CancellationToken end) => await store.Names((await caller.Player()).Id, end));
        issues
            .MapGet("/{name}", async (string name, Caller caller, IssueStore store, Spool spool, HttpContext context, CancellationToken end) =>
            {
                var player = await caller.Player();
                if (!await store.Has(player.Id, name, end))
                    return Results.NotFound();
                await spool.Answer(context, "application/octet-stream", IssueStore.LargestFile, async answer =>
                    await answer.WriteAsync(await store.Find(player.Id, name, end), end)
                );
                return Results.Empty;
            })
            .RequireRateLimiting(RateLimits.Large);
        issues
            .MapPut("/{name}", async (string name, HttpRequest request, Caller caller, IssueStore store, CancellationToken end) =>
            {
                using var file = new MemoryStream();
                await request.Body.CopyToAsync(file, end);
                await store.Keep(await caller.Player(), name, file.ToArray(), end);
            })
            .WithMetadata(new BodyLimit(IssueStore.LargestFile))
            .RequireRateLimiting(RateLimits.Large);
    }
}
