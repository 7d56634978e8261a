using Gridwise.Press.Reading;
using Gridwise.Press.Words;

namespace Gridwise.Press.Tests;

/// <summary>Checks that a daily reader doesn't meet the same content again too soon.</summary>
public class RegularReaderTests
{
    /// <summary>For each type of content, the fewest days before it may repeat.</summary>
    private static readonly Dictionary<ShownThing, int> shortest = new()
    {
        [ShownThing.Picture] = 240,
        [ShownThing.Saying] = 240,
        [ShownThing.Theme] = 240,
        [ShownThing.Scene] = 150,
        [ShownThing.Shape] = 30,
        [ShownThing.Answer] = 60,
        [ShownThing.Clue] = 180,
    };

    /// <summary>Each month is printed separately, but must not repeat what other months contain.</summary>
    [Theory]
    [InlineData(2027, 1)]
    [InlineData(2031, 6)]
    public void Nothing_returns_to_the_daily_pages_before_it_is_forgotten(int year, int month)
    {
        var from = new DateOnly(year, month, 1);
        var shown = RegularReader
            .Read(from, from.AddMonths(8).AddDays(-1), withSpecials: false)
            .Where(static showing => showing.Thing != ShownThing.Answer || showing.Name.Length >= WordStock.LongAnswer)
            .ToArray();
        Assert.All(shortest.Keys, thing => Assert.True(shown.Count(showing => showing.Thing == thing) > 80, $"{thing} is hardly ever shown"));
        Assert.DoesNotContain(RegularReader.Rests(shown), static showing => showing.Days < shortest[showing.Showing.Thing]);
    }

    [Fact]
    public void Special_issues_have_long_words_and_pictures_for_themselves()
    {
        var from = new DateOnly(2026, 10, 1);
        var shown = RegularReader.Read(from, from.AddMonths(6).AddDays(-1));
        var specials = shown.Where(static showing => showing.IsSpecial).ToLookup(static showing => showing.Thing);
        // A reader has all pages of an issue at once, so a long word must not repeat within it.
        Assert.DoesNotContain(
            specials[ShownThing.Answer]
                .Where(static showing => showing.Name.Length >= WordStock.LongAnswer)
                .CountBy(static showing => (showing.Issue.Id, showing.Name)),
            static word => word.Value > 1
        );
        var pictures = specials[ShownThing.Picture]
            .DistinctBy(static showing => (showing.Issue.Id, showing.Name))
            .CountBy(static showing => showing.Name)
            .ToArray();
        Assert.DoesNotContain(pictures, static picture => picture.Value > 2);
        Assert.InRange(pictures.Count(static picture => picture.Value > 1), 0, pictures.Length / 100);
        // The special issues that ship with the game are played in parallel, so they must not share a clue.
        Assert.DoesNotContain(specials[ShownThing.Clue].Where(showing => showing.Day == from).CountBy(static showing => showing.Name), static clue =>
            clue.Value > 1
        );
        // Later ones are played alongside the daily pages of the same weeks.
        var daily = shown
            .Where(static showing => showing.Thing == ShownThing.Clue && !showing.IsSpecial)
            .ToLookup(static showing => showing.Name, static showing => showing.Day);
        Assert.DoesNotContain(specials[ShownThing.Clue].Where(showing => showing.Day > from), showing =>
            daily[showing.Name].Any(day => Math.Abs(day.DayNumber - showing.Day.DayNumber) < 31)
        );
    }
}
