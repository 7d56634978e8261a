namespace Gridwise.Platform.Folder;

/// <summary>A publisher whose lists are folders of JSON files. They can be added to while games read them.</summary>
public sealed class FolderPublisher(string folder) : IPublisher
{
    private readonly Dictionary<string, string> known = [];

    public IReadOnlyDictionary<string, string>? News(string list)
    {
        try
        {
            var place = new DirectoryInfo(Path.Combine(folder, list));
            FileInfo[] files = place.Exists ? [.. place.EnumerateFiles("*.json").Where(static file => file.Length > 0).OrderBy(static file => file.Name, StringComparer.Ordinal)] : [];
            var state = string.Join('|', files.Select(static file => $"{file.Name} {StateOf(file)}"));
            if (known.GetValueOrDefault(list, "") == state) return null;
            var documents = files.ToDictionary(static file => Path.GetFileNameWithoutExtension(file.Name), static file => File.ReadAllText(file.FullName));
            known[list] = state;
            return documents;
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            // Somebody is at it: next time.
            return null;
        }
    }

    public string StateOf(string file)
    {
        try
        {
            return new FileInfo(Path.Combine(folder, file)) is { Exists: true } found ? StateOf(found) : "";
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            return "";
        }
    }

    public bool Fetch(string file, string path)
    {
        try
        {
            File.Copy(Path.Combine(folder, file), path, true);
            return true;
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            return false;
        }
    }

    private static string StateOf(FileInfo file) => $"{file.Length} {file.LastWriteTimeUtc.Ticks}";
}
