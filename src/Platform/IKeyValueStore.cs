using System.Text.Json.Serialization;

namespace Gridwise.Platform;

/// <summary>Where a player's computers meet. Each leaves values of its own there, by key, and finds what the others have left.</summary>
public interface IKeyValueStore
{
    /// <summary>What the computers have left there, this one too: at first all of it, then at least what has changed since. Null when there is no answer, which is not to say that nothing is there.</summary>
    Task<IReadOnlyList<ComputerValues>?> Read(CancellationToken end);

    /// <summary>Leaves this computer's values there, all as they are now; what was there already can be told by its time. False when that couldn't be done.</summary>
    Task<bool> Write(ComputerValues own, CancellationToken end);
}

/// <param name="Computer">Its lasting identity: letters and digits.</param>
public sealed record ComputerValues(string Computer, IReadOnlyDictionary<string, TimedValue> Values);

/// <param name="Value">None for one that was taken away.</param>
/// <param name="Time">When it was written, in ticks. Of all that the computers know of, what is written next is the latest, whatever their clocks say.</param>
public sealed record TimedValue([property: JsonConverter(typeof(LongText))] string? Value, long Time);
