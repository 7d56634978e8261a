using Gridwise.Rules.Words;

namespace Gridwise.Press;

/// <summary>What the press lays out for its work, such as its word lists, takes more memory than the game. It stays there for the next page, until somebody clears up.</summary>
public static class PressRoom
{
    internal static event Action? Cleared;

    /// <summary>Puts everything away. Whoever prints again has to wait until it is laid out anew.</summary>
    public static void Clear()
    {
        Cleared?.Invoke();
        Lexicon.PutAway();
    }
}

/// <summary>Something large that the press makes when it is first needed. It is the same each time.</summary>
internal sealed class LaidOut<T>
{
    private Lazy<T> made;

    public LaidOut(Func<T> make)
    {
        made = new(make);
        PressRoom.Cleared += () => made = new(make);
    }

    public T Value => made.Value;
}
