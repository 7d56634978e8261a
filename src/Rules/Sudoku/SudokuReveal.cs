/*
 * Picks extra cells with random draws seeded by the puzzle's ID. Count looks up how many for a
 * size and difficulty, and Apply marks a given number in place, each round taking a digit that is
 * shown least often.
 */
namespace Gridwise.Rules.Sudoku;

/// <summary>Chooses the cells that are revealed at the easier difficulties, in addition to the given ones.</summary>
public static class SudokuReveal
{
    /// <summary>
    /// The first arm takes every other difficulty, so a later discard in third place means easy or
    /// medium.
    /// </summary>
    public static int Count(int side, bool killer, PuzzleDifficulty difficulty) =>
        (killer, side, difficulty) switch
        {
            (_, _, not (PuzzleDifficulty.Easy or PuzzleDifficulty.Medium)) => 0,
            (false, 4, _) => 0,
            (false, 6, _) => 1,
            (false, _, _) => 2,
            (true, 4, PuzzleDifficulty.Easy) => 1,
            (true, 4, _) => 2,
            (true, 6, _) => 4,
            (true, _, PuzzleDifficulty.Easy) => 10,
            (true, _, _) => 8,
        };

    /// <summary>Marks the revealed cells as given, in a grid that hasn't been started. They are always the same for a puzzle.</summary>
    public static void Apply(int puzzleID, int count, ReadOnlySpan<byte> solution, Span<ushort> words)
    {
        var random = new SeededRandom(puzzleID);
        Span<int> shown = stackalloc int[10];
        shown.Clear();
        for (var cell = 0; cell < words.Length; cell++)
            shown[NumberCell.Shown(words[cell], solution[cell])]++;

        var side = (int)Math.Sqrt(words.Length);
        Span<int> choice = stackalloc int[words.Length];
        for (; count > 0; count--)
        {
            var fewest = side;
            for (var digit = 1; digit <= side; digit++)
                fewest = Math.Min(fewest, shown[digit]);
            // A solved grid has each digit side times, so this minimum means nothing is left to
            // reveal.
            if (fewest == side)
                return;

            var length = 0;
            // The order matters: the same draw from a reordered list reveals other cells. If
            // digits 1 to 4 are shown 2, 1, 1 and 3 times, the list is 3, 2.
            for (var digit = side; digit > 0; digit--)
            {
                if (shown[digit] == fewest)
                    choice[length++] = digit;
            }
            var drawn = choice[random.Next(length)];

            length = 0;
            for (var cell = 0; cell < words.Length; cell++)
            {
                // A cell whose word isn't 0 is never overwritten.
                if (solution[cell] == drawn && words[cell] == 0)
                    choice[length++] = cell;
            }
            if (length == 0)
                return;
            words[choice[random.Next(length)]] = NumberCell.Fixed;
            shown[drawn]++;
        }
    }
}
