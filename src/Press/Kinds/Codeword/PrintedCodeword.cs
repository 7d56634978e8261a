using Gridwise.Press.Words;
using Gridwise.Rules;
using Gridwise.Rules.Codeword;
using Gridwise.Rules.Words;

namespace Gridwise.Press.Kinds.Codeword;

/// <summary>A crossword without clues, in which numbers stand for letters. Two to four letters are given, and only one set of dictionary words fits.</summary>
public sealed class PrintedCodeword : CardKind<GridPattern>
{
    private const int Alphabet = CodewordContent.Letters;

    /// <summary>Grids of at least this size contain all 26 letters.</summary>
    private const int WholeAlphabet = 11;

    /// <summary>The least number of letters to find. The easy difficulty gives ten of them away.</summary>
    private const int FewestOpen = 14;

    /// <summary>How many choices of given letters are tried before the grid is filled with other words.</summary>
    private const int Choices = 12;

    /// <summary>How many fillings are tried before a grid is given up for lack of different letters.</summary>
    private const int Fillings = 60;

    /// <summary>How many fillings are compared. The one with the fewest words already used in this issue is printed.</summary>
    private const int Compared = 5;

    /// <summary>The cost of a word that is too rare for an easy page, or too common for a hard one.</summary>
    private const int Unsuited = 3;

    private static readonly CachedData<Stocks> stocks = new(() => new());

    public override PuzzleType Type => PuzzleType.Codeword;

    public override IReadOnlyList<PrintedSize> Sizes { get; } = [new(0, 9), new(1, 11), new(2, 13)];

    /// <summary>Shares its words with the crosswords.</summary>
    public override string Stock => WordStock.AnswersName;

    protected override Deck<GridPattern> DeckOf(PrintedSize size) => stocks.Value.Patterns[size.Side];

    protected override PrintedPuzzle? Print(GridPattern pattern, PrintedSize size, PrintContext desk)
    {
        var random = desk.Random;
        var season = new AnswerSeason(desk);
        // The harder the page, the more unusual words it has.
        var rare = 0.1 + 0.8 * desk.Demand;
        int[] costs =
        [
            .. WordStock.PlainAnswers.Select(
                (answer, place) => (stocks.Value.IsEveryday[place] == answer.IsAmong(rare) ? Unsuited : 0) + season.CostWithoutClue(answer)
            ),
        ];
        foreach (var most in AnswerSeason.Levels(desk.IsPressed).TakeLast(2))
        {
            if (Fill(pattern, size.Side < WholeAlphabet ? FewestOpen + GivenOf(desk.Demand) : Alphabet, costs, most, random) is not { } letters)
                continue;
            // Give each letter a number. Letters that don't occur come last.
            var order = Enumerable.Range(0, Alphabet).ToArray();
            random.Mix<int>(order);
            order = [.. order.OrderBy(letter => letters.Contains((char)('A' + letter)) ? 0 : 1)];
            var used = order.Count(letter => letters.Contains((char)('A' + letter)));
            for (var choice = 0; choice < Choices; choice++)
            {
                var given = Choose(letters, desk.Demand, random);
                if (!IsProved(pattern, letters, order, used, given))
                    continue;
                foreach (var run in pattern.Runs)
                    season.Note(string.Concat(run.Cells.Select(cell => letters[cell])));
                return Set(pattern, letters, order, used, given);
            }
        }
        return null;
    }

    /// <summary>Fills a grid with words that have at least this many different letters; null if that fails.</summary>
    private static string? Fill(GridPattern pattern, int wanted, int[] costs, int most, SeededRandom random)
    {
        var index = stocks.Value.Words;
        var weave = new WordWeave(index, pattern.Runs, pattern.Cells.Length, costs, most);
        var (best, least, found) = ((string?)null, int.MaxValue, 0);
        for (var tries = 0; tries < Fillings && found < Compared && least > 0; tries++)
        {
            if (weave.Fill(random, wanted < Alphabet ? 0 : WordWeave.AnyLetter) is not { } words)
                break;
            var letters = pattern.Fill(words.Select(word => index.Words[word]));
            if (letters.Where(char.IsAsciiLetterUpper).Distinct().Count() < wanted || pattern.ShowsRude(letters))
                continue;
            found++;
            // Repeated long words are more noticeable, so they cost more.
            var returning = words.Sum(word => costs[word] * index.Words[word].Length * index.Words[word].Length);
            if (returning < least)
                (best, least) = (letters, returning);
        }
        return best;
    }

