/*
 * Checks the built-in answers, clues and themes against the limits that puzzles rely on, so that a
 * bad entry fails here and not on a page. It also pins how an answer's text is turned into the
 * letters for the grid and the length shown beside a clue.
 */
using Gridwise.Press.Words;
using Gridwise.Rules.Words;

namespace Gridwise.Press.Tests;

public class WordStockTests
{
    [Fact]
    public void Every_answer_stands_once_and_has_pairs_of_clues_that_fit_the_page()
    {
        Assert.Equal(WordStock.Answers.Count, WordStock.Answers.DistinctBy(answer => answer.Letters).Count());
        Assert.All(WordStock.Answers, answer =>
        {
            Assert.InRange(answer.Letters.Length, 3, 15);
            Assert.False(RudeWords.Contains(answer.Letters), answer.Text);
            // Repeated clues count once, so a copied clue can't make up a pair.
            Assert.Contains(answer.Clues.Distinct().Count(), new[] { 2, 4 });
            foreach (var clue in answer.Clues)
            {
                Assert.InRange(clue.Length, 3, 64);
                Assert.DoesNotContain(answer.Text, clue, StringComparison.Ordinal);
            }
        });
    }

    [Theory]
    [InlineData("ICE CREAM", "ICECREAM", "3,5")]
    [InlineData("TIC-TAC-TOE", "TICTACTOE", "3-3-3")]
    [InlineData("OSLO", "OSLO", "4")]
    public void The_length_says_how_an_answer_is_written(string text, string letters, string length)
    {
        // Spaces and hyphens are dropped from the letters but kept in the length: a space becomes
        // a comma and a hyphen stays, so TIC-TAC-TOE gives 3-3-3.
        var answer = new ClueAnswer(text);
        Assert.Equal((letters, length), (answer.Letters, answer.LengthText));
    }

    [Fact]
    public void Every_theme_has_enough_words_that_differ() => Assert.All(WordStock.Themes, theme =>
        {
            Assert.InRange(theme.Words.Count, 20, 45);
            Assert.Equal(theme.Words.Count, theme.Words.Distinct().Count());
        });
}
