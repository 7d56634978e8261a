/*
 * Builds crossword-like layouts by trial: each attempt fills a new Table, and the outer Lay scores
 * the result and keeps the best. Within a table, Places lists where a word may go, and Put writes
 * the chosen place to the board, the list and the bounds, which the checks for the next word read.
 * A table is never cleared, so it serves one attempt only. The attempts share one random source,
 * which is what makes them differ.
 */
using Gridwise.Rules;

namespace Gridwise.Press.Words;

/// <summary>Arranges words so that each crosses another, and none are directly beside each other.</summary>
public static class WordLayout
{
    /// <summary>Returns the best of several random layouts: the one with the most words, then the most crossings, then the smallest size.
    /// It starts in the left column and the top row.</summary>
    /// <param name="words">The words in capitals, without blanks. The first is always used.</param>
    public static IReadOnlyList<PlacedWord> Lay(IReadOnlyList<string> words, int width, int height, SeededRandom random, int tries = 100)
    {
        IReadOnlyList<PlacedWord> best = [];
        var bestScore = int.MinValue;
        for (var attempt = 0; attempt < tries; attempt++)
        {
            var (laid, crossings) = new Table(width, height, random).Lay(words);
            // No word fitted the grid in either direction, or there were none. If that holds for
            // all attempts, the result is empty.
            if (laid.Count == 0)
                continue;
            var (left, top) = (laid.Min(word => word.X), laid.Min(word => word.Y));
            // A word outweighs 50 crossings, and a crossing 200 cells of area. Eight words with
            // nine crossings in 11 by 10 cells score 80,000 + 1,800 - 110 = 81,690. On a tie, the
            // earlier layout stays.
            var score = laid.Count * 10_000 + crossings * 200 - (laid.Max(word => word.Right) - left + 1) * (laid.Max(word => word.Bottom) - top + 1);
            if (score <= bestScore)
                continue;
            bestScore = score;
            best = [.. laid.Select(word => word with { X = word.X - left, Y = word.Y - top })];
        }
        return best;
    }

    /// <summary>A board of twice the grid's size, so that the first word can be placed in the middle.</summary>
    private sealed class Table(int width, int height, SeededRandom random)
    {
        private readonly int columns = width * 2 + 1;
        /// <summary>
        /// The first word always covers the middle column and row, and Fits limits the total
        /// extent, so no word leaves the board. With a width of 10, the columns are 0 to 20 and
        /// words stay within 1 to 19.
        /// </summary>
        private readonly char[] letters = new char[(width * 2 + 1) * (height * 2 + 1)];
        private readonly List<PlacedWord> laid = [];
        private int left = int.MaxValue;
        private int top = int.MaxValue;
        private int right;
        private int bottom;

        public (List<PlacedWord> Laid, int Crossings) Lay(IReadOnlyList<string> words)
        {
            string[] others = [.. words.Skip(1)];
            random.Mix<string>(others);
            List<string> waiting = [.. words.Take(1), .. others];
            var crossings = 0;
            for (var next = 0; next < waiting.Count; )
            {
                var word = waiting[next];
                if (Places(word) is { Count: > 0 } places)
                {
                    var (place, crossed) = places[random.Next(places.Count)];
                    Put(place);
                    crossings += crossed;
                    waiting.RemoveAt(next);
                    // Start again from the front, as the new word may offer a crossing to words
                    // that had none before. The loop ends after a full pass without a placement,
                    // and the words still waiting are left out.
                    next = 0;
                }
                else
                    next++;
            }
            return (laid, crossings);
        }

        private List<(PlacedWord Place, int Crossings)> Places(string word)
        {
            var places = new List<(PlacedWord, int)>();
            if (laid.Count == 0)
            {
                // The direction is only drawn if the word fits both ways. If it fits neither, the
                // list stays empty and the next word may start the layout.
                var across = word.Length <= width && (word.Length > height || random.Next(2) == 0);
                if (across || word.Length <= height)
                    places.Add((new(word, across ? width - word.Length / 2 : width, across ? height : height - word.Length / 2, across), 0));
                return places;
            }
            foreach (var other in laid)
            {
                for (var mine = 0; mine < word.Length; mine++)
                {
                    for (var its = 0; its < other.Word.Length; its++)
                    {
                        if (word[mine] != other.Word[its])
                            continue;
                        // The new word runs at right angles, with the shared letter on the same
                        // cell. If the other runs across from (5, 8), its letter 3 and my letter 2
                        // give a word down from (8, 6). A place that crosses two words is found
                        // once through each, so it is more likely to be drawn.
                        var place = other.Across
                            ? new PlacedWord(word, other.X + its, other.Y - mine, false)
                            : new PlacedWord(word, other.X - mine, other.Y + its, true);
                        if (Fits(place) && Crossings(place) is > 0 and var crossings)
                            places.Add((place, crossings));
                    }
                }
            }
            return places;
        }

        /// <summary>
        /// Checks the extent of all words including this one, not its position on the board. With a
        /// width of 10, columns 6 to 15 fit, but 6 to 16 don't.
        /// </summary>
        private bool Fits(PlacedWord place) =>
            Math.Max(place.Right, right) - Math.Min(place.X, left) < width && Math.Max(place.Bottom, bottom) - Math.Min(place.Y, top) < height;

        /// <summary>The number of words that a word crosses; 0 if it isn't allowed there.</summary>
        private int Crossings(PlacedWord place)
        {
            var (stepX, stepY) = place.Across ? (1, 0) : (0, 1);
            // The cells just before and after the word must be empty, or it would run on into
            // other letters.
            if (At(place.X - stepX, place.Y - stepY) != 0 || At(place.Right + stepX, place.Bottom + stepY) != 0)
                return 0;
            var crossings = 0;
            for (var letter = 0; letter < place.Word.Length; letter++)
            {
                var (x, y) = (place.X + letter * stepX, place.Y + letter * stepY);
                // A matching letter counts as a crossing, and its sides aren't checked, as the
                // crossed word has letters there. An empty cell needs both sides empty, or the
                // word would touch a neighbour.
                if (At(x, y) == place.Word[letter])
                    crossings++;
                else if (At(x, y) != 0 || At(x - stepY, y - stepX) != 0 || At(x + stepY, y + stepX) != 0)
                    return 0;
            }
            return crossings;
        }

        /// <summary>
        /// Cells outside the board read as empty, so callers can look past the edge.
        /// </summary>
        private char At(int x, int y) => x < 0 || y < 0 || x >= columns || y >= letters.Length / columns ? '\0' : letters[y * columns + x];

        private void Put(PlacedWord place)
        {
            for (var letter = 0; letter < place.Word.Length; letter++)
            {
                letters[(place.Y + (place.Across ? 0 : letter)) * columns + place.X + (place.Across ? letter : 0)] = place.Word[letter];
            }
            laid.Add(place);
            // Fits relies on these bounds covering every word laid so far.
            left = Math.Min(left, place.X);
            top = Math.Min(top, place.Y);
            right = Math.Max(right, place.Right);
            bottom = Math.Max(bottom, place.Bottom);
        }
    }
}
