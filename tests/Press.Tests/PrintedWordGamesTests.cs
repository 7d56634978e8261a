/*
 * Prints word puzzles from fixed seeds and checks the boards through their described fields,
 * mostly without relying on the printed solution to be the only one. The codeword, cross-out and
 * linked words tests turn a board into runs of cells and pass them to a recursive counter, which
 * must find exactly one solution. Solutions works with Fits, Placings with Rest, and Choices goes
 * cell by cell. Each counter copies its board before it writes, so sibling branches don't disturb
 * each other. The other tests check clues, repeated answers and how much the easier levels reveal.
 */
using Gridwise.Press.Kinds;
using Gridwise.Press.Kinds.Codeword;
using Gridwise.Press.Kinds.CrossOut;
using Gridwise.Press.Kinds.Crossword;
using Gridwise.Press.Kinds.LinkWords;
using Gridwise.Press.Kinds.OneClue;
using Gridwise.Press.Words;
using Gridwise.Rules;
using Gridwise.Rules.LinkWords;
using Gridwise.Rules.OneClue;
using Gridwise.Rules.Words;

namespace Gridwise.Press.Tests;

public class PrintedWordGamesTests
{
    /// <summary>The search fails if a run has this many candidates left.</summary>
    private const int Most = 400;

    public static TheoryData<PrintedKind> Crosswords => [new PrintedDiamond(), new PrintedCrossword(), new PrintedChallenger()];

    [Theory, MemberData(nameof(Crosswords))]
    public void A_month_of_crosswords_repeats_no_answer_and_grows_sharper_towards_Sunday(PrintedKind kind)
    {
        // One context serves all 20 puzzles, and only its random source and demand are replaced
        // between them. The check for repeated answers covers the whole series.
        var desk = new PrintContext(3);
        var answers = WordStock.Answers.ToDictionary(static answer => answer.Letters);
        var seen = new HashSet<string>();
        var (repeated, sharp) = (0, new int[2]);
        for (var puzzle = 0; puzzle < 20; puzzle++)
        {
            (desk.Random, desk.Demand) = (new(puzzle), puzzle % 2);
            var board = kind.Print(kind.Sizes[0], desk).Describe();
            var (side, letters) = ((int)board["size"]!, (string)board["solution"]!);
            // Each run takes three fields, with the length text second and the clue third, so run
            // 2 has its clue in field 2 * 3 + 2 = 8. This needs the clues, across before down, in
            // the order in which WordRun.Find returns the runs.
            var clues = $"{board["across"]}|{board["down"]}".Split('|');
            var runs = WordRun.Find(side, side, cell => char.IsAsciiLetterUpper(letters[cell]));
            string[] words = [.. runs.Select(run => string.Concat(run.Cells.Select(cell => letters[cell])))];
            foreach (var (place, run) in runs.Index())
            {
                // No answer may be contained in another one or in its clue.
                Assert.DoesNotContain(words, other => other.Length > words[place].Length && words[place].Length > 3 && other.Contains(words[place]));
                Assert.Empty(
                    clues[place * 3 + 2].ToUpperInvariant().Split(' ', ',', '.', '-', '?', '!', '"').Intersect(words.Where((_, other) => other != place))
                );
                // Every run holds a known answer, with its length and one of its clues.
                var answer = answers[words[place]];
                Assert.Equal(answer.LengthText, clues[place * 3 + 1]);
                Assert.Contains(clues[place * 3 + 2], answer.Clues);
                // Whether a clue is sharp depends on its position in the answer's list of clues,
                // so the printed text is first turned back into its index.
                if (ClueAnswer.IsSharp(answer.Clues.Index().First(clue => clue.Item == clues[place * 3 + 2]).Index))
                    sharp[puzzle % 2]++;
                if (!seen.Add(answer.Letters))
                    repeated++;
            }
        }
        // A few repeats are allowed: one for every 50 different answers, rounded down. With 430
        // different answers, 8 repeats pass and 9 fail.
        Assert.InRange(repeated, 0, seen.Count / 50);
        Assert.True(sharp[1] > 10 * sharp[0], $"{sharp[0]} sharp clues on Mondays, {sharp[1]} on Sundays");
    }

