using System.Globalization;
using Gridwise.Load;

// Has many players at the server at once, and takes parts of it away from under them. Fails if a write that was answered is lost.
// "dotnet run -c Release --project tests/Load -- 2000 10": 2,000 players at once, of ten times as many accounts, for ten minutes.
CultureInfo.DefaultThreadCurrentCulture = CultureInfo.CurrentCulture = CultureInfo.InvariantCulture;
var players = args.Length > 0 ? int.Parse(args[0]) : 2000;
var minutes = args.Length > 1 ? double.Parse(args[1]) : 10;
using var trial = new Trial(players, TimeSpan.FromMinutes(minutes));
return await trial.Run() ? 0 : 1;
