using System.Text.Json;

namespace Gridwise.Platform;

/// <summary>Functions that the server runs for an account.</summary>
public interface IFunctions
{
    Task<JsonElement> Call(string name, object arguments, CancellationToken end);
}
