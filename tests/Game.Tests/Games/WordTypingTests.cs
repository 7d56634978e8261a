using Gridwise.Puzzles.Letters;

namespace Gridwise.Game.Tests.Games;

public sealed class WordTypingTests
{
    /// <summary>The player has clicked a letter, and typed two. Small letters can't change.</summary>
    [Theory]
    [InlineData("AP", 0, "APPLE", "APLPE", 0)]
    [InlineData("PL", 2, "APPLE", "ALPPE", 2)]
    // He has only filled the gaps. The other letters stay, as none is wrong.
    [InlineData("AP", 0, "APPLE", "AP L ", -1)]
    // A crossing word has just become right, and nothing is left to write from there on.
    [InlineData("LE", 3, "APPLE", "PAPle", -1)]
    public void A_wrong_word_is_typed_again_from_its_start_or_from_the_click(string typed, int clicked, string solution, string written, int start) =>
        Assert.Equal(start, WordTyping.FindPart(typed, clicked, solution, written)?.Start ?? -1);
}
