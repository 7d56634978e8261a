using System.Globalization;
using Gridwise.Rules;

namespace Gridwise.Press.Events;

/// <summary>A kind of timed event that the press can print. The schedule includes all subclasses automatically.</summary>
public abstract class PrintedEvent
{
    /// <summary>All kinds of event.</summary>
    public static IReadOnlyList<PrintedEvent> All { get; } =
    [
        .. typeof(PrintedEvent)
            .Assembly.GetTypes()
            .Where(type => type.IsSubclassOf(typeof(PrintedEvent)) && !type.IsAbstract)
            .Select(type => (PrintedEvent)Activator.CreateInstance(type)!)
            .OrderBy(kind => kind.Type),
    ];

    public abstract PuzzleEventType Type { get; }

    /// <summary>The date from which this kind is used. For a new kind, choose one after all weeks that are already published,
    /// so that these don't change.</summary>
    public abstract DateOnly Since { get; }

    /// <summary>Creates the event with this number in the stock, from 0. After the last one, they start again.</summary>
    public abstract EventContent Print(int number);

    /// <summary>For each event in the stock, the months in which it may be used, or none for all months.
    /// The list is empty if the kind has no seasonal events.</summary>
    protected virtual IReadOnlyList<int[]> Months => [];

    /// <summary>Before this date, events were used in the order of the stock.</summary>
    private static readonly DateOnly firstSeason = new(2027, 1, 1);

    /// <summary>Determines the number of this kind's latest event: among those for its month, the one that was used longest ago, or never.</summary>
    /// <param name="turns">The start dates of all events of this kind so far.</param>
    internal int NumberOf(IReadOnlyList<DateOnly> turns)
    {
        var months = Months;
        if (months.Count == 0)
            return turns.Count - 1;
        var (number, last) = (0, new int[months.Count]);
        foreach (var (held, start) in turns.Index())
        {
            // Prefer events for few months.
            number =
                start < firstSeason
                    ? held % last.Length
                    : Enumerable
                        .Range(0, last.Length)
                        .Where(one => months[one].Length == 0 || months[one].Contains(start.Month))
                        .OrderBy(one => last[one])
                        .ThenBy(one => months[one].Length == 0 ? int.MaxValue : months[one].Length)
                        .First();
            last[number] = held + 1;
        }
        return number;
    }

    /// <summary>Reads a list of months such as "12, 1".</summary>
    protected static int[] ReadMonths(string? text) =>
        [
            .. (text ?? "")
                .Split(',', StringSplitOptions.TrimEntries | StringSplitOptions.RemoveEmptyEntries)
                .Select(static month => int.Parse(month, CultureInfo.InvariantCulture)),
        ];
}
