using System.Text.Json.Nodes;
using Gridwise.Platform;

namespace Gridwise.Player.Save;

/// <summary>An independent part of the player's save, which reads, writes and merges itself.
/// Balances, ledger, cards and statistics depend on each other, and are handled together in <see cref="GameSaveManager"/>.</summary>
/// <param name="key">The part's key in the save.</param>
public abstract class SavePart(string key)
{
    public string Key => key;

    /// <summary>The name of the document in the player's account that describes this part in readable form; null if the value is stored as it is.</summary>
    internal virtual string? Document => null;

    /// <summary>Replaces the values in memory with the saved ones.</summary>
    /// <param name="saved">The saved text; "" if there is none yet.</param>
    internal abstract void Read(string saved);

    /// <summary>The text to save, or null if nothing has changed since the last call. The caller has to store it, as it isn't returned again.</summary>
    internal abstract string? Write();

    /// <summary>Whether another computer has anything new for this part.</summary>
    internal virtual bool HasNews(IOtherComputer other) => other.HasNews(key);

    /// <summary>Merges what another computer has written since it was last read.</summary>
    internal abstract GameSaveManager.SettingsChanged Merge(string theirs, IOtherComputer other);

    /// <summary>Resets the part, and marks it as changed so that the save is reset, too.</summary>
    internal virtual void Forget() => Read("");

    internal virtual JsonNode ToDocument(string saved) => JsonNode.Parse(saved)!;

    internal virtual string FromDocument(JsonNode told) => told.ToJsonString();
}