    [Theory]
    [InlineData(9)]
    [InlineData(11)]
    [InlineData(13)]
    public void A_codeword_fits_one_set_of_words_alone(int side)
    {
        var kind = new PrintedCodeword();
        for (var seed = 0; seed < 4; seed++)
        {
            var board = kind.Print(kind.Sizes.First(size => size.Side == side), PrintContext.ForOne(seed, seed / 3.0)).Describe();
            var (solution, numbers) = ((string)board["solution"]!, ((string)board["numbers"]!).Split(' '));
            Assert.True(side == 9 || solution.Where(char.IsAsciiLetterUpper).Distinct().Count() == 26);
            var words = WordRun
                .Find(side, side, cell => solution[cell] != '#')
                .Select(run => run.Cells.Select(cell => int.Parse(numbers[cell])).ToArray())
                .ToList();
            // The index is the number printed in a cell, so 27 places let the numbers 1 to 26 be
            // used directly. A zero character means that the number has no letter yet.
            var code = new char[27];
            // A given letter gets its number from the first cell that holds it in the solution.
            foreach (var letter in (string)board["given"]!)
                code[int.Parse(numbers[solution.IndexOf(letter)])] = letter;
            Assert.Equal(1, Solutions(words, code));
        }
    }

    [Theory]
    [InlineData(5)]
    [InlineData(6)]
    [InlineData(7)]
    public void One_choice_of_letters_alone_makes_words_of_a_cross_out(int side)
    {
        var kind = new PrintedCrossOut();
        for (var seed = 0; seed < 10; seed++)
        {
            var board = kind.Print(kind.Sizes.First(size => size.Side == side), PrintContext.ForOne(seed, seed / 9.0)).Describe();
            // Each entry holds the letters to choose from in one cell, and an empty entry is a
            // cell without letters.
            var cells = ((string)board["given"]!).ToUpperInvariant().Split(',');
            var words = WordRun.Find(side, side, cell => cells[cell].Length > 0);
            Assert.All(words, static word => Assert.InRange(word.Cells.Count, 4, 7));
            Assert.Equal(1, Choices(cells, words, 0));
        }
    }

    [Fact]
    public void Each_easier_level_of_linked_words_reveals_more()
    {
        var kind = new PrintedLinkWords();
        for (var seed = 0; seed < 60; seed++)
        {
            var board = kind.Print(kind.Sizes[0], PrintContext.ForOne(seed, seed % 8 / 7.0)).Describe();
            var (given, width) = ((string)board["given"]!, (int)board["size"]!);
            var words = WordRun.Find(width, given.Length / width, cell => given[cell] != ' ');
            var (easy, medium, hard) = (Left(PuzzleDifficulty.Easy), Left(PuzzleDifficulty.Medium), Left(PuzzleDifficulty.Hard));
            Assert.True(easy < medium && medium < hard, $"Two levels of board {seed} are the same.");

            // Counts the capitals that the level still hides. The capitals are the letters to
            // place, and the small letters are printed on the board for every level.
            int Left(PuzzleDifficulty level) =>
                given
                    .Index()
                    .Count(cell =>
                        char.IsAsciiLetterUpper(cell.Item)
                        && !LinkWordsReveal.IsGiven(level, cell.Index, [.. words.Where(word => word.Cells.Contains(cell.Index))])
                    );
        }
    }

    [Fact]
    public void The_letters_of_linked_words_fit_in_one_way_alone()
    {
        var kind = new PrintedLinkWords();
        for (var seed = 0; seed < 8; seed++)
        {
            var board = kind.Print(kind.Sizes[0], PrintContext.ForOne(seed, seed / 7.0)).Describe();
            var (given, width) = ((string)board["given"]!, (int)board["size"]!);
            // Sorting both sides compares them as collections, so a letter that is needed twice
            // must also be supplied twice.
            Assert.Equal(given.Where(char.IsAsciiLetterUpper).Order(), ((string)board["letters"]!).Order());
            var words = WordRun.Find(width, given.Length / width, cell => given[cell] != ' ');
            // Small letters start as fixed capitals and all other cells as zero, which means open.
            // Spaces become zero too, but no run contains them.
            Assert.Equal(
                1,
                Placings(
                    [.. words],
                    [.. given.Select(static letter => char.IsAsciiLetterLower(letter) ? char.ToUpperInvariant(letter) : '\0')],
                    (string)board["letters"]!
                )
            );
        }
    }

    [Fact]
    public void Every_answer_of_one_clue_keeps_a_letter_that_no_easier_start_gives_away()
    {
        var kind = new PrintedOneClue();
        for (var seed = 0; seed < 40; seed++)
        {
            var answers = OneClueContent.Read(
                (byte[])kind.Print(kind.Sizes[0], PrintContext.ForOne(seed, seed / 39.0)).Columns.Single(static column => column.Key == "Grid").Value!
            )!;
            Assert.InRange(answers.Count, 5, 10);
            var words = answers.Select(static answer => answer.RunIn(OneClueContent.LargestSide)).ToArray();
            // A crossing cell belongs to two answers and a start cell may be revealed, so neither
            // counts. Each answer needs at least one cell that is its own and starts no answer.
            Assert.All(words, word =>
                Assert.Contains(word.Cells, cell => words.Count(other => other.Cells.Contains(cell)) == 1 && words.All(other => other.Start != cell))
            );
        }
    }

