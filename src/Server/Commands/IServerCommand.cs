namespace Gridwise.Server.Commands;

/// <summary>A command of the server's command line.</summary>
internal interface IServerCommand
{
    string Name { get; }

    /// <summary>The parameters, as shown in the help.</summary>
    string Words { get; }

    /// <summary>A one-line description.</summary>
    string Purpose { get; }

    Task Run(string[] words, IServiceProvider services, TextWriter output);
}
