namespace Gridwise.Start;

/// <summary>The folder with the player's saves, settings and content.</summary>
internal static class DataFolder
{
    /// <summary>The default folder on this system.</summary>
    public static string Usual
    {
        get
        {
            var place = Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData, Environment.SpecialFolderOption.DoNotVerify);
            return Path.Combine(place.Length > 0 ? place : AppContext.BaseDirectory, OperatingSystem.IsLinux() ? "gridwise" : "Gridwise");
        }
    }

    /// <summary>The free space needed for a few saves and new content.</summary>
    private const int Room = 4 << 20;

    /// <summary>Locks the folder, as two games writing the same saves would damage them. Null if another game has locked it.
    /// Throws an exception if the folder can't be read or written.</summary>
    public static IDisposable? Hold(string folder)
    {
        Directory.CreateDirectory(folder);
        if (Take(folder) is not { } hold)
            return null;
        try
        {
            TryWriting(folder, Room + ContentFiles.RoomWanted(folder));
            foreach (var name in (string[])["preferences.json", "server.json"])
                LockedFile.Retry(() => TryReading(Path.Combine(folder, name)));
            return hold;
        }
        catch
        {
            hold.Dispose();
            throw;
        }
    }

    private static FileStream? Take(string folder)
    {
        try
        {
            return new FileStream(Path.Combine(folder, "open"), FileMode.OpenOrCreate, FileAccess.ReadWrite, FileShare.None);
        }
        catch (IOException problem) when (LockedFile.IsCauseOf(problem))
        {
            return null;
        }
    }

    private static void TryWriting(string folder, long wanted)
    {
        using var room = new FileStream(
            Path.Combine(folder, "room"),
            FileMode.Create,
            FileAccess.Write,
            FileShare.ReadWrite | FileShare.Delete,
            1,
            FileOptions.DeleteOnClose
        );
        // Write a small buffer repeatedly, as allocating megabytes would take longer than writing them.
        for (var part = new byte[1 << 16]; wanted > 0; wanted -= part.Length)
            room.Write(part);
    }

    /// <summary>Checks that the save or the account is readable. Otherwise, the game would continue from an older save, or with a new account.</summary>
    private static void TryReading(string file)
    {
        if (File.Exists(file))
            File.OpenRead(file).Dispose();
    }
}
