namespace Gridwise.Year;

/// <summary>How somebody reads the magazine.</summary>
/// <param name="PuzzlesADay">How many puzzles of the day's page they solve, as long as there are tokens.</param>
/// <param name="SundaysOnly">They come once a week.</param>
/// <param name="Events">They look for the pieces of events first.</param>
/// <param name="Shows">They take every show that is offered.</param>
/// <param name="Adverts">Their publisher has adverts, most of which are broken.</param>
internal sealed record Habit(string Name, int PuzzlesADay, bool SundaysOnly = false, bool Events = false, bool Shows = false, bool Adverts = false)
{
    public static IReadOnlyList<Habit> All { get; } =
    [
        new("A full page a day", int.MaxValue),
        new("Three puzzles a day", 3),
        new("Sundays only", int.MaxValue, SundaysOnly: true),
        new("For the events", 2, Events: true),
        new("Every show", int.MaxValue, Shows: true),
        new("Broken adverts", 3, Adverts: true),
    ];
}
