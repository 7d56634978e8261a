/*
 * Checks the stock of snippets and the calendar that hands them out. IsPlayable holds the rules
 * for the form of each type, and the other tests ask SnippetStock.For for a snippet day by day.
 * They look for repeats within a year, the turn of the types, the dates of anniversaries and the
 * absence of retired snippets.
 */
using Gridwise.Press.Snippets;
using Gridwise.Rules;

namespace Gridwise.Press.Tests;

public sealed class SnippetTests
{
    [Fact]
    public void Every_snippet_can_be_played()
    {
        foreach (var snippet in SnippetStock.All)
            Assert.True(IsPlayable(snippet), $"{snippet.Id}: {snippet.Description}");
    }

    [Fact]
    public void Neighbouring_weeks_bring_different_snippets()
    {
        var first = new DateOnly(2027, 1, 1);
        var days = Enumerable.Range(0, 365).Select(day => SnippetStock.For(first.AddDays(day)).Id).ToArray();
        Assert.Equal(days.Length, days.Distinct().Count());
        // Each type appears in turn, and an anniversary on its own date.
        Assert.Equal(9, Enumerable.Range(0, 9).Select(day => SnippetStock.For(first.AddDays(day)).Type).Distinct().Count());
        foreach (var day in Enumerable.Range(0, 365).Select(first.AddDays))
            if (SnippetStock.For(day) is { Type: SnippetType.OnThisDay } anniversary)
                Assert.Equal(day.Month * 100 + day.Day, anniversary.Id % 10_000);
    }

    [Fact]
    public void Retired_snippets_come_on_no_new_page()
    {
        var retired = SnippetStock.All.Where(static snippet => snippet.IsRetired).ToArray();
        // Without a retired snippet the check below would pass without testing anything.
        Assert.NotEmpty(retired);
        var first = new DateOnly(2027, 1, 1);
        // Five years are long enough for every anagram to appear.
        Assert.Empty(retired.Intersect(Enumerable.Range(0, 5 * 365).Select(day => SnippetStock.For(first.AddDays(day)))));
    }

    private static bool IsPlayable(Snippet snippet)
    {
        // A missing answer gives no lines, while an empty one gives a single empty line. Types
        // that take no answer therefore need null.
        var lines = snippet.Answer?.Split('\r') ?? [];
        return snippet.Description.Length is > 0 and <= 130
            && snippet.Type switch
            {
                SnippetType.Anagram => Letters(snippet.Description).Order().SequenceEqual(Letters(lines[0]).Order())
                    && Letters(lines[0]).Length <= 12
                    && Letters(lines[0]).All(char.IsAsciiLetterUpper),
                SnippetType.MissingLetters => lines.Length == 2
                    && lines[0].Length <= 14
                    && lines[0].Length + lines[1].Length <= 16
                    && lines[0].All(char.IsAsciiLetter)
                    && lines[0].Any(char.IsAsciiLetterLower)
                    && lines[1].All(char.IsAsciiLetterLower),
                SnippetType.Question or SnippetType.NumericalSequence => lines.Length == 4
                    && lines.Count(line => line.StartsWith('=')) == 1
                    && lines.Distinct().Count() == 4,
                SnippetType.WordOfTheDay or SnippetType.Riddle or SnippetType.Dingbat => lines.Length == 1,
                _ => lines.Length == 0,
            };
    }

    /// <summary>
    /// Removes spaces only, so any other punctuation counts as a letter when an anagram is
    /// compared.
    /// </summary>
    private static string Letters(string text) => text.Replace(" ", "");
}
