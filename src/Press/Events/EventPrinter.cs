using Gridwise.Press.Composer;
using Gridwise.Press.Database;

namespace Gridwise.Press.Events;

/// <summary>Writes timed events and their medals to a content database.</summary>
public static class EventPrinter
{
    /// <summary>The number of puzzles that a player has to solve before events start.</summary>
    private const int PuzzlesBefore = 11;

    /// <summary>Writes the events that take place in this period.</summary>
    public static void Print(DateOnly from, DateOnly to, ContentWriter writer) => Print(EventSchedule.Between(from, to), writer);

    public static void Print(IEnumerable<ScheduledEvent> events, ContentWriter writer)
    {
        foreach (var (scheduled, content) in events.Select(static scheduled => (scheduled, scheduled.Content)))
        {
            writer.Add(
                "Events",
                scheduled.Id,
                (int)scheduled.Type,
                IssuePrinter.DateCode(scheduled.Start),
                IssuePrinter.DateCode(scheduled.End),
                content.Title,
                content.Welcome,
                content.Instructions,
                PuzzlesBefore,
                0,
                content.Pieces,
                0,
                scheduled.Reward,
                content.PuzzleData,
                content.RevealDescription,
                content.RevealImage
            );
            writer.Add(
                "EventAwards",
                scheduled.Id,
                (int)scheduled.Type,
                (int)scheduled.Type,
                content.Title,
                content.RevealDescription,
                null,
                content.RevealImage
            );
        }
    }
}
