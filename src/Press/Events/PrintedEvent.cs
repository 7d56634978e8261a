using Gridwise.Rules;

namespace Gridwise.Press.Events;

/// <summary>A kind of timed event that the press can print. The schedule finds it by itself.</summary>
public abstract class PrintedEvent
{
    /// <summary>Every kind this press can print.</summary>
    public static IReadOnlyList<PrintedEvent> All { get; } =
    [
        .. typeof(PrintedEvent).Assembly.GetTypes()
            .Where(type => type.IsSubclassOf(typeof(PrintedEvent)) && !type.IsAbstract)
            .Select(type => (PrintedEvent)Activator.CreateInstance(type)!)
            .OrderBy(kind => kind.Type),
    ];

    public abstract PuzzleEventType Type { get; }

    /// <summary>The event of this turn. Turns count from 0 for ever, and go through the whole stock before anything returns.</summary>
    public abstract EventContent Print(int turn);
}
