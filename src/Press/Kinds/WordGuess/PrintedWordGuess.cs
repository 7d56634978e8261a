using Gridwise.Press.Words;
using Gridwise.Rules;
using Gridwise.Rules.Words;

namespace Gridwise.Press.Kinds.WordGuess;

/// <summary>A hidden word that everybody knows, from the answers of the crosswords. Special issues have a part of them for themselves.</summary>
public sealed class PrintedWordGuess : CardKind<ClueAnswer>
{
    private const int PerMonth = 5;

    /// <summary>How hard the words of the most demanding page are, and how far one may be from what its page wants.</summary>
    private const double Hardest = 0.6, Near = 0.25;

    private const string Common = "ETAOINSRLDHCU", Odd = "JQXZVKWY";

    private static readonly LaidOut<Dictionary<int, Deck<ClueAnswer>>> decks = new(static () => WordStock.Answers
        .Where(static answer => !answer.IsPhrase && IsGuessable(answer.Letters))
        .GroupBy(static answer => answer.Letters.Length)
        .ToDictionary(static words => words.Key, static words => new Deck<ClueAnswer>($"hidden words {words.Key}", words, static word => word.Letters, PerMonth, words.Key)));

    public override PuzzleType Type => PuzzleType.WordGuess;

    public override IReadOnlyList<PrintedSize> Sizes { get; } = [new(0, 4), new(0, 5), new(1, 6), new(2, 7), new(2, 8)];

    public override string Stock => WordStock.AnswersName;

    protected override Deck<ClueAnswer> DeckOf(PrintedSize size) => decks.Value[size.Side];

    protected override bool Suits(ClueAnswer word, PrintedSize size, double demand) => Math.Abs(Hardness(word.Letters) - Hardest * demand) < Near;

    protected override bool IsFor(ClueAnswer word, int month, bool isSpecial) => AnswerSeason.IsFor(word, month, isSpecial);

    protected override PrintedPuzzle Print(ClueAnswer answer, PrintedSize size, PrintDesk desk)
    {
        var word = answer.Letters;
        return new([new("Word", word), new("Length", (long)word.Length)], "", Hardness(word))
        {
            Describe = () => new() { ["size"] = word.Length, ["solution"] = word },
        };
    }

    /// <summary>An everyday word, but no plural and no form of a verb: nobody tries those first.</summary>
    private static bool IsGuessable(string word) =>
        Lexicon.Contains(word, WordRank.Everyday) && !(word.EndsWith('S') && !word.EndsWith("SS")) && !word.EndsWith("ED") && !word.EndsWith("ING") && !word.EndsWith("ER");

    /// <summary>Odd letters, and those that come twice, are found last.</summary>
    private static double Hardness(string word)
    {
        var (odd, common, letters) = (0, 0, 0);
        foreach (var letter in word)
        {
            if (Odd.Contains(letter)) odd++;
            if ((letters >> letter - 'A' & 1) == 0 && Common.Contains(letter)) common++;
            letters |= 1 << letter - 'A';
        }
        var twice = word.Length - int.PopCount(letters);
        return Math.Clamp(0.55 + odd * 0.25 + twice * 0.2 - 0.12 * common, 0, 1);
    }
}
