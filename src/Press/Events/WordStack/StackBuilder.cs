using Gridwise.Rules;
using Gridwise.Rules.Words;
using Gridwise.Rules.WordStack;

namespace Gridwise.Press.Events.WordStack;

/// <summary>Builds a stack of words that can be removed in any order. It works backwards: each word is inserted into the stack of the previous ones.</summary>
public sealed class StackBuilder(SeededRandom random)
{
    /// <summary>The maximum size that fits on the screen with large letters.</summary>
    public const int Width = 8;
    public const int Height = 6;

    /// <summary>The number of valid positions compared for each word. The one that hides the most words is used.</summary>
    private const int Choices = 8;

    /// <summary>Returns the cells of each word; null if no stack is possible.</summary>
    public (string Word, (int Column, int Row)[] Cells)[]? Build(IReadOnlyList<string> words)
    {
        // Each cell contains the index of its word, and that of the letter in the word.
        var stack = new List<List<(int Word, int Letter)>>();
        for (var word = 0; word < words.Count; word++)
        {
            string[] known = [.. words.Take(word + 1)];
            var places = Places(stack, word, words[word].Length).ToArray();
            random.Mix<Func<List<List<(int, int)>>>>(places);
            List<List<(int, int)>>? best = null;
            var (fewest, found) = (int.MaxValue, 0);
            foreach (var place in places)
            {
                var next = place();
                var letters = new LetterStack(next.Select(column => string.Concat(column.Select(cell => words[cell.Item1][cell.Item2]))));
                // The previous stack is what remains without this word, and was already checked.
                if (IsRude(letters) || !letters.AnyOrderClears(known))
                    continue;
                var open = known.Count(one => letters.Find(one).Any());
                if (open < fewest)
                    (best, fewest) = (next, open);
                if (++found == Choices)
                    break;
            }
            if (best is null)
                return null;
            stack = best;
        }
        var cells = words.Select(static word => new (int, int)[word.Length]).ToArray();
        for (var x = 0; x < stack.Count; x++)
        for (var y = 0; y < stack[x].Count; y++)
            cells[stack[x][y].Word][stack[x][y].Letter] = (x, y);
        return [.. words.Zip(cells)];
    }

    /// <summary>Whether no rude word can be read in any of the four directions, whichever words were removed before.</summary>
    public static bool StaysClean(LetterStack stack, IReadOnlyList<string> words) => stack.AnyOrderClears(words, static left =>
        {
            Span<char> lines = stackalloc char[2 * (Width + 1) * (Height + 1)];
            lines.Fill(' ');
            foreach (var (x, column) in left.Columns.Index())
                for (var y = 0; y < column.Length; y++)
                    lines[x * (Height + 1) + y] = lines[(Width + 1) * (Height + 1 + y) + x] = column[y];
            return !RudeWords.AreInEither(lines);
        });

    /// <summary>A quick check while building: only downwards and to the right.</summary>
    private static bool IsRude(LetterStack stack) =>
        stack.Columns.Any(static column => RudeWords.AreIn(string.Concat(column.Reverse())))
        || Enumerable.Range(0, stack.Height).Any(y => RudeWords.AreIn(string.Concat(stack.Columns.Select(column => y < column.Length ? column[y] : ' '))));

    /// <summary>All ways to insert a word: vertically or horizontally, forwards or backwards.</summary>
    private static IEnumerable<Func<List<List<(int, int)>>>> Places(List<List<(int Word, int Letter)>> stack, int word, int length)
    {
        foreach (var reversed in new[] { false, true })
        {
            (int, int)[] letters = [.. Enumerable.Range(0, length).Select(letter => (word, reversed ? length - 1 - letter : letter))];
            for (var x = 0; x < stack.Count; x++)
            for (var y = 0; y <= stack[x].Count && stack[x].Count + length <= Height; y++)
            {
                var (column, row) = (x, y);
                yield return () => Push(0, next => next[column].InsertRange(row, letters));
            }
            for (var x = 0; x <= stack.Count && stack.Count < Width && length <= Height; x++)
            {
                var column = x;
                yield return () => Push(0, next => next.Insert(column, [.. letters]));
            }
            // A word in the bottom row may extend beyond the stack on both sides.
            for (var x = -length; x <= stack.Count; x++)
            {
                var before = Math.Max(0, -x);
                if (Math.Max(stack.Count, x + length) + before > Width)
                    continue;
                for (var y = 0; y < Height; y++)
                {
                    var (row, first) = (y, x + before);
                    if (
                        !Enumerable
                            .Range(x, length)
                            .All(column => column >= 0 && column < stack.Count ? stack[column].Count >= row && stack[column].Count < Height : row == 0)
                    )
                        continue;
                    yield return () => Push(before, next =>
                        {
                            for (var i = 0; i < length; i++)
                            {
                                if (first + i == next.Count)
                                    next.Add([]);
                                next[first + i].Insert(row, letters[i]);
                            }
                        });
                }
            }
        }

        List<List<(int, int)>> Push(int before, Action<List<List<(int, int)>>> change)
        {
            List<List<(int, int)>> next =
            [
                .. Enumerable.Range(0, before).Select(static _ => new List<(int, int)>()),
                .. stack.Select(static column => column.ToList()),
            ];
            change(next);
            return next;
        }
    }
}
