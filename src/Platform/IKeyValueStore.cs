using System.Text.Json.Serialization;

namespace Gridwise.Platform;

/// <summary>A place where a player's computers exchange values. Each computer only writes its own, and reads those of the others.</summary>
public interface IKeyValueStore
{
    /// <summary>Reads the values of all computers, including this one: all of them at first, later at least those that have changed.
    /// Null if there is no answer.</summary>
    Task<IReadOnlyList<ComputerValues>?> Read(CancellationToken end);

    /// <summary>Writes all of this computer's values. Their times show which of them are already there. False if it fails.</summary>
    Task<bool> Write(ComputerValues own, CancellationToken end);
}

/// <param name="Computer">The computer's permanent name, of letters and digits.</param>
public sealed record ComputerValues(string Computer, IReadOnlyDictionary<string, TimedValue> Values);

/// <param name="Value">Null for a deleted value.</param>
/// <param name="Time">The time of writing, in ticks of a hybrid logical clock: a new value is later than everything its computer knows,
/// even if the computers' clocks differ.</param>
public sealed record TimedValue([property: JsonConverter(typeof(LongText))] string? Value, long Time);
