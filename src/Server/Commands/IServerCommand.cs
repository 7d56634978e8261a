namespace Gridwise.Server.Commands;

/// <summary>A command on the server's command line.</summary>
internal interface IServerCommand
{
    string Name { get; }

    /// <summary>What is written behind its name.</summary>
    string Words { get; }

    /// <summary>What it does, in a line.</summary>
    string Purpose { get; }

    Task Run(string[] words, IServiceProvider services, TextWriter output);
}
