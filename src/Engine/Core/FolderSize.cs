namespace Gridwise.Engine;

/// <summary>Tells how much room files take on the disk. It can take long, so ask on another thread.</summary>
public static class FolderSize
{
    /// <summary>All below a folder. Links lead elsewhere.</summary>
    public static EnumerationOptions Everything { get; } = new() { RecurseSubdirectories = true, IgnoreInaccessible = true, AttributesToSkip = FileAttributes.ReparsePoint };

    /// <summary>The bytes of a file, or of all below a folder. What goes meanwhile counts nothing.</summary>
    public static long Of(FileSystemInfo info)
    {
        try
        {
            return info is DirectoryInfo folder ? folder.EnumerateFiles("*", Everything).Sum(Of) : ((FileInfo)info).Length;
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            return 0;
        }
    }
}
