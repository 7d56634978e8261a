using Gridwise.Press.Kinds;
using Gridwise.Press.Kinds.QuoteSlide;
using Gridwise.Press.Words;
using Gridwise.Rules.Words;

namespace Gridwise.Press.Tests;

public class SlideTests
{
    /// <summary>Nobody should find two letters of a column that read as well the other way round.</summary>
    [Fact]
    public void A_year_of_sayings_comes_whole_and_reads_in_one_way()
    {
        var kind = new PrintedQuoteSlide();
        var desk = new PrintDesk(2);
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
                        if (rows[row][column] == rows[other][column] || !char.IsLetter(rows[row][column]) || !char.IsLetter(rows[other][column])) continue;
                        var swapped = rows.Select(static line => line.ToCharArray()).ToArray();
                        (swapped[row][column], swapped[other][column]) = (rows[other][column], rows[row][column]);
                        Assert.Contains(Read([.. swapped.Select(static line => new string(line))]).Split(' ', '-').Except(text.Split(' ', '-')), word => !IsWord(word));
                    }
        }
    }

    private static string Read(string[] rows) => string.Join(' ', string.Join('*', rows).Split('*', StringSplitOptions.RemoveEmptyEntries));

    private static bool IsWord(string word)
    {
        var parts = word.Trim('.', ',', ';', ':', '!', '?').Split('\'');
        if (parts.Length > 1 && parts[1] is not ("S" or "T" or "D" or "M" or "RE" or "VE" or "LL" or "")) return false;
        return parts[0].Length == 1 ? "AI".Contains(parts[0]) : Lexicon.Contains(parts[0], WordRank.Common);
    }
}
