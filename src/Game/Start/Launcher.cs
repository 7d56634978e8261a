using System.Security.Cryptography;
using System.Text.Json;
using Gridwise.Platform;

namespace Gridwise.Start;

/// <summary>Runs what the command line asks for: the game in its window, a single scene, or a screenshot of one.</summary>
public static class Launcher
{
    /// <summary>The name of the scene that contains the game.</summary>
    private const string Game = "Game";

    private const string Title = "Gridwise";

    private const int Done = 0;
    private const int Failed = 1;
    private const int Misused = 2;

    /// <summary>The maximum time for which a screenshot waits for other threads and servers.</summary>
    private static readonly TimeSpan LongestAnswer = TimeSpan.FromSeconds(10);

    /// <returns>The program's exit code.</returns>
    public static int Run(IReadOnlyList<string> arguments)
    {
        try
        {
            return Run(StartOptions.Parse(arguments));
        }
        catch (ArgumentException problem)
        {
            Console.Error.WriteLine(problem.Message);
            Console.Error.WriteLine("--help names all options.");
            return Misused;
        }
    }

    private static int Run(StartOptions options)
    {
        var link = options.Link;
        if (options.Reminds)
        {
            if (PlayersDesktop.Remind(options) is not { } pressed)
                return Done;
            link = pressed;
        }
        if (options.WantsHelp)
        {
            Console.WriteLine(StartOptions.Help);
            return Done;
        }
        // The game doesn't need all scenes, and has to start quickly.
        if (options.ListScenes || options.Scene is not null)
            AllScenes.Register();
        if (options.ListScenes)
        {
            foreach (var name in SceneList.Names)
                Console.WriteLine(name);
            return Done;
        }
        if (options.CheckedFeed is { } feed)
            return FeedCheck.Run(feed, Console.Out) ? Done : Failed;
        var scene = options.Scene ?? Game;
        if (options.Scene is not null && !SceneList.Contains(scene))
            throw new ArgumentException($"There is no scene named \"{scene}\"; --list-scenes names them all.");
        return options.Shot is { } file ? Photograph(options, scene, file) : Play(options, scene, link);
    }

    private static int Play(StartOptions options, string scene, string link)
    {
        if (OperatingSystem.IsWindows() && LoneProgram.LacksFiles)
        {
            LoneProgram.Explain();
            return Failed;
        }
        // The first use of the JSON reader and of checksums takes as long as all others together. Do it on other cores, before the player's data is needed.
        Task.Run(static () => SHA256.HashData([]));
        Task.Run(static () => (JsonSerializer.Deserialize<Dictionary<string, string>>("{}"), Statistics.FromSaveData("{}")));
        var folder = options.DataFolder ?? DataFolder.Usual;
        using var held = Hold(folder, link, out var answered);
        if (held is null)
        {
            if (answered && link.Length == 0)
                Console.Error.WriteLine("Gridwise is already open. To start it with other options, close it first.");
            return answered ? Done : Failed;
        }
        using var notes = new StartupProfile(folder);
        // Create the world on another thread, while this one waits for the desktop.
        var making = Task.Factory.StartNew(() => MakeWorld(options, folder, options.Date), TaskCreationOptions.LongRunning);
        try
        {
            GameWindow.Prepare(Title);
        }
        catch (DllNotFoundException problem) when (OperatingSystem.IsLinux())
        {
            OldSystem.Explain(problem);
            return Failed;
        }
        var world = making.GetAwaiter().GetResult();
        world.Enter();
        AppDomain.CurrentDomain.UnhandledException += (_, death) => world.Log.Error(Log.Died, (Exception)death.ExceptionObject);
        Remember(world, options);
        world.Pictures.LookAhead();
        try
        {
            using var window = new GameWindow(
                world,
                new WindowOptions
                {
                    Title = Title,
                    Icon = "gridwise",
                    Size = options.Size,
                }
            );
            world.LoadScene(scene);
            if (options.Debug)
                OpenPanel(world);
            if (OperatingSystem.IsWindows() && options.DataFolder is null)
                world.Guard("Telling Windows of the game's addresses", WindowsAddresses.Claim);
            window.Opened += GameState.ReceivedDeepLink;
            GameState.ReceivedDeepLink(link);
            // The desktop has started this process in the background, where Windows would leave the new window.
            if (options.Reminds)
                GameWindow.ComeForward();
            using var bell = new SingleInstance(
                folder,
                () => world.QuitRequested,
                rung =>
                {
                    world.Post(() => GameState.ReceivedDeepLink(rung));
                    GameWindow.ComeForward();
                }
            );
            window.Run();
            while (world is { BeginsAnew: true, Preferences.Trouble: null })
            {
                // Only keep the date. The player may have changed what the other command-line options had set.
                DateTime? date = options.Date is null ? null : world.Clock.Date;
                window.ReplaceWorld(() =>
                {
                    world.Dispose();
                    return world = MakeWorld(options, folder, date);
                });
                world.LoadScene(scene);
                window.Run();
            }
        }
        catch (NoWindowException problem)
        {
            Console.Error.WriteLine(problem.Message);
            world.Dispose();
            return Failed;
        }
        using (world)
            return IsSaved(world) ? Done : Failed;
    }

