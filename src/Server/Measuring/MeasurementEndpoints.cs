using Gridwise.Platform;
using Gridwise.Server.Accounts;
using Gridwise.Server.Running;
using Microsoft.AspNetCore.WebUtilities;

namespace Gridwise.Server.Measuring;

/// <summary>The endpoint for usage data, which games only send if the player has agreed.</summary>
internal static class MeasurementEndpoints
{
    private const int LargestBatch = 1 << 19;

    public static void Map(IEndpointRouteBuilder routes)
    {
        var measurements = routes.MapGroup("/measurements").RequireAuthorization();
        measurements
            .MapPost("", async (HttpRequest request, Caller caller, MeasurementStore store, Spool spool, CancellationToken end) =>
            {
                var player = await caller.Player();
                // Receive it before its turn, as a slow client would hold up the others.
                request.EnableBuffering(MagazineServer.UsualBody);
                await request.Body.DrainAsync(end);
                request.Body.Position = 0;
                // While a batch is read, it can take forty times its size in memory, so only a few are read at once.
                using var turn = await spool.Begin(8 * LargestBatch, end);
                var batch = request.HasJsonContentType() ? await request.ReadFromJsonAsync<List<Measurement>>(end) : null;
                await store.Keep(player.Id, batch ?? throw RefusedException.Unreadable, end);
            })
            .WithMetadata(new BodyLimit(LargestBatch))
            .RequireRateLimiting(RateLimits.Large);
        measurements.MapDelete("", async (Caller caller, MeasurementStore store, CancellationToken end) => await store.Forget((await caller.Player()).Id, end));
    }
}
