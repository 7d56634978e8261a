using Gridwise.Rules;
using Gridwise.Rules.Sudoku;

namespace Gridwise.Press.Kinds.Sudoku;

/// <summary>A solved grid from which digits are removed, in pairs opposite each other, as long as the solver can still find them.
/// The board can then be solved without guessing, and so has a unique solution.</summary>
public sealed class ClueBoard
{
    private readonly byte[] solution;
    private readonly CandidateGrid reader;
    private readonly SeededRandom random;
    private readonly int[] order;

    public ClueBoard(SudokuShape shape, SeededRandom random)
    {
        this.random = random;
        reader = new(shape);
        solution = SolvedGrid.Make(shape, random);
        Given = [.. solution];
        Clues = solution.Length;
        order = new int[solution.Length];
        for (var cell = 0; cell < order.Length; cell++)
            order[cell] = cell;
    }

    public ReadOnlySpan<byte> Solution => solution;

    /// <summary>The given digits; 0 for an open cell.</summary>
    public byte[] Given { get; }

    public int Clues { get; private set; }

    /// <summary>Removes digits until only this many are left, or none more can go.</summary>
    public void Thin(int clues, Reasoning limit)
    {
        random.Mix(order.AsSpan());
        // The first ones can nearly always go, so many are removed and checked at once.
        for (var count = solution.Length / 5; count > 0 && Clues == solution.Length; count /= 2)
            TakeFirst(count, clues);
        // A digit that had to stay once has to stay later, too.
        Span<bool> stays = stackalloc bool[solution.Length];
        stays.Clear();
        foreach (var cell in order)
        {
            var opposite = solution.Length - 1 - cell;
            if (Given[cell] == 0 || stays[cell])
                continue;
            if (Clues <= clues)
                return;
            Given[cell] = Given[opposite] = 0;
            reader.Start(Given);
            if (reader.Finds(cell, opposite, limit))
            {
                Clues -= cell == opposite ? 1 : 2;
            }
            else
            {
                Given[cell] = solution[cell];
                Given[opposite] = solution[opposite];
                stays[opposite] = true;
            }
        }
    }

    /// <summary>Removes this many pairs, if the board can still be solved with singles alone. Otherwise nothing changes.</summary>
    private void TakeFirst(int count, int clues)
    {
        for (var place = 0; count > 0 && Clues > clues; place++)
        {
            var (cell, opposite) = (order[place], solution.Length - 1 - order[place]);
            if (Given[cell] == 0)
                continue;
            Given[cell] = Given[opposite] = 0;
            Clues -= cell == opposite ? 1 : 2;
            count--;
        }
        reader.Start(Given);
        reader.Singles();
        if (reader.Solved)
            return;
        solution.CopyTo(Given, 0);
        Clues = solution.Length;
    }

    /// <summary>Adds digits until there are this many, and the board can be solved with singles alone.</summary>
    public void Ease(int clues)
    {
        random.Mix(order.AsSpan());
        var solved = Grade(Reasoning.Singles) == Reasoning.Singles;
        foreach (var cell in order)
        {
            if (solved)
                break;
            if (int.IsPow2(reader.Marks[cell]))
                continue;
            GiveBack(cell);
            solved = Grade(Reasoning.Singles) == Reasoning.Singles;
        }
        foreach (var cell in order)
        {
            if (Clues >= clues)
                break;
            GiveBack(cell);
        }
    }

    private void GiveBack(int cell)
    {
        var opposite = solution.Length - 1 - cell;
        Clues += (Given[cell] == 0 ? 1 : 0) + (Given[opposite] == 0 && opposite != cell ? 1 : 0);
        Given[cell] = solution[cell];
        Given[opposite] = solution[opposite];
    }

    /// <summary>The kind of reasoning that the board requires, up to a limit.</summary>
    public Reasoning Grade(Reasoning limit)
    {
        reader.Start(Given);
        return reader.Solve(limit);
    }

    /// <summary>How many passes over the whole board the last grading took.</summary>
    public int Rounds => reader.Rounds;
}
