/*
 * Tests two ways to make words cross. The weave fills a fixed pattern of runs from a word index,
 * and the tests compare its count of fillings with ones worked out by hand. The layout places
 * words freely, and its test draws them into a grid and reads that grid back.
 */
using Gridwise.Press.Words;
using Gridwise.Rules;
using Gridwise.Rules.Words;

namespace Gridwise.Press.Tests;

public class WordWeaveTests
{
    // Four words of three letters around a hole.
    private static readonly IReadOnlyList<WordRun> ring = WordRun.Find(3, 3, cell => cell != 4);

    [Fact]
    public void Words_cross_where_their_letters_meet()
    {
        // CAT or COD must start at the top left, as no other word begins with a letter that fits
        // both ways on. T then leads to TEN and D to DEN, and both end in the N of the last
        // corner.
        var index = new WordIndex(["CAT", "COD", "TEN", "DEN", "ONE"]);
        var weave = new WordWeave(index, ring, 9);
        Assert.Equal([true, true, false, false], ring.Select(run => run.Across));
        // Both CAT and COD fit across the top and down the left.
        Assert.Equal(4, weave.Count(_ => WordWeave.AnyLetter, 9));
        // The mask holds the letters allowed in a cell, with bit 0 for A. An A in the middle of
        // the top row leaves only CAT there, with two choices down the left; a B fits no word.
        Assert.Equal(2, weave.Count(cell => cell == 1 ? 1u : WordWeave.AnyLetter, 9));
        Assert.Equal(0, weave.Count(cell => cell == 1 ? 2u : WordWeave.AnyLetter, 9));
        // Count allows a word to stand twice, but Fill doesn't, so only the two fillings with four
        // different words remain.
        var words = weave.Fill(new SeededRandom(1));
        Assert.Equal(["CAT", "COD", "DEN", "TEN"], words!.Select(word => index.Words[word]).Order());
    }

    [Fact]
    public void No_word_stands_twice_in_a_filling()
    {
        // Each word would fit on its own.
        Assert.Null(new WordWeave(new(["TOT", "TAT"]), ring, 9).Fill(new SeededRandom(1)));
        // Both words start and end with T, so each of the four runs can take either: 2 × 2 × 2 × 2
        // = 16, well below the limit of 99.
        Assert.Equal(16, new WordWeave(new(["TOT", "TAT"]), ring, 9).Count(_ => WordWeave.AnyLetter, 99));
    }
}

public class WordLayoutTests
{
    [Fact]
    public void Laid_words_cross_and_never_touch_side_by_side()
    {
        for (var seed = 0; seed < 50; seed++)
        {
            string[] words = [.. WordStock.Themes[seed].Words.Select(word => word.Replace(" ", "")).Where(word => word.Length is > 2 and <= 11).Take(9)];
            var laid = WordLayout.Lay(words, 11, 11, new SeededRandom(seed));
            Assert.True(laid.Count >= 5, $"{seed}: {string.Join(", ", words)} -> {string.Join(", ", laid)}");
            Assert.Equal((0, 0), (laid.Min(word => word.X), laid.Min(word => word.Y)));
            var grid = new char[121];
            foreach (var word in laid)
            {
                for (var place = 0; place < word.Word.Length; place++)
                {
                    // The grid is flat with 11 cells a row. The fourth letter of a word at X 2, Y
                    // 1 is cell 16 across, or cell 46 down.
                    ref var cell = ref grid[word.Across ? word.Y * 11 + word.X + place : (word.Y + place) * 11 + word.X];
                    Assert.True(cell == 0 || cell == word.Word[place]);
                    cell = word.Word[place];
                }
            }
            // The grid must contain the placed words and no others.
            var read = WordRun.Find(11, 11, cell => grid[cell] != 0).Select(run => string.Concat(run.Cells.Select(cell => grid[cell])));
            Assert.Equal(laid.Select(word => word.Word).Order(), read.Order());
        }
    }
}
