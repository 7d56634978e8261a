using Gridwise.Rules;

namespace Gridwise.Press.Kinds;

/// <summary>A stock that puzzles draw on, such as pictures or themes, in a mixed order of its own.</summary>
/// <param name="id">Tells it from all others. The press may lay it out anew while an issue is printed, and it is still the same.</param>
public abstract class Deck(string id)
{
    private readonly string id = id;

    public abstract int Count { get; }

    /// <summary>What a card shows: an issue prints no name twice, whichever kind shows it.</summary>
    public abstract string NameOf(int card);

    /// <summary>What tells a card from all others.</summary>
    public abstract string TitleOf(int card);

    public override bool Equals(object? other) => other is Deck deck && deck.id == id;

    public override int GetHashCode() => id.GetHashCode(StringComparison.Ordinal);
}

/// <param name="name">What a card shows.</param>
/// <param name="perMonth">How many cards an issue takes at most, where none are dealt to it. The whole stock has its turn before any comes again.</param>
/// <param name="seed">Gives the order; changing it deals all issues that are printed from then on anew.</param>
/// <param name="title">What tells it from others that show the same, if there are such.</param>
public sealed class Deck<T>(string id, IEnumerable<T> stock, Func<T, string> name, int perMonth, int seed = 1, Func<T, string>? title = null) : Deck(id)
{
    private readonly T[] cards = Mixed([.. stock], seed);

    public override int Count => cards.Length;

    public T this[int card] => cards[card];

    public override string NameOf(int card) => name(cards[card]);

    public override string TitleOf(int card) => (title ?? name)(cards[card]);

    /// <summary>The numbers of all cards in the order in which an issue may take them: its own part of the stock first, then what others will miss least.</summary>
    /// <param name="turn">The place in its row; those before the first have negative ones.</param>
    public IEnumerable<int> From(int turn)
    {
        var parts = Math.Max(1, cards.Length / perMonth);
        foreach (var card in Part(0)) yield return card;
        for (var away = parts / 2; away > 0; away--)
        {
            foreach (var card in Part(away)) yield return card;
            if (2 * away == parts) continue;
            foreach (var card in Part(-away)) yield return card;
        }

        IEnumerable<int> Part(int away)
        {
            var part = ((turn + away) % parts + parts) % parts;
            var first = part * cards.Length / parts;
            return Enumerable.Range(first, (part + 1) * cards.Length / parts - first);
        }
    }

    private static T[] Mixed(T[] cards, int seed)
    {
        new SeededRandom(seed).Mix<T>(cards);
        return cards;
    }
}
