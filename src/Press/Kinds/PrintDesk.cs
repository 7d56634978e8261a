using Gridwise.Rules;

namespace Gridwise.Press.Kinds;

/// <summary>What a kind has before it when it prints a puzzle: chance, the page's demand, and the stocks with all that this issue has taken from them.</summary>
/// <param name="turn">The place in the row of months, or in that of special issues that draw on the same stock.</param>
/// <param name="isSpecial">Special issues draw on a part of each stock that is kept for them.</param>
public sealed class PrintDesk(int turn, bool isSpecial = false)
{
    private readonly Dictionary<string, int> printed = new(StringComparer.OrdinalIgnoreCase);

    /// <summary>A desk for a single puzzle, in no issue.</summary>
    public static PrintDesk ForOne(int seed, double demand = 0.5) => new(seed) { Random = new(seed), Demand = demand };

    /// <summary>The place in its row: what alternates from issue to issue goes by it.</summary>
    public int Turn => turn;

    public bool IsSpecial => isSpecial;

    /// <summary>New for every puzzle.</summary>
    public SeededRandom Random { get; set; } = new(turn);

    /// <summary>How demanding the puzzle's page is meant to be, 0 (Monday) to 1 (Sunday).</summary>
    public double Demand { get; set; }

    /// <summary>Takes the next card that suits and whose name this issue hasn't had. Once it has had them all, those it had least come again.</summary>
    public T Take<T>(Deck<T> deck, Func<T, bool>? suits = null) where T : class => Make(deck, static card => card, suits);

    /// <summary>The same for a puzzle that can't be made from every card: those that fail stay in the stock, for other puzzles.</summary>
    public TMade Make<T, TMade>(Deck<T> deck, Func<T, TMade?> make, Func<T, bool>? suits = null) where TMade : class
    {
        for (var (times, more) = (0, true); more; times++)
        {
            more = false;
            foreach (var card in deck.From(turn, isSpecial))
            {
                var had = TimesPrinted(deck.NameOf(card));
                more |= had > times;
                if (had != times || suits?.Invoke(deck[card]) == false || make(deck[card]) is not { } made) continue;
                Note(deck.NameOf(card));
                return made;
            }
        }
        throw new InvalidOperationException($"Nothing in this stock of {typeof(T).Name} suits.");
    }

    /// <summary>The numbers of all cards of a stock, in the order in which this issue comes to them.</summary>
    public IEnumerable<int> From<T>(Deck<T> deck) => deck.From(turn, isSpecial);

    /// <summary>Notes an answer, a title or a theme as printed in this issue.</summary>
    public void Note(string words) => printed[words] = printed.GetValueOrDefault(words) + 1;

    public int TimesPrinted(string words) => printed.GetValueOrDefault(words);

    /// <summary>How little each of these words is wanted on another page of this issue.</summary>
    public int[] Unwelcome(IEnumerable<string> words) => [.. words.Select(word => 20 * TimesPrinted(word))];
}
