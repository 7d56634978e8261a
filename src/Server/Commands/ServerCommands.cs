using Gridwise.Server.Data;
using Gridwise.Server.Running;

namespace Gridwise.Server.Commands;

/// <summary>The commands that the publisher runs on the server itself.
/// They need no login, as anybody who can write to its disk has full control anyway.</summary>
internal static class ServerCommands
{
    private static readonly IServerCommand[] All =
    [
        new GiftCommand(),
        new LettersCommand(),
        new AnswerCommand(),
        new PayCommand(),
        new BackupsCommand(),
        new SignOutCommand(),
        new ForgetCommand(),
    ];

    private static string Help =>
        $"""
            Gridwise's server. Without a command it runs until you press Ctrl+C, and prints the address for games.

            {string.Join('\n', All.Select(static command => $"  {Usage(command), -30} {command.Purpose}"))}

            You can add settings such as --Urls, --Folder and --Database; docs/server.md lists all of them.
            If you start the server with --Folder or --Database, add these to the commands, too.
            """;

    /// <summary>Separates the command and its parameters from the settings, such as --Database with its value, which can be anywhere.</summary>
    public static (string[] Words, string[] Settings) Read(string[] arguments)
    {
        List<string> words = [];
        List<string> settings = [];
        for (var i = 0; i < arguments.Length; i++)
        {
            var isSetting = arguments[i].StartsWith("--", StringComparison.Ordinal) && arguments[i] != "--help";
            (isSetting ? settings : words).Add(arguments[i]);
            if (isSetting && !arguments[i].Contains('=') && i + 1 < arguments.Length)
                settings.Add(arguments[++i]);
        }
        return ([.. words], [.. settings]);
    }

    public static async Task<int> Run(string name, string[] words, string[] settings)
    {
        if (name is "--help" or "-h")
        {
            await Console.Out.WriteLineAsync(Help);
            return 0;
        }
        try
        {
            var command = Array.Find(All, command => command.Name == name)
                ?? throw new RefusedException($"There is no command \"{name}\". There are: {string.Join(", ", All.Select(static command => command.Name))}.");
            var place = ServerSettings.Read(settings);
            // Check this first, as building the server would create its folder.
            if (place.Database is null && !File.Exists(place.DatabasePath))
                throw Elsewhere(place);
            await using var server = MagazineServer.Build(settings);
            await using var scope = server.Services.CreateAsyncScope();
            if (!await Databases.Find(scope.ServiceProvider.GetRequiredService<Magazine>(), place))
                throw Elsewhere(place);
            await command.Run(words, scope.ServiceProvider, Console.Out);
            return 0;
        }
        catch (Exception problem)
        {
            await Console.Error.WriteLineAsync(ErrorText.Describe(problem));
            return 1;
        }
    }

    public static RefusedException Misspelt(IServerCommand command) => new($"Write it like this: {Usage(command)}");

    private static RefusedException Elsewhere(ServerSettings place) =>
        new(
            $"There is no server in {(place.Database is null ? place.Folder : "this database")}, or nobody has played there yet. "
                + "If yours was started with --Folder or --Database, name that here too."
        );

    private static string Usage(IServerCommand command) => $"{command.Name} {command.Words}";
}
