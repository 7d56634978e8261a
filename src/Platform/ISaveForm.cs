namespace Gridwise.Platform;

/// <summary>Converts the values of a save to documents that people can read.</summary>
public interface ISaveForm
{
    /// <summary>The document that contains a value.</summary>
    string SectionOf(string key);

    /// <summary>Whether the computer's other documents would be wrong without this one.</summary>
    bool IsVital(string section);

    string Write(string section, IReadOnlyDictionary<string, TimedValue> values);

    /// <summary>Restores exactly what was written; null if the document is damaged or from a later version.</summary>
    IReadOnlyDictionary<string, TimedValue>? Read(string section, string text);
}
