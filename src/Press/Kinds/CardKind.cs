namespace Gridwise.Press.Kinds;

/// <summary>A kind whose puzzles each show a card of a stock, such as a picture or a theme. Which one follows from all issues before (<see cref="Composer.StockRows"/>).</summary>
public abstract class CardKind<T> : PrintedKind, ICardKind where T : class
{
    public sealed override PrintedPuzzle Print(PrintedSize size, PrintDesk desk) => desk.Make(DeckOf(size), card => Print(card, size, desk), card => Suits(card, size, desk.Demand));

    protected abstract Deck<T> DeckOf(PrintedSize size);

    /// <summary>Whether a puzzle of this size can show a card. What suits is hardly ever given up later.</summary>
    /// <param name="demand">How demanding its page is meant to be.</param>
    protected virtual bool Suits(T card, PrintedSize size, double demand) => true;

    /// <summary>Whether a card may be dealt to the daily pages of a month, or to the special issues that come with it.</summary>
    /// <param name="month">Counts the months.</param>
    protected virtual bool IsFor(T card, int month, bool isSpecial) => true;

    /// <summary>The puzzle, or null when none can be made from this card.</summary>
    protected abstract PrintedPuzzle? Print(T card, PrintedSize size, PrintDesk desk);

    Deck ICardKind.DeckOf(PrintedSize size) => DeckOf(size);

    bool ICardKind.Suits(int card, PrintedSize size, double demand) => Suits(DeckOf(size)[card], size, demand);

    bool ICardKind.IsFor(int card, PrintedSize size, int month, bool isSpecial) => IsFor(DeckOf(size)[card], month, isSpecial);

    PrintedPuzzle? ICardKind.Print(int card, PrintedSize size, PrintDesk desk) => Print(DeckOf(size)[card], size, desk);
}

/// <summary>A kind that shows cards, whatever they are.</summary>
public interface ICardKind
{
    Deck DeckOf(PrintedSize size);

    bool Suits(int card, PrintedSize size, double demand);

    /// <summary>Whether a card may be dealt to the daily pages of a month, or to the special issues that come with it.</summary>
    bool IsFor(int card, PrintedSize size, int month, bool isSpecial);

    /// <summary>The puzzle that shows this card; null when none can be made from it.</summary>
    PrintedPuzzle? Print(int card, PrintedSize size, PrintDesk desk);
}