    private static World MakeWorld(StartOptions options, string folder, DateTime? date)
    {
        var registering = Task.Run(GameScenes.Register);
        var world = new World(
            new WorldOptions
            {
                DataFolder = folder,
                Date = date,
                Random = new Random(),
            }
        );
        world.Log.Echo |= options.Debug;
        if (options.Language is null)
            world.Pictures.LookAhead();
        Firebase_Database.Debugging = options.Debug;
        MobileNotifications.Desktop = PlayersDesktop.Find(options.DataFolder is null, world.Log.WarnOnce);
        registering.GetAwaiter().GetResult();
        // Not with debugging, as developers may still replace the files before they are needed.
        if (options is { Scene: null, Debug: false })
            PuzzleDataManager.OpenAhead();
        return world;
    }

    /// <summary>Saves the settings from the command line, which stay valid for later starts.</summary>
    private static void Remember(World world, StartOptions options)
    {
        ChooseLanguage(world, options);
        if (options.SharedFolder is { } shared)
            CloudSaveManager.SharedFolder = shared;
        if (options.FeedFolder is { } feed)
            Firebase_Database.Folder = feed;
        if (options.ServerAddress is { } server)
            Firebase_App.Address = server;
        if (options.HostedAddress is { } address)
            AWSConfig.Address = address;
    }

    /// <summary>Opens the developer panel. The game isn't paused, but can be paused there.</summary>
    private static void OpenPanel(World world)
    {
        world.Developer.Holds = false;
        world.Developer.Visible = true;
    }

    private static void ChooseLanguage(World world, StartOptions options)
    {
        if (options.Language is { } language && !world.Localisation.SetPreferredLanguage(language))
            throw new ArgumentException($"There are no words in \"{language}\", only in {string.Join(", ", world.Localisation.SupportedLanguages)}.");
    }

    /// <summary>Locks the folder with the saves. Null if a game is already open, which then comes to the front, or if the player cancels.</summary>
    private static IDisposable? Hold(string folder, string link, out bool answered)
    {
        answered = false;
        while (true)
        {
            try
            {
                if ((DataFolder.Hold(folder) ?? SingleInstance.NotifyOpenGame(folder, link, out answered)) is { } hold)
                    return hold;
                if (answered || !TroubleWindow.Asks(() => StringTable.Get("trouble_open"), "trouble_open.where", folder))
                    return null;
            }
            catch (Exception problem) when (problem is IOException or UnauthorizedAccessException)
            {
                if (!TroubleWindow.Asks(() => DiskTrouble.Title(problem), "trouble_start", folder))
                    return null;
            }
        }
    }

    /// <summary>Whether the last save was written to disk when the game was closed. If not, the player can solve the problem and try again.</summary>
    private static bool IsSaved(World world)
    {
        while (world.Preferences.Trouble is { } problem)
        {
            if (!TroubleWindow.Asks(() => DiskTrouble.Title(problem), "trouble_end", world.Options.DataFolder))
                return false;
            CreateAgain(world.Options.DataFolder);
            world.Preferences.Save();
            world.Preferences.Finish();
        }
        return true;
    }

    /// <summary>Creates the folder if the player has deleted it while the game was open, as the game still has the whole save.</summary>
    private static void CreateAgain(string folder)
    {
        try
        {
            Directory.CreateDirectory(folder);
        }
        catch (Exception problem) when (problem is IOException or UnauthorizedAccessException)
        {
            // Saving fails, too, and the player is asked again.
        }
    }

    /// <summary>Runs the first seconds of a scene as fast as possible, and saves a screenshot. Errors are printed, and set the exit code.</summary>
    private static int Photograph(StartOptions options, string scene, string file)
    {
        const double frame = 1.0 / 60;
        var outside = PendingRequests.Current;
        GameScenes.Register();
        using var folder = options.DataFolder is null ? new TemporaryFolder() : null;
        using var held = options.DataFolder is { } saves ? DataFolder.Hold(saves) : null;
        if (folder is null && held is null)
        {
            Console.Error.WriteLine($"A game is open on {options.DataFolder}, and its saves are its own.");
            return Failed;
        }
        using var world = new World(
            new WorldOptions
            {
                DataFolder = options.DataFolder ?? folder!.Path,
                Date = options.Date,
                Headless = true,
            }
        );
        ChooseLanguage(world, options);
        var (width, height) = options.Size ?? ((int)World.Width, (int)World.Height);
        world.FitInto(width, height);
        world.LoadScene(scene);
        if (options.Debug)
            OpenPanel(world);
        for (var frames = Math.Max(1, Math.Ceiling(options.After / frame)); frames > 0; frames--)
        {
            outside.Await(LongestAnswer);
            world.Frame(frame);
        }
        Snapshot.Save(world, file, width, height);
        world.Close();
        foreach (var error in world.Log.Errors)
            Console.Error.WriteLine(error);
        Console.WriteLine(file);
        return world.Log.Errors.Count == 0 ? Done : Failed;
    }
}
