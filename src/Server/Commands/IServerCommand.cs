namespace Gridwise.Server.Commands;

/// <summary>A command on the server's command line.</summary>
internal interface IServerCommand
{
    string Name { get; }

    Task Run(string[] words, IServiceProvider services, TextWriter output);
}
