using Gridwise.Rules.Words;

namespace Gridwise.Rules.Tests;

public class WordTests
{
    [Theory]
    [InlineData("HOUSE", WordRank.Everyday)]
    [InlineData("OBOE", WordRank.Common)]
    [InlineData("CAFE", WordRank.Everyday)]
    [InlineData("COLOUR", WordRank.Known)]
    [InlineData("ABY", WordRank.Rare)]
    [InlineData("HOUSF", null)]
    [InlineData("", null)]
    public void The_lexicon_tells_words_and_how_well_they_are_known(string word, WordRank? rank)
    {
        Assert.Equal(rank, Lexicon.RankOf(word));
        Assert.Equal(rank is not null, Lexicon.Contains(word));
        Assert.Equal(rank is not null, Lexicon.OfLength(word.Length).Contains(word));
        if (rank > WordRank.Everyday)
            Assert.DoesNotContain(word, Lexicon.OfLength(word.Length, rank.Value - 1));
    }

    [Fact]
    public void Answers_are_rude_by_what_they_say_and_mixed_letters_by_what_they_show()
    {
        Assert.False(RudeWords.Contains("GRAPE"));
        Assert.True(RudeWords.Contains("HOOKERS"));
        Assert.True(RudeWords.AreIn("XGRAPEX"));
        Assert.False(RudeWords.AreIn("HOUSE"));
    }
}
