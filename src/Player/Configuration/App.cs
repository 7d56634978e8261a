namespace Gridwise.Player.Configuration;

/// <summary>Facts about this build of the game.</summary>
public static class App
{
    public static string version { get; } = typeof(App).Assembly.GetName().Version!.ToString(3);
}
