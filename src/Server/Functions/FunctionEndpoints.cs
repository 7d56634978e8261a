using System.Text.Json;
using Gridwise.Server.Accounts;
using Gridwise.Server.Running;

namespace Gridwise.Server.Functions;

/// <summary>The endpoint for functions that games call by name. Each function is a class.</summary>
internal static class FunctionEndpoints
{
    private const int LongestArguments = 4_000;

    public static void Map(IEndpointRouteBuilder routes) =>
        routes
            .MapPost("/functions/{name}", async (string name, JsonElement arguments, IEnumerable<IServerFunction> functions, Caller caller) =>
            {
                var function = functions.FirstOrDefault(function => function.Names.Contains(name))
                    ?? throw new RefusedException("UnknownFunction", StatusCodes.Status404NotFound);
                return await function.Call(await caller.Player(), arguments);
            })
            .WithMetadata(new BodyLimit(LongestArguments))
            .RequireAuthorization()
            .RequireRateLimiting(RateLimits.Accounts);
}
