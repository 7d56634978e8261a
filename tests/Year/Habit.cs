namespace Gridwise.Year;

/// <summary>How a household reads the magazine.</summary>
/// <param name="PuzzlesADay">How many puzzles of the day's page they solve, as long as there are tokens.</param>
/// <param name="SundaysOnly">They come once a week.</param>
/// <param name="Events">They look for the pieces of events first.</param>
/// <param name="Shows">They take every show that is offered.</param>
/// <param name="Adverts">Their publisher has adverts, most of which are broken.</param>
/// <param name="Press">Their computer prints the coming months by itself, as all do. The others here get them from elsewhere, since that takes long.</param>
/// <param name="Server">They have an account at the magazine's server, answer all surveys that come from there, and take all else that it gives.</param>
/// <param name="Computers">Several share the account.</param>
/// <param name="AwayEvery">Each so many evenings the server is away until the next noon; 0 for never.</param>
internal sealed record Habit(string Name, int PuzzlesADay, bool SundaysOnly = false, bool Events = false, bool Shows = false, bool Adverts = false, bool Press = false, bool Server = false, int Computers = 1, int AwayEvery = 0)
{
    public static IReadOnlyList<Habit> All { get; } =
    [
        new("A full page a day", int.MaxValue),
        new("Three puzzles a day", 3, Press: true),
        new("Sundays only", int.MaxValue, SundaysOnly: true),
        new("For the events", 2, Events: true),
        new("Broken adverts", 3, Adverts: true),
        new("Two computers", 4, Server: true, Computers: 2, AwayEvery: 3),
        new("Every show and survey", int.MaxValue, Shows: true, Server: true),
    ];
}
