using Gridwise.Rules;

namespace Gridwise.Press.Kinds;

/// <summary>A stock that puzzles draw on, such as pictures or themes, in an order of its own. Each issue has a part of it for itself: so what it shows rests until others had their turn, though every issue is printed alone.</summary>
public sealed class Deck<T>
{
    /// <summary>What a month shows rests for seven more, where there is enough. All that isn't needed for this is for special issues.</summary>
    private const int Months = 8;

    private readonly T[] cards;
    private readonly Func<T, string> name;
    private readonly int[][] ofMonths, ofSpecials;

    /// <param name="name">What a card shows: an issue prints no name twice, whichever kind shows it.</param>
    /// <param name="perMonth">How many cards a month takes at most.</param>
    /// <param name="specials">After so many special issues the first of them has its turn again.</param>
    /// <param name="seed">Gives the order; changing it deals all issues that are printed from then on anew.</param>
    public Deck(IEnumerable<T> stock, Func<T, string> name, int perMonth, int specials, int seed = 1)
    {
        this.name = name;
        cards = [.. stock];
        var order = Enumerable.Range(0, cards.Length).ToArray();
        new SeededRandom(seed).Mix<int>(order);
        var forMonths = Math.Min(perMonth * Months, (cards.Length + 1) / 2);
        ofMonths = Cut(order[..forMonths], Math.Max(1, forMonths / perMonth));
        ofSpecials = Cut(order[forMonths..], specials);
    }

    public int Count => cards.Length;

    public T this[int card] => cards[card];

    public string NameOf(int card) => name(cards[card]);

    /// <summary>The numbers of all cards in the order in which an issue may take them: its own part first, then what others will miss least.</summary>
    public IEnumerable<int> From(int turn, bool isSpecial) => isSpecial ? OfSpecial(turn).Concat(OfMonth(turn)) : OfMonth(turn).Concat(OfSpecial(turn));

    /// <summary>How often all parts had their turn before.</summary>
    public int RoundOf(int turn, bool isSpecial) => (int)Math.Floor((double)turn / (isSpecial ? ofSpecials : ofMonths).Length);

    /// <summary>The months that are furthest away come after its own.</summary>
    private IEnumerable<int> OfMonth(int turn)
    {
        var count = ofMonths.Length;
        foreach (var card in ofMonths[At(turn, count)]) yield return card;
        for (var away = count / 2; away > 0; away--)
        {
            foreach (var card in ofMonths[At(turn + away, count)]) yield return card;
            if (2 * away == count) continue;
            foreach (var card in ofMonths[At(turn - away, count)]) yield return card;
        }
    }

    /// <summary>The issues that follow it come after its own, each from its end: they begin at the other.</summary>
    private IEnumerable<int> OfSpecial(int turn)
    {
        foreach (var card in ofSpecials[At(turn, ofSpecials.Length)]) yield return card;
        for (var away = 1; away < ofSpecials.Length; away++)
        {
            var part = ofSpecials[At(turn + away, ofSpecials.Length)];
            for (var place = part.Length - 1; place >= 0; place--) yield return part[place];
        }
    }

    /// <summary>Months before the first issue have negative turns.</summary>
    private static int At(int turn, int count) => (turn % count + count) % count;

    private static int[][] Cut(int[] cards, int parts) => [.. Enumerable.Range(0, parts).Select(part => cards[(part * cards.Length / parts)..((part + 1) * cards.Length / parts)])];
}
