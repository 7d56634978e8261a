namespace Gridwise.Start;

/// <summary>Explains why a Linux system can't load the game's libraries.</summary>
internal static class OldSystem
{
    private const string TooOld =
        "This system is too old for Gridwise. It needs a Linux system from 2022 or later, such as Debian 12, Ubuntu 22.04 or Fedora 36.";
    private const string Alone = "The other files of Gridwise are missing. Unpack the whole download, then start Gridwise from the new folder.";

    private static readonly TimeSpan Shown = TimeSpan.FromMinutes(1);

    /// <summary>Uses a notification of the desktop, as the library for the game's own windows is one of those that can't be loaded.</summary>
    public static void Explain(Exception problem)
    {
        var message = LoneProgram.LacksFiles ? Alone : TooOld;
        Console.Error.WriteLine($"{message}\n{problem.Message}");
        using var end = new CancellationTokenSource(Shown);
        PlayersDesktop.Find(false, static _ => { }).Show("Gridwise can't start", message, end.Token).GetAwaiter().GetResult();
    }
}
