using Gridwise.Server.Commands;
using Gridwise.Server.Running;

var (words, settings) = ServerCommands.Read(args);
return words is [var name, .. var rest] ? await ServerCommands.Run(name, rest, settings) : await MagazineServer.Run(settings);
