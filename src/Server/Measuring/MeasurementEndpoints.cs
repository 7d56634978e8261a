using Gridwise.Platform;
using Gridwise.Server.Accounts;
using Gridwise.Server.Running;

namespace Gridwise.Server.Measuring;

/// <summary>The endpoint for usage data, which games only send if the player has agreed.</summary>
internal static class MeasurementEndpoints
{
    private const int LargestBatch = 1 << 20;

    public static void Map(IEndpointRouteBuilder routes)
    {
        var measurements = routes.MapGroup("/measurements").RequireAuthorization();
        measurements
            .MapPost("", async (List<Measurement> batch, Caller caller, MeasurementStore store, CancellationToken end) =>
                await store.Keep((await caller.Player()).Id, batch, end)
            )
            .WithMetadata(new BodyLimit(LargestBatch));
        measurements.MapDelete("", async (Caller caller, MeasurementStore store, CancellationToken end) => await store.Forget((await caller.Player()).Id, end));
    }
}
