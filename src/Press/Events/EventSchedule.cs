using Gridwise.Rules;

namespace Gridwise.Press.Events;

/// <summary>When which event is held. It follows from the date alone, and never ends: six weeks with an event of another kind each, then one of rest. Kinds that came later share the weeks of rest, so that no other week holds anything else because of them.</summary>
public static class EventSchedule
{
    private const int Week = 7, LongestDays = 21;

    /// <summary>The day from which events are held, a Monday.</summary>
    public static readonly DateOnly First = new(2026, 10, 5);

    private static readonly PuzzleEventType[] weeks =
        [PuzzleEventType.PHRASE, PuzzleEventType.JIGSAW, PuzzleEventType.PHRASE_WORDS, PuzzleEventType.PHOTOALBUM, PuzzleEventType.WORDSTACK, PuzzleEventType.PHRASE_WORDS_PLAYABLE, PuzzleEventType.NOT_IN_USE];

    private static readonly string[] rewards = ["COIN.250;FH.15", "TOKEN.20;HH.30", "COIN.400;DR.15", "TOKEN.30;FH.15", "COIN.250;DR.30"];

    /// <summary>The events that run on any of these days.</summary>
    public static IEnumerable<ScheduledEvent> Between(DateOnly from, DateOnly to) => Between(from, to, PrintedEvent.All);

    /// <param name="kinds">All kinds there are.</param>
    public static IEnumerable<ScheduledEvent> Between(DateOnly from, DateOnly to, IReadOnlyList<PrintedEvent> kinds)
    {
        PrintedEvent[] newer = [.. kinds.Where(static kind => !weeks.Contains(kind.Type))];
        for (var week = Math.Max(0, (from.AddDays(-LongestDays).DayNumber - First.DayNumber) / Week); ; week++)
        {
            var start = StartOf(week);
            if (start > to) yield break;
            var type = weeks[week % weeks.Length];
            DateOnly[] rounds = [.. Enumerable.Range(0, week / weeks.Length + 1).Select(round => StartOf(round * weeks.Length + week % weeks.Length))];
            var (kind, turns) = type == PuzzleEventType.NOT_IN_USE ? Share(newer, rounds) : (kinds.FirstOrDefault(kind => kind.Type == type), rounds);
            if (kind is null || kind.Since > start) continue;
            var content = kind.Print(kind.NumberOf(turns));
            // About a day for two pieces.
            var end = start.AddDays(Math.Clamp((content.Pieces + 1) / 2, 4, LongestDays));
            if (end > from) yield return new(kind.Type, start, end, rewards[week % rewards.Length], content);
        }
    }

    /// <summary>Who holds the latest of these weeks: of the kinds that are there by then, the one whose turn was longest ago, or never.</summary>
    private static (PrintedEvent? Kind, IReadOnlyList<DateOnly> Turns) Share(PrintedEvent[] newer, DateOnly[] weeksOfRest)
    {
        var turns = newer.ToDictionary(static kind => kind, static _ => new List<DateOnly>());
        PrintedEvent? latest = null;
        foreach (var start in weeksOfRest)
        {
            latest = newer.Where(kind => kind.Since <= start).MinBy(kind => turns[kind].LastOrDefault());
            if (latest is not null) turns[latest].Add(start);
        }
        return (latest, latest is null ? [] : turns[latest]);
    }

    /// <summary>Another weekday each time.</summary>
    private static DateOnly StartOf(int week) => First.AddDays(week * Week + week * 3 % 5);
}

/// <param name="End">The first day after it.</param>
/// <param name="Reward">The bonus cards for whoever finishes it.</param>
public sealed record ScheduledEvent(PuzzleEventType Type, DateOnly Start, DateOnly End, string Reward, EventContent Content)
{
    /// <summary>No two events begin on one day.</summary>
    public int Id => Start.Year * 10_000 + Start.Month * 100 + Start.Day;
}