    /// <summary>Chooses the given letters: four frequent ones on an easy page, two less frequent ones on a hard page. They are never all vowels.</summary>
    private static char[] Choose(string letters, double demand, SeededRandom random)
    {
        var counted = letters
            .Where(char.IsAsciiLetterUpper)
            .CountBy(letter => letter)
            .OrderByDescending(letter => letter.Value)
            .ThenBy(letter => letter.Key)
            .Select(letter => letter.Key)
            .ToArray();
        var count = GivenOf(demand);
        // The harder the page, the further they are from the most frequent letters.
        var from = (int)(demand * counted.Length / 3);
        while (true)
        {
            var chosen = counted.AsSpan(from, Math.Min(9, counted.Length - from)).ToArray();
            random.Mix<char>(chosen);
            if (chosen.Take(count).Any(letter => !"AEIOU".Contains(letter)))
                return chosen[..count];
        }
    }

    private static int GivenOf(double demand) => 4 - (int)Math.Round(2 * demand);

    private static bool IsProved(GridPattern pattern, string letters, int[] order, int used, char[] given)
    {
        var runs = pattern.Runs.Select(run => new WordRun(run.Across, [.. run.Cells.Select(cell => Array.IndexOf(order, letters[cell] - 'A'))])).ToArray();
        return new WordWeave(WordStock.Dictionary, runs, used).Count(
                number => given.Contains((char)('A' + order[number])) ? 1u << order[number] : WordWeave.AnyLetter,
                isCode: true
            ) == 1;
    }

    private PrintedPuzzle Set(GridPattern pattern, string letters, int[] order, int used, char[] given)
    {
        byte[] grid = [.. letters.Select(letter => char.IsAsciiLetterUpper(letter) ? (byte)(Array.IndexOf(order, letter - 'A') + 1) : CodewordContent.Block)];
        byte[] solution =
        [
            .. order.Select(
                (letter, number) =>
                    number >= used ? (byte)0
                    : given.Contains((char)('A' + letter)) ? (byte)(letter | CodewordContent.Given)
                    : (byte)letter
            ),
        ];
        var shown = (double)letters.Count(given.Contains) / letters.Count(char.IsAsciiLetterUpper);
        var hardness = Math.Clamp((0.27 - shown) / 0.22, 0, 1);
        return new([new("Width", (long)pattern.Width), new("Height", (long)pattern.Height), new("Solution", solution), new("Grid", grid)], "", hardness)
        {
            Describe = () =>
                new()
                {
                    ["size"] = pattern.Width,
                    ["solution"] = letters,
                    ["numbers"] = string.Join(
                        ' ',
                        grid.Select(number => number == CodewordContent.Block ? "#" : number.ToString(System.Globalization.CultureInfo.InvariantCulture))
                    ),
                    ["given"] = new string(given),
                },
        };
    }

    private sealed class Stocks
    {
        /// <summary>The words to fill a grid with: common ones only.</summary>
        public WordIndex Words { get; } = new(WordStock.PlainAnswers.Select(static answer => answer.Letters));

        /// <summary>For each of these words, whether it is an everyday one.</summary>
        public bool[] IsEveryday { get; } = [.. WordStock.PlainAnswers.Select(static answer => Lexicon.Contains(answer.Letters, WordRank.Everyday))];

        public Dictionary<int, Deck<GridPattern>> Patterns { get; } =
            WordStock
                .Patterns.Where(pattern => !pattern.HasShape)
                .GroupBy(pattern => pattern.Width)
                .ToDictionary(
                    patterns => patterns.Key,
                    patterns => new Deck<GridPattern>($"codewords {patterns.Key}", patterns, pattern => pattern.Cells, patterns.Count() / 4)
                );
    }
}
