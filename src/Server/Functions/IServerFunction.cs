using System.Text.Json;
using Gridwise.Server.Data;

namespace Gridwise.Server.Functions;

/// <summary>Something that games can have done by name.</summary>
internal interface IServerFunction
{
    IReadOnlyList<string> Names { get; }

    /// <returns>What the game is told, as a map.</returns>
    Task<Dictionary<string, object>> Call(Player caller, JsonElement arguments);
}
