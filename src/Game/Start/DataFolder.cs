namespace Gridwise.Start;

/// <summary>Where a player's saves, settings and content are kept.</summary>
internal static class DataFolder
{
    /// <summary>The place this kind of system has for it.</summary>
    public static string Usual
    {
        get
        {
            var place = Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData, Environment.SpecialFolderOption.DoNotVerify);
            return Path.Combine(place.Length > 0 ? place : AppContext.BaseDirectory, OperatingSystem.IsLinux() ? "gridwise" : "Gridwise");
        }
    }

    /// <summary>Takes the folder for this game alone, as two that write the same saves would spoil them. Null when another has it.</summary>
    public static IDisposable? Hold(string folder)
    {
        Directory.CreateDirectory(folder);
        try
        {
            return new FileStream(Path.Combine(folder, "open"), FileMode.OpenOrCreate, FileAccess.ReadWrite, FileShare.None);
        }
        catch (IOException)
        {
            return null;
        }
    }
}
