namespace Gridwise.Start;

/// <summary>A window for what the game has to say while it isn't open itself.</summary>
internal static class TroubleWindow
{
    private static readonly (int, int) Size = (600, 800);

    /// <summary>Says what is wrong with the folder of the player's saves; true when the player wants another try. On the terminal it is told too, for those who have no screen.</summary>
    /// <param name="title">Finds the words once there is a world to find them in.</param>
    public static bool Asks(Func<string> title, string message, string folder)
    {
        using var passing = MakeFolder();
        using var world = new World(new WorldOptions { DataFolder = passing?.Path ?? AppContext.BaseDirectory });
        var (heading, words) = (title(), StringTable.Get(message, folder));
        Console.Error.WriteLine($"{heading}. {words}");
        try
        {
            using var window = new GameWindow(world, new WindowOptions { Title = "Gridwise", Icon = "gridwise", Size = Size });
            var panel = world.Show(TroubleScene.Build(heading, words)).GetBelow<TroublePanel>()!;
            window.Run();
            return panel.WantsAnotherTry;
        }
        catch (NoWindowException)
        {
            return false;
        }
    }

    /// <summary>A full disk may have no room even for an empty folder. This window keeps nothing, so any that is there will do.</summary>
    private static PassingFolder? MakeFolder()
    {
        try
        {
            return new PassingFolder();
        }
        catch (Exception problem) when (problem is IOException or UnauthorizedAccessException)
        {
            return null;
        }
    }
}
