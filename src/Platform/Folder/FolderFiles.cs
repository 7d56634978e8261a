using Gridwise.Files;

namespace Gridwise.Platform.Folder;

/// <summary>Shares files through a folder that all of the player's computers can access.</summary>
public sealed class FolderFiles(string folder) : ISharedFiles
{
    /// <summary>How long an unfinished file stays. Another computer may still be writing it.</summary>
    private static readonly TimeSpan KeptFor = TimeSpan.FromDays(1);

    private readonly BlockingCalls calls = new();

    public Task<IReadOnlyList<string>> Names(CancellationToken end) =>
        calls.Run<IReadOnlyList<string>>(
            () =>
            {
                // If the parent folder is missing, the drive isn't connected. Then don't create the folder.
                if (Directory.Exists(Path.GetDirectoryName(folder)))
                    Directory.CreateDirectory(folder);
                RemoveUnfinished();
                return [.. new DirectoryInfo(folder).EnumerateFiles().Select(static file => file.Name)];
            },
            [],
            end
        );

    public Task<bool> Fetch(string name, string path, CancellationToken end) =>
        calls.Run(
            () =>
            {
                SharedFile.Copy(Path.Combine(folder, Path.GetFileName(name)), path);
                return true;
            },
            false,
            end
        );

    public Task<bool> Offer(string path, CancellationToken end) =>
        calls.Run(
            () =>
            {
                var place = Path.Combine(folder, Path.GetFileName(path));
                if (!File.Exists(place))
                    LockedFile.Replace(place, File.ReadAllBytes(path), $"{place}.{Guid.NewGuid():N}.next");
                return true;
            },
            false,
            end
        );

    /// <summary>Deletes what a killed game has left. With version 1.2.3, a virus scanner could also prevent each attempt to share an issue,
    /// and each left a file that nobody could read.</summary>
    private void RemoveUnfinished()
    {
        foreach (var file in new DirectoryInfo(folder).EnumerateFiles("*.db.*.next").Where(static file => file.LastWriteTimeUtc < DateTime.UtcNow - KeptFor))
        {
            try
            {
                file.Delete();
            }
            catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
            {
                // Another program is reading it. The next look deletes it.
            }
        }
    }
}
