/*
 * Plays printed word stacks to the end by brute force, to prove that no choice of word leads to a
 * dead end or brings up a rude word. The test lays the letters of a stack into a grid and hands it
 * to Clear, which takes out a word wherever it can be read, lets Fall close the gaps and calls
 * itself with the words that remain. One set of known positions serves the whole search of a
 * stack, and the next stack starts with an empty one.
 */
using Gridwise.Press.Events;
using Gridwise.Rules.Words;
using Gridwise.Rules.WordStack;

namespace Gridwise.Press.Tests;

public class WordStackTests
{
    /// <summary>Removes words from a plain grid, without the press's own solver.</summary>
    [Fact]
    public void A_printed_stack_can_be_taken_apart_in_any_order_and_is_never_rude()
    {
        StackPuzzle[] stacks = [.. Enumerable.Range(0, 40).Select(static number => PrintedWordStack.PrintStack(number, 3, 2))];
        foreach (var stack in stacks)
        {
            var grid = new char[stack.Width, stack.Height];
            foreach (var (word, cells) in stack.Words)
                for (var i = 0; i < word.Length; i++)
                {
                    Assert.Equal('\0', grid[cells[i].Column, cells[i].Row]);
                    grid[cells[i].Column, cells[i].Row] = word[i];
                }
            Clear(grid, [.. stack.Words.Select(static word => word.Word)], []);
        }
    }

    private static void Clear(char[,] grid, string[] words, HashSet<string> known)
    {
        // Grids of one stack have the same size, so the letters and the remaining words together
        // name a position. Different orders often meet in the same position, which needs only one
        // search.
        if (words.Length == 0 || !known.Add(string.Concat(grid.Cast<char>()) + string.Join(',', words)))
            return;
        Assert.False(RudeWords.AreInEither(Lines(grid)), Lines(grid));
        var ways = 0;
        foreach (var word in words)
            for (var x = 0; x < grid.GetLength(0); x++)
            for (var y = 0; y < grid.GetLength(1); y++)
                foreach (var (stepX, stepY) in new[] { (1, 0), (-1, 0), (0, 1), (0, -1) })
                {
                    var read = 0;
                    // The bounds are tested before the grid is read, because a word may run off
                    // any edge.
                    while (
                        read < word.Length
                        && x + read * stepX is var column
                        && y + read * stepY is var row
                        && column >= 0
                        && row >= 0
                        && column < grid.GetLength(0)
                        && row < grid.GetLength(1)
                        && grid[column, row] == word[read]
                    )
                        read++;
                    if (read < word.Length)
                        continue;
                    ways++;
                    // The other ways on from here still need this grid, so the word is cut from a
                    // copy.
                    var left = (char[,])grid.Clone();
                    for (var i = 0; i < word.Length; i++)
                        left[x + i * stepX, y + i * stepY] = '\0';
                    Clear(Fall(left), [.. words.Where(other => other != word)], known);
                }
        Assert.True(ways > 0, $"No way on with {string.Join(", ", words)}");
    }

    /// <summary>Returns all columns and rows as text, to search them for words.</summary>
    private static string Lines(char[,] grid)
    {
        var (columns, rows) = (Enumerable.Range(0, grid.GetLength(0)), Enumerable.Range(0, grid.GetLength(1)));
        return string.Join(
            ' ',
            columns.Select(x => string.Concat(rows.Select(y => grid[x, y]))).Concat(rows.Select(y => string.Concat(columns.Select(x => grid[x, y]))))
        );
    }

    /// <summary>
    /// Letters drop towards row 0 and columns close up towards column 0, both keeping their order.
    /// Columns of 2, 0 and 1 letters become columns of 2, 1 and 0.
    /// </summary>
    private static char[,] Fall(char[,] grid)
    {
        var fallen = new char[grid.GetLength(0), grid.GetLength(1)];
        var column = 0;
        for (var x = 0; x < grid.GetLength(0); x++)
        {
            var row = 0;
            for (var y = 0; y < grid.GetLength(1); y++)
                if (grid[x, y] != '\0')
                    fallen[column, row++] = grid[x, y];
            if (row > 0)
                column++;
        }
        return fallen;
    }
}
