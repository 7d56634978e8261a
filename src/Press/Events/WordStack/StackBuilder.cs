using Gridwise.Rules;
using Gridwise.Rules.Words;
using Gridwise.Rules.WordStack;

namespace Gridwise.Press.Events.WordStack;

/// <summary>Piles words up so that they can be found in any order. Each word is pushed into the stack of those before it, as if it were taken out in reverse.</summary>
public sealed class StackBuilder(SeededRandom random)
{
    /// <summary>What fits the screen with large letters.</summary>
    public const int Width = 8, Height = 6;

    /// <summary>Among so many good places for a word, the one is taken that hides most.</summary>
    private const int Choices = 8;

    /// <summary>The cells of each word, or null when they can't be piled up.</summary>
    public (string Word, (int Column, int Row)[] Cells)[]? Build(IReadOnlyList<string> words)
    {
        // A cell holds the number of its word, and of its letter in it.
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
                // A stack is only good if the one before it was: it is what remains without this word.
                if (IsRude(letters) || !letters.AnyOrderClears(known)) continue;
                var open = known.Count(one => letters.Find(one).Any());
                if (open < fewest) (best, fewest) = (next, open);
                if (++found == Choices) break;
            }
            if (best is null) return null;
            stack = best;
        }
        var cells = words.Select(static word => new (int, int)[word.Length]).ToArray();
        for (var x = 0; x < stack.Count; x++)
            for (var y = 0; y < stack[x].Count; y++) cells[stack[x][y].Word][stack[x][y].Letter] = (x, y);
        return [.. words.Zip(cells)];
    }

    /// <summary>Whether no rude word can be read in any of the four ways that words run, whatever was taken out before.</summary>
    public static bool StaysClean(LetterStack stack, IReadOnlyList<string> words) => stack.AnyOrderClears(words, static left =>
    {
        Span<char> lines = stackalloc char[2 * (Width + 1) * (Height + 1)];
        lines.Fill(' ');
        foreach (var (x, column) in left.Columns.Index())
            for (var y = 0; y < column.Length; y++) lines[x * (Height + 1) + y] = lines[(Width + 1) * (Height + 1 + y) + x] = column[y];
        return !RudeWords.AreInEither(lines);
    });

    /// <summary>A quick look while the words are piled up, as one reads: down, and to the right.</summary>
    private static bool IsRude(LetterStack stack) =>
        stack.Columns.Any(static column => RudeWords.AreIn(string.Concat(column.Reverse())))
        || Enumerable.Range(0, stack.Height).Any(y => RudeWords.AreIn(string.Concat(stack.Columns.Select(column => y < column.Length ? column[y] : ' '))));

    /// <summary>All ways to push a word in, upright or lying, forwards or backwards.</summary>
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
            // Lying on the floor it may reach beyond the others on either side.
            for (var x = -length; x <= stack.Count; x++)
            {
                var before = Math.Max(0, -x);
                if (Math.Max(stack.Count, x + length) + before > Width) continue;
                for (var y = 0; y < Height; y++)
                {
                    var (row, first) = (y, x + before);
                    if (!Enumerable.Range(x, length).All(column => column >= 0 && column < stack.Count ? stack[column].Count >= row && stack[column].Count < Height : row == 0)) continue;
                    yield return () => Push(before, next =>
                    {
                        for (var i = 0; i < length; i++)
                        {
                            if (first + i == next.Count) next.Add([]);
                            next[first + i].Insert(row, letters[i]);
                        }
                    });
                }
            }
        }

        List<List<(int, int)>> Push(int before, Action<List<List<(int, int)>>> change)
        {
            List<List<(int, int)>> next = [.. Enumerable.Range(0, before).Select(static _ => new List<(int, int)>()), .. stack.Select(static column => column.ToList())];
            change(next);
            return next;
        }
    }
}
