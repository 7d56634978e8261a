using Gridwise.Rules;

namespace Gridwise.Press.Kinds;

/// <summary>A kind of puzzle the press can print. A new kind is one folder beside this file with one class derived from this one; the press finds it by itself.</summary>
public abstract class PrintedKind
{
    /// <summary>The name on the command line, such as "sudoku".</summary>
    public abstract string Name { get; }

    /// <summary>The type number that catalogue rows carry.</summary>
    public abstract int Type { get; }

    /// <summary>The content table that holds its rows.</summary>
    public abstract string Table { get; }

    /// <summary>The size classes a catalogue row can ask for, with the side lengths each may have.</summary>
    public abstract IReadOnlyList<PrintedSize> Sizes { get; }

    /// <summary>What it asks of the player; a page mixes the families.</summary>
    public virtual PuzzleFamily Family => PuzzleFamily.Logic;

    /// <summary>The tiles of a page on which its miniature has room.</summary>
    public virtual TileShapes Tiles => TileShapes.Single | TileShapes.Big;

    /// <summary>True when the player can search for its puzzles by difficulty; its catalogue rows then say 0 (gentle) to 2 (demanding).</summary>
    public virtual bool Graded => false;

    /// <summary>Makes one puzzle, proved sound, from this generator alone: the same state gives the same puzzle on every machine. Called from many threads at once, each with its own generator.</summary>
    public abstract PrintedPuzzle Print(PrintedSize size, SeededRandom random);

    /// <summary>The same for kinds that draw on a stock (pictures, words, quotes): the turn counts this kind's puzzles of this size through all months, so that neighbouring turns can take different things from the stock.</summary>
    public virtual PrintedPuzzle Print(PrintedSize size, SeededRandom random, int turn) => Print(size, random);
}

/// <summary>A size class of a kind.</summary>
/// <param name="Class">The number a catalogue row's Size column holds.</param>
/// <param name="Side">Cells along the (longer) side.</param>
public readonly record struct PrintedSize(int Class, int Side);
