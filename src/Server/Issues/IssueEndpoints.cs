using Gridwise.Server.Accounts;
using Gridwise.Server.Running;

namespace Gridwise.Server.Issues;

/// <summary>The issues that a player has begun, for the other computers.</summary>
internal static class IssueEndpoints
{
    public static void Map(IEndpointRouteBuilder routes)
    {
        var issues = routes.MapGroup("/issues").RequireAuthorization();
        issues.MapGet("", async (Caller caller, IssueStore store, CancellationToken end) => await store.Names((await caller.Player()).Id, end));
        issues.MapGet("/{name}", async (string name, Caller caller, IssueStore store, CancellationToken end) => await store.Find((await caller.Player()).Id, name, end) is { } file ? Results.Bytes(file) : Results.NotFound());
        issues.MapPut("/{name}", async (string name, HttpRequest request, Caller caller, IssueStore store, CancellationToken end) =>
        {
            using var file = new MemoryStream();
            await request.Body.CopyToAsync(file, end);
            await store.Keep(await caller.Player(), name, file.ToArray(), end);
        }).WithMetadata(new BodyLimit(IssueStore.LargestFile)).RequireRateLimiting(CallLimits.Large);
    }
}
