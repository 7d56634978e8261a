using Gridwise.Rules;

namespace Gridwise.Press.Kinds;

/// <summary>Everything that a kind needs to print a puzzle: random numbers, the page's demand, and the decks with what this issue has used of them.</summary>
/// <param name="turn">The place in the series of months, or in that of special issues that use the same stock.</param>
/// <param name="isSpecial">Special issues use a separate part of each stock.</param>
public sealed class PrintContext(int turn, bool isSpecial = false)
{
    private readonly Dictionary<string, int> printed = new(StringComparer.OrdinalIgnoreCase);
    private readonly Dictionary<string, int> withoutClue = new(StringComparer.Ordinal);

    /// <summary>Creates a desk for a single puzzle outside an issue.</summary>
    public static PrintContext ForOne(int seed, double demand = 0.5) => new(seed) { Random = new(seed), Demand = demand };

    /// <summary>The place in its series, for everything that alternates between issues.</summary>
    public int Turn => turn;

    public bool IsSpecial => isSpecial;

    /// <summary>The month with which a special issue appears, counted from the first one; negative for those that come with the game.</summary>
    public int ComesWith { get; init; } = -1;

    /// <summary>Replaced for each puzzle.</summary>
    public SeededRandom Random { get; set; } = new(turn);

    /// <summary>How hard the puzzle's page is meant to be, from 0 (Monday) to 1 (Sunday).</summary>
    public double Demand { get; set; }

    /// <summary>The card that the next puzzle has to show, or null.</summary>
    public DealtCard? Dealt { get; set; }

    /// <summary>How often the card was shown before, so that its puzzle can look different.</summary>
    public int Round => Dealt?.Round ?? turn;

    /// <summary>Whether no card was good enough in the first pass. A kind may then lower its standards.</summary>
    public bool IsPressed { get; private set; }

    /// <summary>Makes a puzzle from the assigned card, or else from the next suitable one, preferring names that this issue hasn't had.
    /// Cards that fail aren't counted as used.</summary>
    public TMade Make<T, TMade>(Deck<T> deck, Func<T, TMade?> make, Func<T, bool> suits)
        where TMade : class
    {
        if (Dealt is { } dealt && dealt.Deck.Equals(deck) && (Find([dealt.Card]) ?? Find(dealt.Spares)) is { } shown)
            return shown;
        return Find(deck.From(turn)) ?? throw new InvalidOperationException($"Nothing in this stock of {typeof(T).Name} suits.");

        TMade? Find(IEnumerable<int> cards)
        {
            foreach (var pressed in (bool[])[false, true])
            {
                IsPressed = pressed;
                foreach (var card in LeastShown(deck, cards))
                {
                    if (!suits(deck[card]) || make(deck[card]) is not { } made)
                        continue;
                    Note(deck.NameOf(card));
                    return made;
                }
            }
            return null;
        }
    }

    /// <summary>The cards whose names this issue hasn't had, followed by those that it has had least.</summary>
    private IEnumerable<int> LeastShown(Deck deck, IEnumerable<int> cards)
    {
        var shown = new List<(int Card, int Times)>();
        foreach (var card in cards)
        {
            if (printed.Count > 0 && TimesPrinted(deck.NameOf(card)) is > 0 and var times)
                shown.Add((card, times));
            else
                yield return card;
        }
        foreach (var (card, _) in shown.OrderBy(static entry => entry.Times))
            yield return card;
    }

    /// <summary>The indexes of all cards, in the order in which this issue uses them.</summary>
    public IEnumerable<int> From<T>(Deck<T> deck) => deck.From(turn);

    /// <summary>Records that an answer, title or theme appears in this issue.</summary>
    public void Note(string words) => printed[words] = printed.GetValueOrDefault(words) + 1;

    public int TimesPrinted(string words) => printed.GetValueOrDefault(words);

    /// <summary>Records a short word of a grid without clues. These are easily forgotten, so a crossword may still use it.</summary>
    public void NoteWithoutClue(string word) => withoutClue[word] = withoutClue.GetValueOrDefault(word) + 1;

    public int TimesWithoutClue(string word) => withoutClue.GetValueOrDefault(word);
}
