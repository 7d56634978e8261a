using System.Text.Json;
using Gridwise.Platform;

namespace Gridwise.Player.PlayerServices;

/// <summary>Calls functions on the server by name.</summary>
public static class Firebase_Functions
{
    /// <summary>Calls either <paramref name="completed"/> or <paramref name="error"/>, on the game's main thread.</summary>
    /// <param name="key">Passed on to the callback unchanged.</param>
    /// <param name="completed">Gets the reply as a dictionary, or null if it isn't an object.</param>
    /// <returns>Whether the call was sent.</returns>
    public static bool Call(
        string functionName,
        object data,
        object? key,
        Action<string, object?, IReadOnlyDictionary<string, JsonElement>?>? completed,
        Action<string, object?, string>? error
    )
    {
        if (Firebase_App.Server is not { } server)
        {
            error?.Invoke(functionName, key, "Network not reachable");
            return false;
        }
        Ask().Unattended();
        return true;

        async Task Ask()
        {
            var world = World.Current;
            try
            {
                var reply = await server.Call(functionName, data, world.Outside);
                var map =
                    reply.ValueKind == JsonValueKind.Object
                        ? reply.EnumerateObject().ToDictionary(static entry => entry.Name, static entry => entry.Value)
                        : null;
                world.Guard(functionName, () => completed?.Invoke(functionName, key, map));
            }
            catch (Exception problem) when (problem is ServerException or OperationCanceledException)
            {
                world.Log.Warn($"Firebase Function {functionName} ERROR : {problem.Message}");
                world.Guard(functionName, () => error?.Invoke(functionName, key, problem.Message));
            }
        }
    }
}
