using Gridwise.Rules;

namespace Gridwise.Press.Kinds;

/// <summary>What a kind has before it when it prints a puzzle: chance, the page's demand, and the stocks with all that this issue has taken from them.</summary>
/// <param name="turn">The place in the row of months, or in that of special issues that draw on the same stock.</param>
/// <param name="isSpecial">Special issues draw on a part of each stock that is kept for them.</param>
public sealed class PrintDesk(int turn, bool isSpecial = false)
{
    private readonly Dictionary<string, int> printed = new(StringComparer.OrdinalIgnoreCase);
    private readonly Dictionary<string, int> withoutClue = new(StringComparer.Ordinal);

    /// <summary>A desk for a single puzzle, in no issue.</summary>
    public static PrintDesk ForOne(int seed, double demand = 0.5) => new(seed) { Random = new(seed), Demand = demand };

    /// <summary>The place in its row: what alternates from issue to issue goes by it.</summary>
    public int Turn => turn;

    public bool IsSpecial => isSpecial;

    /// <summary>The month that a special issue comes with, counted from the first one; below 0 for what comes with the game.</summary>
    public int ComesWith { get; init; } = -1;

    /// <summary>New for every puzzle.</summary>
    public SeededRandom Random { get; set; } = new(turn);

    /// <summary>How demanding the puzzle's page is meant to be, 0 (Monday) to 1 (Sunday).</summary>
    public double Demand { get; set; }

    /// <summary>What the next puzzle is to show, if that was dealt.</summary>
    public DealtCard? Dealt { get; set; }

    /// <summary>How often all of a stock was shown before: what comes again can look different.</summary>
    public int Round => Dealt?.Round ?? turn;

    /// <summary>No card was good enough so far: now a kind prints what it wouldn't else.</summary>
    public bool IsPressed { get; private set; }

    /// <summary>Makes a puzzle from the card that was dealt, or else from the next one that suits, first of all one whose name this issue hasn't had. Cards that no puzzle comes from stay in the stock, for others.</summary>
    public TMade Make<T, TMade>(Deck<T> deck, Func<T, TMade?> make, Func<T, bool> suits) where TMade : class
    {
        if (Dealt is { } dealt && dealt.Deck.Equals(deck) && (Find([dealt.Card]) ?? Find(dealt.Spares)) is { } shown) return shown;
        return Find(deck.From(turn)) ?? throw new InvalidOperationException($"Nothing in this stock of {typeof(T).Name} suits.");

        TMade? Find(IEnumerable<int> cards)
        {
            foreach (var pressed in (bool[])[false, true])
            {
                IsPressed = pressed;
                foreach (var card in LeastShown(deck, cards))
                {
                    if (!suits(deck[card]) || make(deck[card]) is not { } made) continue;
                    Note(deck.NameOf(card));
                    return made;
                }
            }
            return null;
        }
    }

    /// <summary>First the cards whose names this issue hasn't had, then those that it had least.</summary>
    private IEnumerable<int> LeastShown(Deck deck, IEnumerable<int> cards)
    {
        var shown = new List<(int Card, int Times)>();
        foreach (var card in cards)
        {
            if (printed.Count > 0 && TimesPrinted(deck.NameOf(card)) is > 0 and var times) shown.Add((card, times));
            else yield return card;
        }
        foreach (var (card, _) in shown.OrderBy(static entry => entry.Times)) yield return card;
    }

    /// <summary>The numbers of all cards of a stock, in the order in which this issue comes to them.</summary>
    public IEnumerable<int> From<T>(Deck<T> deck) => deck.From(turn);

    /// <summary>Notes an answer, a title or a theme as printed in this issue.</summary>
    public void Note(string words) => printed[words] = printed.GetValueOrDefault(words) + 1;

    public int TimesPrinted(string words) => printed.GetValueOrDefault(words);

    /// <summary>Notes a short word of a grid without clues, where it is hardly remembered: a crossword may ask for it all the same.</summary>
    public void NoteWithoutClue(string word) => withoutClue[word] = withoutClue.GetValueOrDefault(word) + 1;

    public int TimesWithoutClue(string word) => withoutClue.GetValueOrDefault(word);
}
