using System.Diagnostics;
using System.Text.RegularExpressions;
using Gridwise.Engine.Testing;
using Gridwise.Platform;
using Gridwise.Platform.Server;
using Gridwise.Player.PlayerServices;
using Gridwise.Player.Save;
using Gridwise.Server.Data;
using Gridwise.Server.Tests.Stage;
using Microsoft.EntityFrameworkCore;
using Microsoft.Extensions.DependencyInjection;

namespace Gridwise.Game.Tests.Save;

/// <summary>A place where the computers in a test share the save.</summary>
public interface IMeetingPlace : IDisposable
{
    /// <summary>Closes the game, and makes it share its save here from the next start on.</summary>
    void Join(Driver computer);

    /// <summary>Changes all stored times as if the clock was centuries ahead.</summary>
    void MoveClockAhead();

    static string Later(string text) => Regex.Replace(text, @"(?<=:\s*)6(?=\d{17}\b)", "7");
}

public sealed class SharedFolder : IMeetingPlace
{
    private readonly string drive = Directory.CreateTempSubdirectory("gridwise-shared-").FullName;

    public SharedFolder() => Path = Directory.CreateDirectory(System.IO.Path.Combine(drive, "saves")).FullName;

    public string Path { get; }

    private string HeldBack => System.IO.Path.Combine(drive, "held back");

    public void Join(Driver computer)
    {
        computer.World.Enter();
        CloudSaveManager.SharedFolder = Path;
        computer.Close();
    }

    public void MoveClockAhead()
    {
        foreach (var file in Directory.EnumerateFiles(Path))
            File.WriteAllText(file, IMeetingPlace.Later(File.ReadAllText(file)));
    }

    /// <summary>Empties the folder, as on a restored computer whose sync program hasn't fetched anything yet.</summary>
    public void HoldBack()
    {
        Directory.CreateDirectory(HeldBack);
        foreach (var file in Directory.EnumerateFiles(Path))
            File.Move(file, System.IO.Path.Combine(HeldBack, System.IO.Path.GetFileName(file)));
    }

    /// <summary>Fetches the files. If one was written here meanwhile, the sync program keeps both versions, one of them under another name.</summary>
    /// <param name="form">The other name, with {0} for the computer's.</param>
    /// <param name="renamesOurs">Whether the version that was written here gets the other name.</param>
    public void Fetch(string form, bool renamesOurs)
    {
        foreach (var file in Directory.EnumerateFiles(HeldBack))
        {
            var here = System.IO.Path.Combine(Path, System.IO.Path.GetFileName(file));
            var renamed = System.IO.Path.Combine(Path, string.Format(null, form, System.IO.Path.GetFileName(file).Split('.')[0]));
            if (File.Exists(here) && renamesOurs)
                File.Move(here, renamed);
            File.Move(file, File.Exists(here) ? renamed : here);
        }
    }

    /// <summary>Disconnects the drive with the folder, or connects it again.</summary>
    public void Move(bool away) => Directory.Move(away ? drive : drive + ".away", away ? drive + ".away" : drive);

    public void Dispose() => Directory.Delete(drive, true);
}

/// <summary>A player's account on a test server.</summary>
public abstract class AccountPlace : IMeetingPlace
{
    public const string Email = "anna@example.org";
    public const string Password = "secret1";

    public abstract string Address { get; }

    /// <summary>The folder of the server, which is deleted at the end.</summary>
    protected abstract string Folder { get; }

    public void Join(Driver computer)
    {
        computer.World.Enter();
        Firebase_App.Address = Address;
        computer.Close();
        using var game = TestServer.Connect(Address, computer.Folder, static _ => { });
        Task.Run(() => Enter(game)).Wait();
    }

    /// <summary>Signs in. Creates the account if it doesn't exist yet.</summary>
    public static async Task<Account> Enter(ServerConnection game) =>
        (await game.ProvidersOf(Email)).Count > 0 ? await game.SignIn(Email, Password) : await game.Register(Email, Password, "Anna");

    /// <summary>The documents that the computers have stored in the account, by the name of the part.</summary>
    public ILookup<string, Document> Read() =>
        Ask(static game => game.Read(0, default))!.Documents.ToLookup(static document => document.Path.Split('/', 3)[^1]);

    public void MoveClockAhead()
    {
        foreach (var document in Read().SelectMany(static part => part))
            Write(document with { Text = IMeetingPlace.Later(document.Text!), Written = document.Written + 100_000_000_000_000_000 });
    }

    public void Delete() =>
        Ask(static async game =>
        {
            await game.Delete(Password);
            return true;
        });

    public void Write(Document document) =>
        Ask(async game =>
        {
            await game.Write([document], default);
            return true;
        });

    public abstract void Dispose();

    private T Ask<T>(Func<ServerConnection, Task<T>> question) =>
        Task.Run(async () =>
        {
            using var game = TestServer.Connect(Address, Path.Combine(Folder, "reader"), static _ => { });
            await game.SignIn(Email, Password);
            return await question(game);
        }).Result;
}

/// <param name="database">The database to use; null for the server's own file.</param>
public sealed class SharedAccount(string? database = null) : AccountPlace
{
    public TestServer Server { get; } = Task.Run(() => TestServer.Start(database is null ? [] : ["--Database", database])).Result;

    public override string Address => Server.Address;

    protected override string Folder => Server.Folder;

    /// <summary>Makes all that is stored a day older.</summary>
    public void PassDay()
    {
        using var scope = Server.Services.CreateScope();
        scope
            .ServiceProvider.GetRequiredService<Magazine>()
            .Documents.ExecuteUpdate(static set =>
                set.SetProperty(static document => document.Written, static document => document.Written - TimeSpan.TicksPerDay)
            );
    }

    public override void Dispose() => Task.Run(async () => await Server.DisposeAsync()).Wait();
}

/// <summary>A server in a separate process. It can be stopped, and its data can be replaced by an earlier backup, as after the loss of its disk.</summary>
public sealed class MortalAccount : AccountPlace
{
    private Process? server;

    public MortalAccount() => Start();

    public override string Address { get; } = $"http://127.0.0.1:{FreePort.Find()}";

    protected override string Folder { get; } = Directory.CreateTempSubdirectory("gridwise-mortal-").FullName;

    private string Kept => Path.Combine(Folder, "copy");

    public bool HasCopy => Directory.Exists(Kept);

    public void Start() => server ??= Task.Run(() => ServerProcess.Start(Address, Folder)).Result;

    public void Stop()
    {
        server?.Kill();
        server?.WaitForExit();
        server?.Dispose();
        server = null;
    }

    /// <summary>Makes a backup. Call it while the server is stopped.</summary>
    public void Keep() => Copy(Folder, Directory.CreateDirectory(Kept).FullName);

    public void PutBack() => Copy(Kept, Folder);

    public override void Dispose()
    {
        Stop();
        Directory.Delete(Folder, true);
    }

    private static void Copy(string from, string to)
    {
        foreach (var old in Directory.EnumerateFiles(to, "server.db*"))
            File.Delete(old);
        foreach (var file in Directory.EnumerateFiles(from, "server.db*"))
            File.Copy(file, Path.Combine(to, Path.GetFileName(file)));
    }
}
