using Gridwise.Press.Reading;

namespace Gridwise.Press.Tests;

/// <summary>What somebody who comes every day would notice.</summary>
public class RegularReaderTests
{
    private static readonly int[] shortest = [60, 180, 180, 180];

    /// <summary>Every month is printed alone, and yet knows what the others hold.</summary>
    [Theory]
    [InlineData(2027, 1)]
    [InlineData(2031, 6)]
    public void Nothing_returns_to_the_daily_pages_before_it_is_forgotten(int year, int month)
    {
        var from = new DateOnly(year, month, 1);
        var shown = RegularReader.Read(from, from.AddMonths(8).AddDays(-1), withSpecials: false);
        Assert.All(Enum.GetValues<ShownThing>(), thing => Assert.True(shown.Count(showing => showing.Thing == thing) > 200, $"{thing} is hardly ever shown"));
        Assert.DoesNotContain(RegularReader.Rests(shown), showing => showing.Days < shortest[(int)showing.Showing.Thing]);
    }

    [Fact]
    public void Special_issues_have_long_words_and_pictures_for_themselves()
    {
        var from = new DateOnly(2026, 10, 1);
        var specials = RegularReader.Read(from, from.AddMonths(6).AddDays(-1)).Where(static showing => showing.IsSpecial).ToLookup(static showing => showing.Thing);
        // Who finds a word that an issue has twice has both.
        Assert.DoesNotContain(specials[ShownThing.Answer].CountBy(static showing => (showing.Issue.Id, showing.Name)), static word => word.Value > 1);
        var pictures = specials[ShownThing.Picture].DistinctBy(static showing => (showing.Issue.Id, showing.Name)).CountBy(static showing => showing.Name).ToArray();
        Assert.DoesNotContain(pictures, static picture => picture.Value > 2);
        Assert.InRange(pictures.Count(static picture => picture.Value > 1), 0, pictures.Length / 100);
    }
}
