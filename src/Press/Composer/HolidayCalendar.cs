using System.Globalization;
using Gridwise.Press.Kinds;
using Gridwise.Press.Words;

namespace Gridwise.Press.Composer;

/// <summary>The holidays of a year, and the cards that are reserved for them.</summary>
internal static class HolidayCalendar
{
    /// <summary>Cards are reserved from this month on. Earlier months and their special issues are already published, and must not change.</summary>
    private static readonly int firstTurn = MonthPlanner.TurnOf(new(2027, 1, 1));

    private static readonly CachedData<IReadOnlyList<(string Name, string[] Days, string[] Titles)>> all = new(static () =>
        [.. WordStock.GreatDays.Select(static fields => (fields[0], fields[1].Split(", "), fields[2..].Select(Saying.LettersOf).ToArray()))]
    );

    private static readonly CachedData<Dictionary<string, string>> byTitle = new(static () =>
        all.Value.SelectMany(static day => day.Titles, static (day, title) => (title, day.Name)).ToDictionary()
    );

    /// <summary>The holiday on this date, or null. There are none before 2027.</summary>
    public static string? On(DateOnly date)
    {
        if (MonthPlanner.TurnOf(date) < firstTurn)
            return null;
        string[] names =
        [
            date.ToString("MM-dd", CultureInfo.InvariantCulture),
            date == Easter(date.Year) ? "Easter" : "",
            IsThanksgiving(date) ? "Thanksgiving" : "",
        ];
        return all.Value.FirstOrDefault(day => day.Days.Intersect(names).Any()).Name;
    }

    /// <summary>The holiday for which a card is reserved, or null.</summary>
    public static string? Of(Deck deck, int card) => byTitle.Value.GetValueOrDefault(Saying.LettersOf(deck.TitleOf(card)));

    /// <summary>The order of a card on a certain day: 0 if it is reserved for that day, 2 if it is for another holiday, otherwise 1.</summary>
    /// <param name="month">The number of the month, counted from the first issue.</param>
    public static int Place(string? kept, string? today, int month) =>
        kept is null || month < firstTurn ? 1
        : kept == today ? 0
        : 2;

    private static bool IsThanksgiving(DateOnly date) => date is { Month: 11, DayOfWeek: DayOfWeek.Thursday, Day: > 21 and < 29 };

    /// <summary>Easter Sunday in the Gregorian calendar.</summary>
    private static DateOnly Easter(int year)
    {
        var century = year / 100;
        var moon = (19 * (year % 19) + century - century / 4 - (century - (century + 8) / 25 + 1) / 3 + 15) % 30;
        var sunday = (32 + 2 * (century % 4) + 2 * (year % 100 / 4) - moon - year % 100 % 4) % 7;
        var days = moon + sunday - 7 * ((year % 19 + 11 * moon + 22 * sunday) / 451) + 114;
        return new(year, days / 31, days % 31 + 1);
    }
}
