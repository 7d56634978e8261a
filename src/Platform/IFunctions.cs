using System.Text.Json;

namespace Gridwise.Platform;

/// <summary>What the server does for an account besides keeping its documents.</summary>
public interface IFunctions
{
    Task<JsonElement> Call(string name, object arguments, CancellationToken end);
}
