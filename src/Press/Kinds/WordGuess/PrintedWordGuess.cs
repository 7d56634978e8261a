using Gridwise.Press.Words;
using Gridwise.Rules;
using Gridwise.Rules.Words;

namespace Gridwise.Press.Kinds.WordGuess;

/// <summary>A common word to guess, taken from the crosswords' answers. Special issues use a separate part of them.</summary>
public sealed class PrintedWordGuess : CardKind<ClueAnswer>
{
    private const int PerMonth = 5;

    /// <summary>The hardness of words on the hardest pages, and how close a word's hardness has to be to its page's.</summary>
    private const double Hardest = 0.6;
    private const double Near = 0.25;

    private const string Common = "ETAOINSRLDHCU";
    private const string Odd = "JQXZVKWY";

    private static readonly CachedData<Dictionary<int, Deck<ClueAnswer>>> decks = new(static () =>
        WordStock
            .Answers.Where(static answer => !answer.IsPhrase && IsGuessable(answer.Letters))
            .GroupBy(static answer => answer.Letters.Length)
            .ToDictionary(
                static words => words.Key,
                static words => new Deck<ClueAnswer>($"hidden words {words.Key}", words, static word => word.Letters, PerMonth, words.Key)
            )
    );

    public override PuzzleType Type => PuzzleType.WordGuess;

    public override IReadOnlyList<PrintedSize> Sizes { get; } = [new(0, 4), new(0, 5), new(1, 6), new(2, 7), new(2, 8)];

    public override string Stock => WordStock.AnswersName;

    protected override Deck<ClueAnswer> DeckOf(PrintedSize size) => decks.Value[size.Side];

    protected override bool Suits(ClueAnswer word, PrintedSize size, double demand) => Math.Abs(Hardness(word.Letters) - Hardest * demand) < Near;

    protected override bool IsFor(ClueAnswer word, int month, bool isSpecial) => AnswerSeason.IsFor(word, month, isSpecial);

    protected override PrintedPuzzle Print(ClueAnswer answer, PrintedSize size, PrintContext desk)
    {
        var word = answer.Letters;
        return new([new("Word", word), new("Length", (long)word.Length)], "", Hardness(word))
        {
            Describe = () => new() { ["size"] = word.Length, ["solution"] = word },
        };
    }

    /// <summary>An everyday word, but no plural and no verb form, as players don't try those first.</summary>
    private static bool IsGuessable(string word) =>
        Lexicon.Contains(word, WordRank.Everyday)
        && !(word.EndsWith('S') && !word.EndsWith("SS"))
        && !word.EndsWith("ED")
        && !word.EndsWith("ING")
        && !word.EndsWith("ER");

    /// <summary>Rare letters and repeated ones are the hardest to find.</summary>
    private static double Hardness(string word)
    {
        var (odd, common, letters) = (0, 0, 0);
        foreach (var letter in word)
        {
            if (Odd.Contains(letter))
                odd++;
            if ((letters >> letter - 'A' & 1) == 0 && Common.Contains(letter))
                common++;
            letters |= 1 << letter - 'A';
        }
        var twice = word.Length - int.PopCount(letters);
        return Math.Clamp(0.55 + odd * 0.25 + twice * 0.2 - 0.12 * common, 0, 1);
    }
}
