using Gridwise.Rules;

namespace Gridwise.Press.Kinds;

/// <summary>A deck of cards that puzzles show, such as pictures or themes, in a fixed random order.</summary>
/// <param name="id">Identifies the deck. Decks with the same id are equal, as the press may load a deck again while it prints an issue.</param>
public abstract class Deck(string id)
{
    private readonly string id = id;

    public abstract int Count { get; }

    /// <summary>What a card shows. An issue never shows the same name twice, even in different kinds of puzzle.</summary>
    public abstract string NameOf(int card);

    /// <summary>The card's unique title.</summary>
    public abstract string TitleOf(int card);

    public override bool Equals(object? other) => other is Deck deck && deck.id == id;

    public override int GetHashCode() => id.GetHashCode(StringComparison.Ordinal);
}

/// <param name="name">Returns what a card shows.</param>
/// <param name="perMonth">How many cards an issue uses at most, unless they were assigned to it. The whole deck is used before a card returns.</param>
/// <param name="seed">Determines the order of the cards. Changing it changes all issues printed from then on.</param>
/// <param name="title">Returns a card's unique title, if several cards show the same.</param>
public sealed class Deck<T>(string id, IEnumerable<T> stock, Func<T, string> name, int perMonth, int seed = 1, Func<T, string>? title = null) : Deck(id)
{
    private readonly T[] cards = Mixed([.. stock], seed);

    public override int Count => cards.Length;

    public T this[int card] => cards[card];

    public override string NameOf(int card) => name(cards[card]);

    public override string TitleOf(int card) => (title ?? name)(cards[card]);

    /// <summary>The indexes of all cards, in the order in which an issue may use them: first its own part of the deck,
    /// then the parts of the issues furthest away in time.</summary>
    /// <param name="turn">The place in the series; negative before the first issue.</param>
    public IEnumerable<int> From(int turn)
    {
        var parts = Math.Max(1, cards.Length / perMonth);
        foreach (var card in Part(0))
            yield return card;
        for (var away = parts / 2; away > 0; away--)
        {
            foreach (var card in Part(away))
                yield return card;
            if (2 * away == parts)
                continue;
            foreach (var card in Part(-away))
                yield return card;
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
