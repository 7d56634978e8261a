using System.Text.Json;
using Gridwise.Server.Data;

namespace Gridwise.Server.Functions;

/// <summary>A function that games can call by name.</summary>
internal interface IServerFunction
{
    IReadOnlyList<string> Names { get; }

    /// <returns>The values for the game, by name.</returns>
    Task<Dictionary<string, object>> Call(Player caller, JsonElement arguments);
}
