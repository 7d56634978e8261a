using Gridwise.Rules;

namespace Gridwise.Press.Events;

/// <summary>When which event is held. It follows from the date alone, and never ends: six weeks with an event of another kind each, then one of rest. Kinds that came later share the weeks of rest, so that no other week holds anything else because of them.</summary>
public static class EventSchedule
{
    private const int Week = 7, LongestDays = 21;

    /// <summary>A Monday.</summary>
    private static readonly DateOnly first = new(2026, 10, 5);

    private static readonly PuzzleEventType[] weeks =
        [PuzzleEventType.PHRASE, PuzzleEventType.JIGSAW, PuzzleEventType.PHRASE_WORDS, PuzzleEventType.PHOTOALBUM, PuzzleEventType.WORDSTACK, PuzzleEventType.PHRASE_WORDS_PLAYABLE, PuzzleEventType.NOT_IN_USE];

    private static readonly string[] rewards = ["COIN.250;FH.15", "TOKEN.20;HH.30", "COIN.400;DR.15", "TOKEN.30;FH.15", "COIN.250;DR.30"];

    /// <summary>The events that run on any of these days.</summary>
    public static IEnumerable<ScheduledEvent> Between(DateOnly from, DateOnly to) => Between(from, to, PrintedEvent.All);

    /// <param name="kinds">All kinds there are.</param>
    public static IEnumerable<ScheduledEvent> Between(DateOnly from, DateOnly to, IReadOnlyList<PrintedEvent> kinds)
    {
        PrintedEvent[] newer = [.. kinds.Where(static kind => !weeks.Contains(kind.Type))];
        for (var week = Math.Max(0, (from.AddDays(-LongestDays).DayNumber - first.DayNumber) / Week); ; week++)
        {
            var start = StartOf(week);
            if (start > to) yield break;
            var (round, place) = (week / weeks.Length, week % weeks.Length);
            var (kind, turn, rounds) = weeks[place] != PuzzleEventType.NOT_IN_USE ? (kinds.FirstOrDefault(kind => kind.Type == weeks[place]), round, 1)
                : newer.Length > 0 ? (newer[round % newer.Length], round / newer.Length, newer.Length) : (null, 0, 1);
            if (kind is null) continue;
            var content = kind.Print(kind.NumberOf(turn, earlier => StartOf(week - (turn - earlier) * rounds * weeks.Length)));
            // About a day for two pieces.
            var end = start.AddDays(Math.Clamp((content.Pieces + 1) / 2, 4, LongestDays));
            if (end > from) yield return new(kind.Type, start, end, rewards[week % rewards.Length], content);
        }
    }

    /// <summary>Another weekday each time.</summary>
    private static DateOnly StartOf(int week) => first.AddDays(week * Week + week * 3 % 5);
}

/// <param name="End">The first day after it.</param>
/// <param name="Reward">The bonus cards for whoever finishes it.</param>
public sealed record ScheduledEvent(PuzzleEventType Type, DateOnly Start, DateOnly End, string Reward, EventContent Content)
{
    /// <summary>No two events begin on one day.</summary>
    public int Id => Start.Year * 10_000 + Start.Month * 100 + Start.Day;
}
