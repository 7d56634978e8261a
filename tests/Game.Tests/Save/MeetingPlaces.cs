using System.Text.RegularExpressions;
using Gridwise.Engine.Testing;
using Gridwise.Platform;
using Gridwise.Platform.Server;
using Gridwise.PlayerServices;
using Gridwise.Save;
using Gridwise.Server.Tests.Stage;

namespace Gridwise.Game.Tests.Save;

/// <summary>Where the computers of a test meet.</summary>
public interface IMeetingPlace : IDisposable
{
    /// <summary>Closes the game, and has it share its save from the next start on.</summary>
    void Join(Driver computer);

    /// <summary>What lies there was written by a clock that is centuries ahead.</summary>
    void MoveClockAhead();

    static string Later(string text) => Regex.Replace(text, @"(?<=:\s*)6(?=\d{17}\b)", "7");
}

public sealed class SharedFolder : IMeetingPlace
{
    public string Path { get; } = Directory.CreateTempSubdirectory("gridwise-shared-").FullName;

    public void Join(Driver computer)
    {
        computer.World.Enter();
        CloudSaveManager.SharedFolder = Path;
        computer.Close();
    }

    public void MoveClockAhead()
    {
        foreach (var file in Directory.EnumerateFiles(Path)) File.WriteAllText(file, IMeetingPlace.Later(File.ReadAllText(file)));
    }

    public void Dispose() => Directory.Delete(Path, true);
}

/// <summary>A player's account on a server of our own.</summary>
/// <param name="database">None for the server's own file.</param>
public sealed class SharedAccount(string? database = null) : IMeetingPlace
{
    public const string Email = "anna@example.org", Password = "secret1";

    private bool registered;

    public TestServer Server { get; } = Task.Run(() => TestServer.Start(database is null ? [] : ["--Database", database])).Result;

    public void Join(Driver computer)
    {
        computer.World.Enter();
        Firebase_App.Address = Server.Address;
        computer.Close();
        using var game = TestServer.Connect(Server.Address, computer.Folder, static _ => { });
        Task.Run(() => registered ? game.SignIn(Email, Password) : game.Register(Email, Password, "Anna")).Wait();
        registered = true;
    }

    /// <summary>What the account has of its computers, by the name of the part.</summary>
    public ILookup<string, Document> Read() => Ask(static game => game.Read(0, default))!.Documents.ToLookup(static document => document.Path.Split('/', 3)[^1]);

    public void MoveClockAhead()
    {
        foreach (var document in Read().SelectMany(static part => part)) Write(document with { Text = IMeetingPlace.Later(document.Text!), Written = document.Written + 100_000_000_000_000_000 });
    }

    public void Delete() => Ask(async game =>
    {
        await game.Delete(Password);
        return true;
    });

    public void Write(Document document) => Ask(async game =>
    {
        await game.Write([document], default);
        return true;
    });

    private T Ask<T>(Func<ServerConnection, Task<T>> question) => Task.Run(async () =>
    {
        using var game = TestServer.Connect(Server.Address, Path.Combine(Server.Folder, "reader"), static _ => { });
        await game.SignIn(Email, Password);
        return await question(game);
    }).Result;

    public void Dispose() => Task.Run(async () => await Server.DisposeAsync()).Wait();
}
