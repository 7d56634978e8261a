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

    /// <summary>Room for a few saves and what is printed later.</summary>
    private const int Room = 4 << 20;

    /// <summary>Takes the folder for this game alone, as two that write the same saves would spoil them. Null when another has it; an exception tells that nothing can be written or read there.</summary>
    public static IDisposable? Hold(string folder)
    {
        Directory.CreateDirectory(folder);
        if (Take(folder) is not { } hold) return null;
        try
        {
            TryWriting(folder, Room + ContentFiles.RoomWanted(folder));
            HeldFile.Outwait(() => TryReading(Path.Combine(folder, "preferences.json")));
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
        catch (IOException problem) when (HeldFile.Explains(problem))
        {
            return null;
        }
    }

    private static void TryWriting(string folder, long wanted)
    {
        using var room = new FileStream(Path.Combine(folder, "room"), FileMode.Create, FileAccess.Write, FileShare.ReadWrite | FileShare.Delete, 1, FileOptions.DeleteOnClose);
        // The same few bytes again and again: to clear megabytes in memory takes longer than to write them.
        for (var part = new byte[1 << 16]; wanted > 0; wanted -= part.Length) room.Write(part);
    }

    /// <summary>Without the newest save, the game would go on from an older one.</summary>
    private static void TryReading(string save)
    {
        if (File.Exists(save)) File.OpenRead(save).Dispose();
    }
}
