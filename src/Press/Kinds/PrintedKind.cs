using Gridwise.Rules;

namespace Gridwise.Press.Kinds;

/// <summary>A kind of puzzle the press can print. A new kind is one folder beside this file with one class derived from this one; the press finds it by itself.</summary>
public abstract class PrintedKind
{
    /// <summary>The number that catalogue rows carry.</summary>
    public abstract PuzzleType Type { get; }

    public KindFacts Facts => Rules.Kinds.Of(Type);

    /// <summary>The size classes a catalogue row can ask for, with the side lengths each may have.</summary>
    public abstract IReadOnlyList<PrintedSize> Sizes { get; }

    /// <summary>What the first puzzles of a newcomer measure; they may be smaller than any other.</summary>
    public virtual IReadOnlyList<PrintedSize> FirstSizes => [Sizes.MinBy(size => size.Side)];

    /// <summary>The stock it draws on together with other kinds, such as "pictures"; null when it needs none. What draws on one stock is printed one after another, so that nothing comes twice in an issue.</summary>
    public virtual string? Stock => null;

    /// <summary>True when the player can search for its puzzles by difficulty; its catalogue rows then say 0 (gentle) to 2 (demanding).</summary>
    public virtual bool Graded => false;

    /// <summary>Makes one puzzle, proved sound, from what lies on the desk alone: the same desk gives the same puzzle on every machine.</summary>
    public abstract PrintedPuzzle Print(PrintedSize size, PrintDesk desk);
}

/// <summary>A size class of a kind.</summary>
/// <param name="Class">The number a catalogue row's Size column holds.</param>
/// <param name="Side">Cells along the (longer) side.</param>
public readonly record struct PrintedSize(int Class, int Side);
