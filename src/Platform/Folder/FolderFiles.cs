using Gridwise.Files;

namespace Gridwise.Platform.Folder;

/// <summary>Shares files through a folder that all of the player's computers can access.</summary>
public sealed class FolderFiles(string folder) : ISharedFiles
{
    private readonly BlockingCalls calls = new();

    public Task<IReadOnlyList<string>> Names(CancellationToken end) =>
        calls.Run<IReadOnlyList<string>>(
            () =>
            {
                // If the parent folder is missing, the drive isn't connected. Then don't create the folder.
                if (Directory.Exists(Path.GetDirectoryName(folder)))
                    Directory.CreateDirectory(folder);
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
}
