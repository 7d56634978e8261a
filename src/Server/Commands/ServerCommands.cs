using Gridwise.Server.Running;

namespace Gridwise.Server.Commands;

/// <summary>What the publisher does at the server itself: whoever can write to its disk needs no other right.</summary>
internal static class ServerCommands
{
    private static readonly IServerCommand[] All = [new GiftCommand(), new LettersCommand(), new AnswerCommand(), new PayCommand(), new BackupsCommand()];

    /// <summary>Words come first, and settings such as --Database after them.</summary>
    public static async Task<int> Run(string name, string[] arguments)
    {
        var words = arguments.TakeWhile(static word => !word.StartsWith("--", StringComparison.Ordinal)).ToArray();
        try
        {
            var command = Array.Find(All, command => command.Name == name) ?? throw new Refusal($"There is no command \"{name}\". There are: {string.Join(", ", All.Select(static command => command.Name))}.");
            await using var server = MagazineServer.Build(arguments[words.Length..]);
            await MagazineServer.Prepare(server);
            await using var scope = server.Services.CreateAsyncScope();
            await command.Run(words, scope.ServiceProvider, Console.Out);
            return 0;
        }
        catch (Exception problem) when (problem is Refusal || MagazineServer.IsSetting(problem))
        {
            await Console.Error.WriteLineAsync(problem.Message);
            return 1;
        }
    }
}
