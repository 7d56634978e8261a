namespace Gridwise.Platform.Folder;

/// <summary>Shared files in a folder that all computers see.</summary>
public sealed class FolderFiles(string folder) : ISharedFiles
{
    public IReadOnlyList<string> Names => Try(() => Directory.CreateDirectory(folder).EnumerateFiles().Select(file => file.Name).ToList(), []);

    public bool Fetch(string name, string path) => Try(() =>
    {
        File.Copy(Path.Combine(folder, Path.GetFileName(name)), path, true);
        return true;
    }, false);

    public bool Offer(string path) => Try(() =>
    {
        var place = Path.Combine(folder, Path.GetFileName(path));
        if (File.Exists(place)) return true;
        // Nobody is to see half a file.
        var next = $"{place}.{Guid.NewGuid():N}.next";
        try
        {
            File.Copy(path, next);
            File.Move(next, place, true);
        }
        finally
        {
            File.Delete(next);
        }
        return true;
    }, false);

    private static T Try<T>(Func<T> attempt, T otherwise)
    {
        try
        {
            return attempt();
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            return otherwise;
        }
    }
}
