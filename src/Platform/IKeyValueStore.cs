using System.Text.Json.Serialization;

namespace Gridwise.Platform;

/// <summary>Where a player's computers meet. Each leaves values of its own there, by key, and finds what the others have left.</summary>
public interface IKeyValueStore
{
    /// <summary>Reads the values of all computers, this one included: all of them at first, and later at least those that have changed. Null means no answer, and not that nothing is there.</summary>
    Task<IReadOnlyList<ComputerValues>?> Read(CancellationToken end);

    /// <summary>Writes all of this computer's values as they are now. Their times tell which of them are there already. False when it fails.</summary>
    Task<bool> Write(ComputerValues own, CancellationToken end);
}

/// <param name="Computer">Its lasting identity: letters and digits.</param>
public sealed record ComputerValues(string Computer, IReadOnlyDictionary<string, TimedValue> Values);

/// <param name="Value">Null for a removed value.</param>
/// <param name="Time">When it was written, in ticks of a hybrid clock: a new value is later than all that its computer knows of, even if the computers' clocks differ.</param>
public sealed record TimedValue([property: JsonConverter(typeof(LongText))] string? Value, long Time);
