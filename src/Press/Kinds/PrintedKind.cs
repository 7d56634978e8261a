using Gridwise.Rules;

namespace Gridwise.Press.Kinds;

/// <summary>A kind of puzzle that the press can print. To add one, create a folder beside this file with a class derived from this one; the press finds it by
/// reflection.</summary>
public abstract class PrintedKind
{
    /// <summary>The number used in catalogue rows.</summary>
    public abstract PuzzleType Type { get; }

    public KindFacts Facts => Rules.Kinds.Of(Type);

    /// <summary>The size classes that a catalogue row can ask for, with their possible side lengths.</summary>
    public abstract IReadOnlyList<PrintedSize> Sizes { get; }

    /// <summary>The sizes of a new player's first puzzles, which may be smaller than all others.</summary>
    public virtual IReadOnlyList<PrintedSize> FirstSizes => [Sizes.MinBy(size => size.Side)];

    /// <summary>The stock that this kind shares with others, such as "pictures", or null.
    /// Kinds that share a stock are printed one after another, so that an issue repeats nothing.</summary>
    public virtual string? Stock => null;

    /// <summary>Whether players can search for its puzzles by difficulty. The catalogue rows then contain 0 (easy) to 2 (hard).</summary>
    public virtual bool Graded => false;

    /// <summary>Makes a puzzle and proves that it can be solved. Deterministic: the same desk gives the same puzzle on every machine.</summary>
    public abstract PrintedPuzzle Print(PrintedSize size, PrintContext desk);
}

/// <summary>A size class of a kind.</summary>
/// <param name="Class">The number in the Size column of a catalogue row.</param>
/// <param name="Side">The number of cells along the (longer) side.</param>
public readonly record struct PrintedSize(int Class, int Side);
