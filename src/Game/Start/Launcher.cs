using System.Text.Json;
using Gridwise.Platform;

namespace Gridwise.Start;

/// <summary>Does what the command line asks for: the game in its window, one scene alone, or a picture of it.</summary>
public static class Launcher
{
    /// <summary>The scene that is the game itself.</summary>
    private const string Game = "Game";

    private const string Title = "Gridwise";

    private const int Done = 0, Failed = 1, Misused = 2;

    /// <summary>A picture waits so long for what other threads and servers make for it.</summary>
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
            if (PlayersDesktop.Remind(options) is not { } pressed) return Done;
            link = pressed;
        }
        if (options.WantsHelp)
        {
            Console.WriteLine(StartOptions.Help);
            return Done;
        }
        // The game itself needs few of them, and is to open soon.
        if (options.ListScenes || options.Scene is not null) AllScenes.Register();
        if (options.ListScenes)
        {
            foreach (var name in SceneList.Names) Console.WriteLine(name);
            return Done;
        }
        if (options.CheckedFeed is { } feed) return FeedCheck.Look(feed, Console.Out) ? Done : Failed;
        var scene = options.Scene ?? Game;
        if (options.Scene is not null && !SceneList.Contains(scene)) throw new ArgumentException($"There is no scene named \"{scene}\"; --list-scenes names them all.");
        return options.Shot is { } file ? Photograph(options, scene, file) : Play(options, scene, link);
    }

    private static int Play(StartOptions options, string scene, string link)
    {
        // The first record that is read takes as long as all others together: another core has it behind it when the player's come.
        Task.Run(static () => (JsonSerializer.Deserialize<Dictionary<string, string>>("{}"), Statistics.FromSaveData("{}")));
        var folder = options.DataFolder ?? DataFolder.Usual;
        using var held = Hold(folder, link, out var answered);
        if (held is null) return answered ? Done : Failed;
        using var notes = new StartNotes(folder);
        // On a thread of its own, while this one waits for the desktop.
        var making = Task.Factory.StartNew(() => MakeWorld(options, folder, options.Date), TaskCreationOptions.LongRunning);
        GameWindow.Prepare(Title);
        var world = making.GetAwaiter().GetResult();
        world.Enter();
        Remember(world, options);
        world.Pictures.LookAhead();
        try
        {
            using var window = new GameWindow(world, new WindowOptions { Title = Title, Icon = "gridwise", Size = options.Size });
            world.LoadScene(scene);
            if (options.Debug) OpenPanel(world);
            if (OperatingSystem.IsWindows() && options.DataFolder is null) world.Guard("Telling Windows of the game's addresses", WindowsAddresses.Claim);
            window.Opened += GameState.ReceivedDeepLink;
            GameState.ReceivedDeepLink(link);
            using var bell = new Doorbell(folder, rung =>
            {
                world.Post(() => GameState.ReceivedDeepLink(rung));
                GameWindow.ComeForward();
            });
            window.Run();
            while (world is { BeginsAnew: true, Preferences.Trouble: null })
            {
                // The player may have changed meanwhile what the command line had asked for.
                DateTime? date = options.Date is null ? null : world.Clock.Date;
                window.GoOnWith(() =>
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
        using (world) return IsSaved(world) ? Done : Failed;
    }

    private static World MakeWorld(StartOptions options, string folder, DateTime? date)
    {
        var registering = Task.Run(GameScenes.Register);
        var world = new World(new WorldOptions { DataFolder = folder, Date = date, Random = new Random() });
        world.Log.Echo |= options.Debug;
        Firebase_Database.Debugging = options.Debug;
        MobileNotifications.Desktop = PlayersDesktop.Find(options.DataFolder is null, world.Log.WarnOnce);
        registering.GetAwaiter().GetResult();
        // Those who build the game may still exchange its files before they are wanted.
        if (options is { Scene: null, Debug: false }) PuzzleDataManager.OpenAhead();
        return world;
    }

    /// <summary>What holds from now on.</summary>
    private static void Remember(World world, StartOptions options)
    {
        ChooseLanguage(world, options);
        if (options.SharedFolder is { } shared) CloudSaveManager.SharedFolder = shared;
        if (options.FeedFolder is { } feed) Firebase_Database.Folder = feed;
        if (options.ServerAddress is { } server) Firebase_App.Address = server;
        if (options.HostedAddress is { } address) AWSConfig.Address = address;
    }

    /// <summary>The game starts beside the panel; there it can be held.</summary>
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

    /// <summary>Takes the folder of the player's saves; null when a game that is open has come to the front instead, or when the player gives up.</summary>
    private static IDisposable? Hold(string folder, string link, out bool answered)
    {
        answered = false;
        while (true)
        {
            try
            {
                if ((DataFolder.Hold(folder) ?? Doorbell.Ring(folder, link, out answered)) is { } hold) return hold;
                if (answered || !TroubleWindow.Asks(() => StringTable.Get("trouble_open"), "trouble_open.where", folder)) return null;
            }
            catch (Exception problem) when (problem is IOException or UnauthorizedAccessException)
            {
                if (!TroubleWindow.Asks(() => DiskTrouble.Title(problem), "trouble_start", folder)) return null;
            }
        }
    }

    /// <summary>Whether the last save of a closed game is on the disk. If not, the player may help and have it tried again.</summary>
    private static bool IsSaved(World world)
    {
        while (world.Preferences.Trouble is { } problem)
        {
            if (!TroubleWindow.Asks(() => DiskTrouble.Title(problem), "trouble_end", world.Options.DataFolder)) return false;
            world.Preferences.Save();
            world.Preferences.Finish();
        }
        return true;
    }

    /// <summary>Lives through the scene's first seconds as fast as it can, then writes its picture. Errors it met are told and make the exit code.</summary>
    private static int Photograph(StartOptions options, string scene, string file)
    {
        const double frame = 1.0 / 60;
        var outside = OpenQuestions.Here;
        GameScenes.Register();
        using var folder = options.DataFolder is null ? new PassingFolder() : null;
        using var held = options.DataFolder is { } saves ? DataFolder.Hold(saves) : null;
        if (folder is null && held is null)
        {
            Console.Error.WriteLine($"A game is open on {options.DataFolder}, and its saves are its own.");
            return Failed;
        }
        using var world = new World(new WorldOptions { DataFolder = options.DataFolder ?? folder!.Path, Date = options.Date, Headless = true });
        ChooseLanguage(world, options);
        var (width, height) = options.Size ?? ((int)World.Width, (int)World.Height);
        world.FitInto(width, height);
        world.LoadScene(scene);
        if (options.Debug) OpenPanel(world);
        for (var frames = Math.Max(1, Math.Ceiling(options.After / frame)); frames > 0; frames--)
        {
            outside.Await(LongestAnswer);
            world.Frame(frame);
        }
        Snapshot.Save(world, file, width, height);
        world.Close();
        foreach (var error in world.Log.Errors) Console.Error.WriteLine(error);
        Console.WriteLine(file);
        return world.Log.Errors.Count == 0 ? Done : Failed;
    }
}
