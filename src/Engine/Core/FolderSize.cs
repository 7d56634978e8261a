namespace Gridwise.Engine;

/// <summary>Measures how much disk space files take. That can take long, so call it on another thread.</summary>
public static class FolderSize
{
    /// <summary>Lists everything below a folder, without following links.</summary>
    public static EnumerationOptions Everything { get; } =
        new()
        {
            RecurseSubdirectories = true,
            IgnoreInaccessible = true,
            AttributesToSkip = FileAttributes.ReparsePoint,
        };

    /// <summary>The size in bytes of a file, or of all files below a folder. Files that disappear meanwhile count as 0.</summary>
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
