using System.Text.Json;
using Gridwise.Platform;

namespace Gridwise.Player.PlayerServices;

/// <summary>Has the server do something for the account, by the name of it.</summary>
public static class Firebase_Functions
{
    /// <summary>Exactly one of the two is called back, on the game's own thread.</summary>
    /// <param name="key">Handed back as it is.</param>
    /// <param name="completed">Gets what the server tells; null when that is no map.</param>
    /// <returns>Whether the question is on its way.</returns>
    public static bool Call(string functionName, object data, object? key, Action<string, object?, IReadOnlyDictionary<string, JsonElement>?>? completed, Action<string, object?, string>? error)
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
                var map = reply.ValueKind == JsonValueKind.Object ? reply.EnumerateObject().ToDictionary(static entry => entry.Name, static entry => entry.Value) : null;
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
