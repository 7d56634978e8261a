using Gridwise.Platform;

namespace Gridwise.Player.Save;

/// <summary>A part of the save with entries of one kind. Two computers' saves are merged entry by entry.</summary>
public abstract class SavedRecords<T>(string key) : SavePart(key) where T : new()
{
    private readonly WorldLocal<State> state = new(static () => new State());

    public T Entries => state.Value.Entries;

    /// <summary>Something is to be written.</summary>
    protected bool IsDirty { get => state.Value.Dirty; private set => state.Value.Dirty = value; }

    /// <param name="soon">The save is written for it; otherwise it goes along with the next change.</param>
    public void Changed(bool soon = true)
    {
        IsDirty = true;
        if (soon) GameSaveManager.instance?.SaveSettings();
    }

    internal sealed override void Read(string saved)
    {
        state.Value.Entries = new();
        if (saved.Length > 0) Add(saved, null);
    }

    internal sealed override string? Write()
    {
        if (!IsDirty) return null;
        IsDirty = false;
        return Text();
    }

    internal sealed override GameSaveManager.SettingsChanged Unite(string theirs, IOtherComputer other)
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

    /// <summary>Adds saved entries to those that are known.</summary>
    /// <param name="from">The computer that they come from; null for this one.</param>
    /// <returns>Whether there are more now.</returns>
    protected abstract bool Add(string saved, IOtherComputer? from);

    private sealed class State
    {
        public T Entries = new();
        public bool Dirty;
    }
}
