namespace Gridwise.PlayerServices;

/// <summary>Checks whether the publisher offers a newer version of the game.</summary>
public static class AppUpdates
{
    /// <summary>The newer version, or null.</summary>
    public static string? Latest =>
        Settings.LatestVersion.Value is var latest && Version.TryParse(latest, out var version) && version > Version.Parse(App.version) ? latest : null;

    /// <summary>The page with the newer version, or null.</summary>
    public static string? Page => new[] { Settings.UpdateAddress.Value, Settings.LatestVersionPage.Value }.FirstOrDefault(static page => page.Length > 0);
}
