using Gridwise.Server.Commands;
using Gridwise.Server.Running;

return args is [var name, ..] && (!name.StartsWith('-') || name is "--help" or "-h")
    ? await ServerCommands.Run(name, args[1..])
    : await MagazineServer.Run(args);
