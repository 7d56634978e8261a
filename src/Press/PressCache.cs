using Gridwise.Rules.Words;

namespace Gridwise.Press;

/// <summary>Manages the press's cached data, such as word lists, which needs more memory than the game.
/// It is kept for the next page until <see cref="Clear"/> is called.</summary>
public static class PressCache
{
    internal static event Action? Cleared;

    /// <summary>Frees the memory. The data is created again when something is printed.</summary>
    public static void Clear()
    {
        Cleared?.Invoke();
        Lexicon.Unload();
    }
}

/// <summary>A large object that is created when first needed, and can be freed and created again with the same result.</summary>
internal sealed class CachedData<T>
{
    private Lazy<T> made;

    public CachedData(Func<T> make)
    {
        made = new(make);
        PressCache.Cleared += () => made = new(make);
    }

    public T Value => made.Value;
}
