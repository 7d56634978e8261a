/*
 * Chooses by the first argument between the bare endpoint, the proxy, the write measurement and
 * the full trial, which is the default. Doorway starts this same program again with its own
 * command, so the commands must be tested before the first argument is read as a number of
 * players. The exit code is 0 for success, 1 for a failed trial and 2 for unusable arguments or
 * too low a file limit.
 */
using System.Globalization;
using Gridwise.Load;

// Covers this thread and later ones, so that "0.5" is parsed alike on every computer.
CultureInfo.DefaultThreadCurrentCulture = CultureInfo.CurrentCulture = CultureInfo.InvariantCulture;
if (args is [BareServer.Command, var address, var database])
{
    await BareServer.Run(address, database);
    return 0;
}
if (args is [Doorway.Command, .. var ports])
{
    await Doorway.Open([.. ports.Select(int.Parse)]);
    return 0;
}
if (args is ["writes", ..])
{
    using var race = new WriteRace();
    await race.Run(TimeSpan.FromMinutes(args.Length > 1 ? double.Parse(args[1]) : 2));
    return 0;
}
var players = 2000;
if (args.Length > 0 && !int.TryParse(args[0], out players))
{
    Console.WriteLine(
        """
        Simulates many players at a server while parts of it are killed. Fails if anything is lost that the server has confirmed.

          2000 10 20000   2,000 players at once for ten minutes, and 20,000 accounts
          writes 2        measures for two minutes how fast saves are written, compared with an endpoint that only writes a row
        """
    );
    return 2;
}
var minutes = args.Length > 1 ? double.Parse(args[1]) : 10;
var accounts = args.Length > 2 ? int.Parse(args[2]) : players * 10;
// The var pattern always matches and only names the limit.
if (SmallMachine.MostPlayers is var most && players > most)
{
    Console.WriteLine(
        $"This computer lets a program open files and connections for {most} players. \"ulimit -n {players * SmallMachine.FilesOfPlayer}\" allows enough."
    );
    return 2;
}
try
{
    using var trial = new Trial(players, accounts, TimeSpan.FromMinutes(minutes));
    return await trial.Run() ? 0 : 1;
}
catch (Exception exception)
{
    // Catch all errors, so that the servers are always stopped.
    Console.WriteLine(exception);
    return 1;
}
