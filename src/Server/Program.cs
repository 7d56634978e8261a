using Gridwise.Server.Commands;
using Gridwise.Server.Running;

return args is [var name, ..] && ServerCommands.Find(name) is { } command
    ? await ServerCommands.Run(command, args[1..])
    : await MagazineServer.Run(args);
