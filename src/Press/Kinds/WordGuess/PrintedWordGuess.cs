using Gridwise.Press.Words;
using Gridwise.Rules;
using Gridwise.Rules.Words;

namespace Gridwise.Press.Kinds.WordGuess;

/// <summary>A hidden word that everybody knows, from the answers of the crosswords.</summary>
public sealed class PrintedWordGuess : PrintedKind
{
    /// <summary>About how many words of one length a month takes.</summary>
    private const int PerMonth = 5;

    /// <summary>How many of the next words are compared for the one that fits the page's demand.</summary>
    private const int Choice = 4;

    private const string Common = "ETAOINSRLDHCU", Odd = "JQXZVKWY";

    private static readonly LaidOut<Dictionary<int, Deck<ClueAnswer>>> decks = new(() => WordStock.Answers
        .Where(answer => !answer.IsPhrase && IsGuessable(answer.Letters))
        .GroupBy(answer => answer.Letters.Length)
        .ToDictionary(words => words.Key, words => new Deck<ClueAnswer>($"hidden words {words.Key}", words, word => word.Letters, PerMonth * Choice, words.Key)));

    public override PuzzleType Type => PuzzleType.WordGuess;

    public override IReadOnlyList<PrintedSize> Sizes { get; } = [new(0, 4), new(0, 5), new(1, 6), new(2, 7), new(2, 8)];

    public override string Stock => WordStock.AnswersName;

    public override PrintedPuzzle Print(PrintedSize size, PrintDesk desk)
    {
        var deck = decks.Value[size.Side];
        var season = new AnswerSeason(desk);
        var word = desk.From(deck).Select(card => deck[card]).Where(answer => season.IsFresh(answer) && desk.TimesPrinted(answer.Letters) == 0).Take(Choice)
            .DefaultIfEmpty(deck[desk.Random.Next(deck.Count)]).Select(static answer => answer.Letters).MinBy(word => Math.Abs(Hardness(word) - desk.Demand))!;
        desk.Note(word);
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
