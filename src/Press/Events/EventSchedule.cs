using Gridwise.Rules;

namespace Gridwise.Press.Events;

/// <summary>The schedule of all events, calculated from the date. Six weeks have an event of a different kind each, followed by a week without.
/// Kinds added later share these free weeks, so that the other weeks don't change.</summary>
public static class EventSchedule
{
    private const int Week = 7;
    private const int LongestDays = 21;

    /// <summary>The date of the first event, a Monday.</summary>
    public static readonly DateOnly First = new(2026, 10, 5);

    private static readonly PuzzleEventType[] weeks =
    [
        PuzzleEventType.PHRASE,
        PuzzleEventType.JIGSAW,
        PuzzleEventType.PHRASE_WORDS,
        PuzzleEventType.PHOTOALBUM,
        PuzzleEventType.WORDSTACK,
        PuzzleEventType.PHRASE_WORDS_PLAYABLE,
        PuzzleEventType.NOT_IN_USE,
    ];

    private static readonly string[] rewards = ["COIN.250;FH.15", "TOKEN.20;HH.30", "COIN.400;DR.15", "TOKEN.30;FH.15", "COIN.250;DR.30"];

    /// <summary>The events that take place in this period.</summary>
    public static IEnumerable<ScheduledEvent> Between(DateOnly from, DateOnly to) => Between(from, to, PrintedEvent.All);

    /// <param name="kinds">All existing kinds.</param>
    public static IEnumerable<ScheduledEvent> Between(DateOnly from, DateOnly to, IReadOnlyList<PrintedEvent> kinds)
    {
        PrintedEvent[] newer = [.. kinds.Where(static kind => !weeks.Contains(kind.Type))];
        for (var week = Math.Max(0, (from.AddDays(-LongestDays).DayNumber - First.DayNumber) / Week); ; week++)
        {
            var start = StartOf(week);
            if (start > to)
                yield break;
            var type = weeks[week % weeks.Length];
            DateOnly[] rounds = [.. Enumerable.Range(0, week / weeks.Length + 1).Select(round => StartOf(round * weeks.Length + week % weeks.Length))];
            var (kind, turns) = type == PuzzleEventType.NOT_IN_USE ? Share(newer, rounds) : (kinds.FirstOrDefault(kind => kind.Type == type), rounds);
            if (kind is null || kind.Since > start)
                continue;
            var content = kind.Print(kind.NumberOf(turns));
            // Plan about two days for three pieces, so that players who solve two a day can miss every fourth day.
            var end = start.AddDays(Math.Clamp((2 * content.Pieces + 2) / 3, 4, LongestDays));
            if (end > from)
                yield return new(kind.Type, start, end, rewards[week % rewards.Length], content);
        }
    }

    /// <summary>Determines the kind for the latest of these weeks: among those that exist by then, the one whose last event was longest ago,
    /// or that had none.</summary>
    private static (PrintedEvent? Kind, IReadOnlyList<DateOnly> Turns) Share(PrintedEvent[] newer, DateOnly[] weeksOfRest)
    {
        var turns = newer.ToDictionary(static kind => kind, static _ => new List<DateOnly>());
        PrintedEvent? latest = null;
        foreach (var start in weeksOfRest)
        {
            latest = newer.Where(kind => kind.Since <= start).MinBy(kind => turns[kind].LastOrDefault());
            if (latest is not null)
                turns[latest].Add(start);
        }
        return (latest, latest is null ? [] : turns[latest]);
    }

    /// <summary>The start of an event, on a different day of the week each time.</summary>
    private static DateOnly StartOf(int week) => First.AddDays(week * Week + week * 3 % 5);
}

/// <param name="End">The day after the last one.</param>
/// <param name="Reward">The bonus cards for finishing it.</param>
public sealed record ScheduledEvent(PuzzleEventType Type, DateOnly Start, DateOnly End, string Reward, EventContent Content)
{
    /// <summary>The start date as a number. It is unique, as no two events begin on the same day.</summary>
    public int Id => Start.Year * 10_000 + Start.Month * 100 + Start.Day;
}
