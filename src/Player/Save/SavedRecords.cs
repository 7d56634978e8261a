using Gridwise.Platform;

namespace Gridwise.Player.Save;

/// <summary>A part of the save that is a collection of entries. Saves are merged entry by entry.</summary>
public abstract class SavedRecords<T>(string key) : SavePart(key)
    where T : new()
{
    private readonly WorldLocal<State> state = new(static () => new State());

    public T Entries => state.Value.Entries;

    /// <summary>Whether there are unsaved changes.</summary>
    protected bool IsDirty
    {
        get => state.Value.Dirty;
        private set => state.Value.Dirty = value;
    }

    /// <param name="soon">Whether to request a save now. If false, the change is written with the next save.</param>
    public void Changed(bool soon = true)
    {
        IsDirty = true;
        if (soon)
            GameSaveManager.instance?.SaveSettings();
    }

    internal sealed override void Read(string saved)
    {
        state.Value.Entries = new();
        if (saved.Length > 0)
            Add(saved, null);
    }

    internal sealed override string? Write()
    {
        if (!IsDirty)
            return null;
        IsDirty = false;
        return Text();
    }

    internal sealed override GameSaveManager.SettingsChanged Merge(string theirs, IOtherComputer other)
    {
        var more = Add(theirs, other);
        IsDirty = true;
        return more ? GameSaveManager.SettingsChanged.Stats : GameSaveManager.SettingsChanged.Nothing;
    }

    internal sealed override void Forget()
    {
        base.Forget();
        IsDirty = true;
    }

    protected abstract string Text();

    /// <summary>Adds saved entries to the existing ones.</summary>
    /// <param name="from">The computer that they come from; null for this one.</param>
    /// <returns>Whether there are more entries than before.</returns>
    protected abstract bool Add(string saved, IOtherComputer? from);

    private sealed class State
    {
        public T Entries = new();
        public bool Dirty;
    }
}
