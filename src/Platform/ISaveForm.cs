namespace Gridwise.Platform;

/// <summary>How the values of a save read as documents, which others than the game can understand too.</summary>
public interface ISaveForm
{
    /// <summary>The document that a value belongs in.</summary>
    string SectionOf(string key);

    /// <summary>Without this document, the others of the same computer mean something else.</summary>
    bool IsVital(string section);

    string Write(string section, IReadOnlyDictionary<string, TimedValue> values);

    /// <summary>Gives back exactly what was written; null for a document that is damaged, or from a later game.</summary>
    IReadOnlyDictionary<string, TimedValue>? Read(string section, string text);
}
