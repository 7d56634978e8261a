using System.Globalization;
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

    /// <summary>The day from which this kind is held. For a new one it lies behind all weeks that are printed: they keep what they hold.</summary>
    public abstract DateOnly Since { get; }

    /// <summary>The event with this number in the stock, from 0; after the last one the first comes again.</summary>
    public abstract EventContent Print(int number);

    /// <summary>For each event of the stock, the months that it is meant for, or none where all are. Empty for a kind that has no seasons.</summary>
    protected virtual IReadOnlyList<int[]> Months => [];

    /// <summary>Until then, all were held in the order of the stock.</summary>
    private static readonly DateOnly firstSeason = new(2027, 1, 1);

    /// <summary>Which event of the stock is held in this kind's latest turn: of those that fit the month, the one that was held longest ago, or never.</summary>
    /// <param name="turns">The first day of each turn so far.</param>
    internal int NumberOf(IReadOnlyList<DateOnly> turns)
    {
        var months = Months;
        if (months.Count == 0) return turns.Count - 1;
        var (number, last) = (0, new int[months.Count]);
        foreach (var (held, start) in turns.Index())
        {
            // Who has a short season comes first while it lasts.
            number = start < firstSeason ? held % last.Length : Enumerable.Range(0, last.Length).Where(one => months[one].Length == 0 || months[one].Contains(start.Month))
                .OrderBy(one => last[one]).ThenBy(one => months[one].Length == 0 ? int.MaxValue : months[one].Length).First();
            last[number] = held + 1;
        }
        return number;
    }

    /// <summary>Reads a list of months, such as "12, 1".</summary>
    protected static int[] ReadMonths(string? text) => [.. (text ?? "").Split(',', StringSplitOptions.TrimEntries | StringSplitOptions.RemoveEmptyEntries).Select(static month => int.Parse(month, CultureInfo.InvariantCulture))];
}