    /// <summary>Counts the solutions: tries all words on the run with the fewest candidates, using only the letters not yet placed.</summary>
    private static int Placings(List<WordRun> words, char[] cells, string waiting)
    {
        if (words.Count == 0)
            return 1;
        // Branching on a single run at each level counts every full board once. If that run has no
        // candidate, the loop below is skipped and the branch adds 0.
        var (word, fits) = words
            .Select(word => (word, Fits: WordStock.Dictionary.OfLength(word.Cells.Count).Where(text => Rest(word, text, cells, waiting) is not null).ToArray()))
            .MinBy(static entry => entry.Fits.Length);
        var count = 0;
        foreach (var text in fits)
        {
            char[] next = [.. cells];
            for (var place = 0; place < text.Length; place++)
                next[word.Cells[place]] = text[place];
            // Rest gets the cells from before the word was placed. With the new cells it would
            // find every letter already there and take none from the waiting ones.
            count += Placings([.. words.Where(other => other != word)], next, Rest(word, text, cells, waiting)!);
        }
        return count;
    }

    /// <summary>Returns the letters left after the word is placed, or null if it doesn't fit.</summary>
    private static string? Rest(WordRun word, string text, char[] cells, string waiting)
    {
        for (var place = 0; place < text.Length; place++)
        {
            var there = cells[word.Cells[place]];
            if (there != 0 && there != text[place])
                return null;
        }
        // Only open cells use up a letter, one copy each. If TREE is placed where the T already
        // stands and EREA is waiting, then R, E and E are taken and A is left. An empty result
        // still means that the word fits.
        for (var place = 0; place < text.Length; place++)
        {
            if (cells[word.Cells[place]] != 0)
                continue;
            var at = waiting.IndexOf(text[place]);
            if (at < 0)
                return null;
            waiting = waiting.Remove(at, 1);
        }
        return waiting;
    }

    /// <summary>Counts the solutions by deciding cell by cell, and checks each word when its last cell is filled.</summary>
    private static int Choices(string[] cells, IReadOnlyList<WordRun> words, int cell)
    {
        if (cell == cells.Length)
            return 1;
        var count = 0;
        foreach (var letter in cells[cell].Length == 0 ? [""] : cells[cell].Select(static letter => letter.ToString()))
        {
            string[] next = [.. cells];
            next[cell] = letter;
            // Cells are decided in index order, so a run is complete when its last cell is
            // reached, across or down. This needs the cells of a run in ascending order. Where no
            // run ends, the check passes and the search goes on.
            if (words.Where(word => word.Cells[^1] == cell).All(word => Lexicon.Contains(string.Concat(word.Cells.Select(place => next[place])))))
                count += Choices(next, words, cell + 1);
        }
        return count;
    }

    /// <summary>Counts the solutions by trying all words on the run with the fewest candidates, recursively.</summary>
    private static int Solutions(List<int[]> words, char[] code)
    {
        if (words.Count == 0)
            return 1;
        // Take stops the listing at the limit, so a run that reaches it fails the assertion below
        // instead of starting a huge search.
        var (word, fits) = words
            .Select(word => (word, Fits: Lexicon.OfLength(word.Length).Where(text => Fits(word, text, code)).Take(Most).ToArray()))
            .MinBy(entry => entry.Fits.Length);
        Assert.InRange(fits.Length, 0, Most - 1);
        // Arrays are compared by reference, so another run with the same numbers stays in the
        // list.
        List<int[]> others = [.. words.Where(other => other != word)];
        var count = 0;
        foreach (var text in fits)
        {
            var next = (char[])code.Clone();
            for (var place = 0; place < word.Length; place++)
                next[word[place]] = text[place];
            count += Solutions(others, next);
            // Two solutions already prove that the board is ambiguous, so a result above 1 isn't a
            // full count.
            if (count > 1)
                break;
        }
        return count;
    }

    /// <summary>
    /// Checks a word against the code in both directions: a known number must keep its letter, and
    /// a new number can't take a letter that is in use. The inner loop covers numbers that are new
    /// within this word, which the code doesn't show yet. The numbers 5 8 5 accept DAD but not DAB,
    /// and 5 8 9 reject DAD.
    /// </summary>
    private static bool Fits(int[] word, string text, char[] code)
    {
        for (var place = 0; place < word.Length; place++)
        {
            var known = code[word[place]];
            if (known != 0 ? known != text[place] : Array.IndexOf(code, text[place]) >= 0)
                return false;
            for (var other = 0; other < place; other++)
                if (word[other] == word[place] != (text[other] == text[place]))
                    return false;
        }
        return true;
    }
}
