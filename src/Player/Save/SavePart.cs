using System.Text.Json.Nodes;
using Gridwise.Platform;

namespace Gridwise.Player.Save;

/// <summary>A part of the player's save that means something by itself: it reads, writes, unites and tells itself. Purse, ledger, cards and statistics only mean something together, and have one routine in <see cref="GameSaveManager"/>.</summary>
/// <param name="key">Where it stands in the save.</param>
public abstract class SavePart(string key)
{
    public string Key => key;

    /// <summary>The document in the player's account that tells of it, in words that a help desk understands; null for a value that goes along as it is.</summary>
    internal virtual string? Document => null;

    /// <summary>Takes what is saved in the place of what is in memory.</summary>
    /// <param name="saved">"" where there is nothing yet.</param>
    internal abstract void Read(string saved);

    /// <summary>The text to save, or null if nothing has changed since the last call. The caller has to store it: it isn't given twice.</summary>
    internal abstract string? Write();

    /// <summary>Whether another computer has something to add.</summary>
    internal virtual bool HasNews(IOtherComputer other) => other.HasNews(key);

    /// <summary>Adds what another computer has written since it was last read.</summary>
    internal abstract GameSaveManager.SettingsChanged Unite(string theirs, IOtherComputer other);

    /// <summary>Begins anew, and has the save forget it too.</summary>
    internal virtual void Forget() => Read("");

    internal virtual JsonNode Tell(string saved) => JsonNode.Parse(saved)!;

    internal virtual string Understand(JsonNode told) => told.ToJsonString();
}
