/*
 * Checks that two kinds of sliding puzzles have one reading. For sayings, every swap of two
 * different letters in a column must produce a new word that fails IsWord, with Read turning rows
 * into text. For word grids, Slide tries the surrounding letters cell by cell and drops a branch
 * as soon as a run can't begin a known word. Beginnings holds the prefixes for that check and is
 * built once, on first use.
 */
using Gridwise.Press.Kinds;
using Gridwise.Press.Kinds.QuoteSlide;
using Gridwise.Press.Kinds.WordSlide;
using Gridwise.Press.Words;
using Gridwise.Rules.Slides;
using Gridwise.Rules.Words;

namespace Gridwise.Press.Tests;

public class SlideTests
{
    /// <summary>Swapping two letters of a column must never give another readable saying.</summary>
    [Fact]
    public void A_year_of_sayings_comes_whole_and_reads_in_one_way()
    {
        var kind = new PrintedQuoteSlide();
        var desk = new PrintContext(2);
        var sayings = WordStock.Sayings.Select(static saying => saying.Text.ToUpperInvariant()).ToHashSet();
        var seen = new HashSet<string>();
        for (var puzzle = 0; puzzle < 200; puzzle++)
        {
            (desk.Random, desk.Demand) = (new(puzzle), puzzle % 5 / 4.0);
            string[] rows = [.. kind.Print(kind.Sizes[0], desk).Describe()["solution"]!.AsArray().Select(static row => (string)row!)];
            var text = Read(rows);
            Assert.Contains(text, sayings);
            Assert.True(seen.Add(text), $"{text} comes twice");
            for (var column = 0; column < 15; column++)
            for (var row = 1; row < rows.Length; row++)
            for (var other = 0; other < row; other++)
            {
                if (rows[row][column] == rows[other][column] || !char.IsLetter(rows[row][column]) || !char.IsLetter(rows[other][column]))
                    continue;
                var swapped = rows.Select(static line => line.ToCharArray()).ToArray();
                (swapped[row][column], swapped[other][column]) = (rows[other][column], rows[row][column]);
                // Only words that the swap created are judged, and one unreadable word among them
                // is enough. If the swap created no new word, the assertion fails too.
                Assert.Contains(Read([.. swapped.Select(static line => new string(line))]).Split(' ', '-').Except(text.Split(' ', '-')), word => !IsWord(word));
            }
        }
    }

    /// <summary>Finds the solutions by sliding letters, without the press's own solver.</summary>
    [Fact]
    public void The_letters_around_a_grid_make_its_words_in_one_way()
    {
        var kind = new PrintedWordSlide();
        for (var seed = 0; seed < 40; seed++)
        {
            var columns = kind.Print(kind.Sizes[0], PrintContext.ForOne(seed, seed % 3 / 2.0)).Columns;
            Assert.True(WordSlideContent.TryRead((string)columns[1].Value!, (int)(long)columns[0].Value!, out var grid));
            var words = WordRun.Find(grid.Width, grid.Height, grid.IsLetter);
            // A set is used because two equal letters can trade places and still give the same
            // board.
            var solutions = new HashSet<string>();
            // The squares start out with the solution, but this gives nothing away, because CanBe
            // reads no square beyond the one just filled.
            Slide(0, grid.Solution.ToUpperInvariant().ToCharArray(), new bool[grid.Letters.Count]);
            Assert.Equal([grid.Solution.ToUpperInvariant()], solutions);

            void Slide(int cell, char[] squares, bool[] isUsed)
            {
                while (cell < squares.Length && !grid.IsLetter(cell))
                    cell++;
                if (cell == squares.Length)
                {
                    solutions.Add(new(squares));
                    return;
                }
                for (var letter = 0; letter < isUsed.Length; letter++)
                {
                    if (isUsed[letter] || !grid.Leads(letter, cell))
                        continue;
                    squares[cell] = grid.Letters[letter].Capital;
                    isUsed[letter] = true;
                    if (words.All(word => !word.Cells.Contains(cell) || CanBe(word, cell, squares)))
                        Slide(cell + 1, squares, isUsed);
                    // Only the letter is released. The square can keep its old value, since the
                    // next letter overwrites it before it is read again.
                    isUsed[letter] = false;
                }
            }
        }

        // The search fills squares in reading order.
        static bool CanBe(WordRun word, int upTo, char[] squares)
        {
            var begun = string.Concat(word.Cells.Where(cell => cell <= upTo).Select(cell => squares[cell]));
            return Beginnings.Value[word.Cells.Count].Contains(begun);
        }
    }

    /// <summary>
    /// The index is the length of the whole word, from 0 to 6, so a run of 7 cells would be out of
    /// range. CAT adds C, CA and CAT to the set for length 3, so a full run passes only as a
    /// complete word.
    /// </summary>
    private static readonly Lazy<HashSet<string>[]> Beginnings = new(() =>
        [
            .. Enumerable
                .Range(0, 7)
                .Select(static length => Lexicon.OfLength(length).SelectMany(word => Enumerable.Range(1, length).Select(end => word[..end])).ToHashSet()),
        ]
    );

    /// <summary>
    /// An asterisk is a blank square, and the end of a row also ends a word. The rows TO*BE* and
    /// OR*NOT read as TO BE OR NOT.
    /// </summary>
    private static string Read(string[] rows) => string.Join(' ', string.Join('*', rows).Split('*', StringSplitOptions.RemoveEmptyEntries));

    private static bool IsWord(string word)
    {
        // Splits IT'S into IT and S, so that the stem is looked up and the ending is compared with
        // a short list. A stem of one letter must be A or I.
        var parts = word.Trim('.', ',', ';', ':', '!', '?').Split('\'');
        if (parts.Length > 1 && parts[1] is not ("S" or "T" or "D" or "M" or "RE" or "VE" or "LL" or ""))
            return false;
        return parts[0].Length == 1 ? "AI".Contains(parts[0]) : Lexicon.Contains(parts[0], WordRank.Common);
    }
}
