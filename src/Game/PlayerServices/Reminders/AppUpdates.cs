namespace Gridwise.PlayerServices;

/// <summary>Compares this version with the one that the publisher offers.</summary>
public static class AppUpdates
{
    /// <summary>The newer one, or null.</summary>
    public static string? Latest =>
        Settings.LatestVersion.Value is var latest && Version.TryParse(latest, out var version) && version > Version.Parse(App.version) ? latest : null;

    /// <summary>Where it can be had, or null.</summary>
    public static string? Page => new[] { Settings.UpdateAddress.Value, Settings.LatestVersionPage.Value }.FirstOrDefault(static page => page.Length > 0);
}
