using Gridwise.Rules.Words;

namespace Gridwise.Effort.Readers;

/// <summary>Words to be found, of which some letters are known.
/// The effort for a word increases with the number of words that fit, and with the number of unknown letters.
/// Clues are ignored, as they are the same at each level.</summary>
/// <param name="solution">The letter of each square; or of each number, if all squares with the same number share a letter.</param>
/// <param name="known">Whether each letter is given.</param>
/// <param name="words">The squares of each word.</param>
/// <param name="allows">Whether a word can be written there with the available letters.</param>
/// <param name="stock">The remaining letters for all words together, each of which can be used once; null if there is no limit.</param>
public sealed class Wording(string solution, bool[] known, IReadOnlyList<int[]> words, Func<int, string, bool> allows, string? stock = null) : Riddle
{
    /// <summary>Always continues with the word for which the fewest words fit.</summary>
    public override double Attentive() => Solve(static fitting => fitting.Index().MinBy(static word => word.Item).Index);

    /// <summary>Solves the words in order.</summary>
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
                if (seen[square])
                    continue;
                seen[square] = true;
                left?.Remove(solution[square]);
                foreach (var other in open)
                    if (left is not null || words[other].Contains(square))
                        fits[other] = 0;
            }
        }
        return looks;
    }

    /// <summary>The number of words that fit, including the correct one.</summary>
    private int Fit(int word, bool[] seen, List<char>? left)
    {
        var squares = words[word];
        var count = 0;
        foreach (var candidate in Lexicon.OfLength(squares.Length, WordRank.Common))
            if (Fits(candidate))
                count++;
        return Math.Max(1, count);

        bool Fits(string candidate)
        {
            for (var place = 0; place < squares.Length; place++)
            {
                var square = squares[place];
                if (seen[square] ? candidate[place] != solution[square] : left?.Contains(candidate[place]) == false)
                    return false;
                // A square or number always has the same letter. If letters are limited, different squares can't share one, either.
                for (var before = 0; before < place; before++)
                    if (squares[before] == square && candidate[before] != candidate[place])
                        return false;
            }
            return allows(word, candidate);
        }
    }
}
