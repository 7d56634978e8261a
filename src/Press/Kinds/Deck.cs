using Gridwise.Rules;

namespace Gridwise.Press.Kinds;

/// <summary>A stock that puzzles draw on, such as pictures or themes, in an order of its own. Each month begins where the one before it ended, so that all of it is seen before anything returns.</summary>
public sealed class Deck<T>
{
    /// <summary>One card in so many is kept for special issues.</summary>
    private const int SpecialShare = 4;

    private readonly T[] cards;
    private readonly Func<T, string> name;
    private readonly int[] ofMonths, ofSpecials;
    private readonly int perIssue;

    /// <param name="name">What a card shows: an issue prints no name twice, whichever kind shows it.</param>
    /// <param name="perIssue">About how many cards a month takes.</param>
    /// <param name="seed">Gives the order; changing it deals all months that are printed from then on anew.</param>
    public Deck(IEnumerable<T> stock, Func<T, string> name, int perIssue, int seed = 1)
    {
        this.perIssue = perIssue;
        this.name = name;
        cards = [.. stock];
        var order = Enumerable.Range(0, cards.Length).ToArray();
        new SeededRandom(seed).Mix<int>(order);
        ofSpecials = [.. order.Where((_, place) => place % SpecialShare == 0)];
        ofMonths = [.. order.Where((_, place) => place % SpecialShare != 0)];
    }

    public int Count => cards.Length;

    public T this[int card] => cards[card];

    public string NameOf(int card) => name(cards[card]);

    /// <summary>The numbers of all cards of months or of special issues, from the place where this issue begins, and then the others'.</summary>
    public IEnumerable<int> From(int turn, bool isSpecial)
    {
        var (own, others) = isSpecial ? (ofSpecials, ofMonths) : (ofMonths, ofSpecials);
        // Months before the first issue have negative turns.
        var start = own.Length == 0 ? 0 : (int)(((long)turn * perIssue % own.Length + own.Length) % own.Length);
        return own.Skip(start).Concat(own.Take(start)).Concat(others);
    }
}
