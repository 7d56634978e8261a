namespace Gridwise.Year;

/// <summary>How a household plays.</summary>
/// <param name="PuzzlesADay">How many puzzles of the day's page they solve, if they have enough tokens.</param>
/// <param name="SundaysOnly">Whether they only play on Sundays.</param>
/// <param name="Events">Whether they collect the pieces of events first.</param>
/// <param name="Shows">Whether they watch every video that is offered.</param>
/// <param name="Adverts">Whether their publisher has adverts, most of them broken.</param>
/// <param name="Press">Whether their computer prints the coming months itself, as players' computers do.
/// The other households receive them ready-made, since printing takes long.</param>
/// <param name="Server">Whether they have an account on the magazine's server, answer all its surveys and take everything else it offers.</param>
/// <param name="Computers">How many computers share the account.</param>
/// <param name="AwayEvery">The server is stopped every so many evenings, until the next noon; 0 for never.</param>
internal sealed record Habit(
    string Name,
    int PuzzlesADay,
    bool SundaysOnly = false,
    bool Events = false,
    bool Shows = false,
    bool Adverts = false,
    bool Press = false,
    bool Server = false,
    int Computers = 1,
    int AwayEvery = 0
)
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
