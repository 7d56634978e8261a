using Gridwise.Rules;

namespace Gridwise.Press.Events;

/// <summary>When which event is held. It follows from the date alone, and never ends: six weeks with an event of another kind each, then one of rest.</summary>
public static class EventSchedule
{
    private const int Week = 7, LongestDays = 21;

    /// <summary>A Monday.</summary>
    private static readonly DateOnly first = new(2026, 10, 5);

    private static readonly PuzzleEventType[] weeks =
        [PuzzleEventType.PHRASE, PuzzleEventType.JIGSAW, PuzzleEventType.PHRASE_WORDS, PuzzleEventType.PHOTOALBUM, PuzzleEventType.WORDSTACK, PuzzleEventType.PHRASE_WORDS_PLAYABLE, PuzzleEventType.NOT_IN_USE];

    private static readonly string[] rewards = ["COIN.250;FH.15", "TOKEN.20;HH.30", "COIN.400;DR.15", "TOKEN.30;FH.15", "COIN.250;DR.30"];

    /// <summary>The events that run on any of these days.</summary>
    public static IEnumerable<ScheduledEvent> Between(DateOnly from, DateOnly to)
    {
        for (var week = Math.Max(0, (from.AddDays(-LongestDays).DayNumber - first.DayNumber) / Week); ; week++)
        {
            // Another weekday each time.
            var start = first.AddDays(week * Week + week * 3 % 5);
            if (start > to) yield break;
            if (PrintedEvent.All.FirstOrDefault(kind => kind.Type == weeks[week % weeks.Length]) is not { } kind) continue;
            var content = kind.Print(week / weeks.Length);
            // About a day for two pieces.
            var end = start.AddDays(Math.Clamp((content.Pieces + 1) / 2, 4, LongestDays));
            if (end > from) yield return new(kind.Type, start, end, rewards[week % rewards.Length], content);
        }
    }
}

/// <param name="End">The first day after it.</param>
/// <param name="Reward">The bonus cards for whoever finishes it.</param>
public sealed record ScheduledEvent(PuzzleEventType Type, DateOnly Start, DateOnly End, string Reward, EventContent Content)
{
    /// <summary>No two events begin on one day.</summary>
    public int Id => Start.Year * 10_000 + Start.Month * 100 + Start.Day;
}
