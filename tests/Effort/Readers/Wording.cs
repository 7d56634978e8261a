using Gridwise.Rules.Words;

namespace Gridwise.Effort.Readers;

/// <summary>Words to be found, of which some letters are known. A word takes the longer, the more others could stand in its place and the fewer of its letters are known; what its clue tells is the same at each level.</summary>
/// <param name="solution">The letter of each square, or of each number where all squares with one number share a letter.</param>
/// <param name="known">Those that are given.</param>
/// <param name="words">The squares of each word.</param>
/// <param name="allows">Whether a word could be written there, as far as the letters at hand go.</param>
/// <param name="stock">The letters that are left for all words together, each to be used once; null where they don't run out.</param>
public sealed class Wording(string solution, bool[] known, IReadOnlyList<int[]> words, Func<int, string, bool> allows, string? stock = null) : Riddle
{
    /// <summary>Always goes on where the fewest words fit.</summary>
    public override double Attentive() => Solve(static fitting => fitting.Index().MinBy(static word => word.Item).Index);

    /// <summary>Takes the words in their order.</summary>
    public override double Patient() => Solve(static _ => 0);

    private double Solve(Func<List<int>, int> choose)
    {
        var (seen, left, looks) = (known.ToArray(), stock?.ToList(), 0.0);
        var fits = new int[words.Count];
        while (Enumerable.Range(0, words.Count).Where(word => !words[word].All(square => seen[square])).ToList() is { Count: > 0 } open)
        {
            var fitting = open.ConvertAll(word => fits[word] > 0 ? fits[word] : fits[word] = Fit(word, seen, left));
            var word = open[choose(fitting)];
            looks += 1 + Math.Log2(fits[word]) + words[word].Average(square => seen[square] ? 0.0 : 1);
            foreach (var square in words[word])
            {
                if (seen[square]) continue;
                seen[square] = true;
                left?.Remove(solution[square]);
                foreach (var other in open)
                    if (left is not null || words[other].Contains(square)) fits[other] = 0;
            }
        }
        return looks;
    }

    /// <summary>How many words fit, the right one always among them.</summary>
    private int Fit(int word, bool[] seen, List<char>? left)
    {
        var squares = words[word];
        var count = 0;
        foreach (var candidate in Lexicon.OfLength(squares.Length, WordRank.Common))
            if (Fits(candidate)) count++;
        return Math.Max(1, count);

        bool Fits(string candidate)
        {
            for (var place = 0; place < squares.Length; place++)
            {
                var square = squares[place];
                if (seen[square] ? candidate[place] != solution[square] : left?.Contains(candidate[place]) == false) return false;
                // One square or number, one letter; where letters run out, also the other way around.
                for (var before = 0; before < place; before++)
                    if (squares[before] == square && candidate[before] != candidate[place]) return false;
            }
            return allows(word, candidate);
        }
    }
}
