namespace Gridwise.Start;

/// <summary>A separate window for messages while the game itself isn't open.</summary>
internal static class TroubleWindow
{
    private static readonly (int, int) Size = (600, 800);

    /// <summary>Explains a problem with the folder of the saves. True if the player wants to try again.
    /// The message is also written to the terminal, for players without a screen.</summary>
    /// <param name="title">Returns the title. Called when the texts are available.</param>
    public static bool Asks(Func<string> title, string message, string folder)
    {
        using var passing = MakeFolder();
        using var world = new World(new WorldOptions { DataFolder = passing?.Path ?? AppContext.BaseDirectory });
        var (heading, words) = (title(), StringTable.Get(message, folder));
        Console.Error.WriteLine($"{heading}. {words}");
        try
        {
            using var window = new GameWindow(
                world,
                new WindowOptions
                {
                    Title = "Gridwise",
                    Icon = "gridwise",
                    Size = Size,
                }
            );
            var panel = world.Show(TroubleScene.Build(heading, words)).GetBelow<TroublePanel>()!;
            window.Run();
            return panel.WantsAnotherTry;
        }
        catch (NoWindowException)
        {
            return false;
        }
    }

    /// <summary>Creates a data folder for this window. A full disk may not even have space for an empty folder; then any existing one will do,
    /// as nothing is saved.</summary>
    private static TemporaryFolder? MakeFolder()
    {
        try
        {
            return new TemporaryFolder();
        }
        catch (Exception problem) when (problem is IOException or UnauthorizedAccessException)
        {
            return null;
        }
    }
}
