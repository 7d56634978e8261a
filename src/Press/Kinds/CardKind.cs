namespace Gridwise.Press.Kinds;

/// <summary>A kind whose puzzles each show a card from a deck, such as a picture or a theme.
/// The card is chosen by what earlier issues have used (<see cref="Composer.StockRows"/>).</summary>
public abstract class CardKind<T> : PrintedKind, ICardKind
    where T : class
{
    public sealed override PrintedPuzzle Print(PrintedSize size, PrintContext desk) =>
        desk.Make(DeckOf(size), card => Print(card, size, desk), card => Suits(card, size, desk.Demand));

    protected abstract Deck<T> DeckOf(PrintedSize size);

    /// <summary>Whether a puzzle of this size can show a card. If so, <see cref="Print(T, PrintedSize, PrintContext)"/> should hardly ever fail.</summary>
    /// <param name="demand">How hard the page is meant to be.</param>
    protected virtual bool Suits(T card, PrintedSize size, double demand) => true;

    /// <summary>Whether a card may be used on the daily pages of a month, or in the special issues that appear with it.</summary>
    /// <param name="month">The number of the month, counted continuously.</param>
    protected virtual bool IsFor(T card, int month, bool isSpecial) => true;

    /// <summary>Makes the puzzle; null if that isn't possible with this card.</summary>
    protected abstract PrintedPuzzle? Print(T card, PrintedSize size, PrintContext desk);

    Deck ICardKind.DeckOf(PrintedSize size) => DeckOf(size);

    bool ICardKind.Suits(int card, PrintedSize size, double demand) => Suits(DeckOf(size)[card], size, demand);

    bool ICardKind.IsFor(int card, PrintedSize size, int month, bool isSpecial) => IsFor(DeckOf(size)[card], month, isSpecial);

    PrintedPuzzle? ICardKind.Print(int card, PrintedSize size, PrintContext desk) => Print(DeckOf(size)[card], size, desk);
}

/// <summary>A kind whose puzzles show cards, independent of the type of card.</summary>
public interface ICardKind
{
    Deck DeckOf(PrintedSize size);

    bool Suits(int card, PrintedSize size, double demand);

    /// <summary>Whether a card may be used on the daily pages of a month, or in the special issues that appear with it.</summary>
    bool IsFor(int card, PrintedSize size, int month, bool isSpecial);

    /// <summary>Makes the puzzle with this card; null if that isn't possible.</summary>
    PrintedPuzzle? Print(int card, PrintedSize size, PrintContext desk);
}
