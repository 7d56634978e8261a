using System.Globalization;
using ImGuiNET;

namespace Gridwise.Engine;

/// <summary>The page for browsing the data folder, with file sizes and a view of pictures. It reads files on another thread.
/// Deleting needs a second press, and files in use can't be deleted.</summary>
internal sealed class PersistentDataControlPanel(World world)
{
    private readonly string top = Path.TrimEndingDirectorySeparator(Path.GetFullPath(world.Options.DataFolder));
    private Listing shown = new("", [], null, "");
    private Task<Listing>? looking;
    private Entry? doomed;

    /// <summary>The folder that is shown.</summary>
    public string Folder => shown.Folder.Length > 0 ? shown.Folder : top;

    public void OnEvent(ControlPanelEvent happening)
    {
        if (happening != ControlPanelEvent.Hide && world.Developer.Page == "Files")
            Open(Folder);
    }

    public void Draw()
    {
        if (looking is { IsCompleted: true })
            Take(looking.Result);
        CP.Text(Folder);
        ImGui.BeginDisabled(looking is not null);
        if (ImGui.Button("Refresh"))
            Open(Folder);
        if (Folder != top)
        {
            ImGui.SameLine();
            if (ImGui.Button("[PARENT]"))
                Open(Path.GetDirectoryName(Folder)!);
        }
        CP.Text(shown.Message);
        DrawDoomed();
        if (shown.Picture is { } picture)
            world.Developer.Show(picture);
        ImGui.BeginChild("entries");
        CP.Rows(shown.Entries.Count, row => DrawRow(shown.Entries[row]));
        ImGui.EndChild();
        ImGui.EndDisabled();
    }

    private void DrawRow(Entry entry)
    {
        ImGui.PushID(entry.Path);
        ImGui.BeginDisabled(entry is { IsFolder: false, IsPicture: false });
        if (ImGui.Button(entry.IsFolder ? "Open" : "View"))
        {
            if (entry.IsFolder)
                Open(entry.Path);
            else
                Look(() => List(Folder, View(entry.Path)));
        }
        ImGui.EndDisabled();
        ImGui.SameLine();
        ImGui.BeginDisabled(IsInUse(entry));
        if (ImGui.Button("Delete"))
            doomed = entry;
        ImGui.EndDisabled();
        ImGui.SameLine();
        ImGui.TextUnformatted(string.Create(CultureInfo.InvariantCulture, $"{entry.Name}   {entry.Size / 1024.0:N1} kB   {entry.Changed:dd/MM/yyyy HH:mm:ss}"));
        ImGui.PopID();
    }

    private void DrawDoomed()
    {
        if (doomed is not { } entry)
            return;
        CP.Text($"Delete {entry.Name} for good?");
        if (ImGui.Button("Yes, delete it"))
        {
            doomed = null;
            Look(() => List(Folder, Delete(entry)));
        }
        ImGui.SameLine();
        if (ImGui.Button("No"))
            doomed = null;
    }

    /// <summary>Whether a file can't be deleted because the running game needs it or would write it again: the save, the log,
    /// and the open database with its temporary files.</summary>
    private bool IsInUse(Entry entry) =>
        Folder == top
        && (
            entry.Name is "open" or "gridwise.log"
            || entry.Name.StartsWith("preferences.", StringComparison.Ordinal)
            || Path.GetExtension(entry.Name) is ".db" or ".db-wal" or ".db-shm"
        );

    internal void Open(string folder) => Look(() => List(folder, (null, "")));

    private void Look(Func<Listing> work) => looking ??= Task.Run(work);

    private void Take(Listing found)
    {
        looking = null;
        doomed = null;
        shown.Picture?.Dispose();
        shown = found;
    }

    private static Listing List(string folder, (Texture? Picture, string Message) news)
    {
        try
        {
            var entries = new DirectoryInfo(folder)
                .EnumerateFileSystemInfos()
                .Select(static info => new Entry(info))
                .OrderBy(static entry => !entry.IsFolder)
                .ThenBy(static entry => entry.Name, StringComparer.Ordinal)
                .ToList();
            return new Listing(
                folder,
                entries,
                news.Picture,
                news.Message.Length > 0 ? news.Message : $"{entries.Count} entries, {entries.Sum(static entry => entry.Size) >> 10} kB"
            );
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            return new Listing(folder, [], news.Picture, exception.Message);
        }
    }

    private static (Texture?, string) View(string path)
    {
        try
        {
            return Texture.FromBytes(File.ReadAllBytes(path)) is { } picture ? (picture, "") : (null, "It is no picture, or too large a one.");
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            return (null, exception.Message);
        }
    }

    private static (Texture?, string) Delete(Entry entry)
    {
        try
        {
            if (entry.IsFolder)
                Directory.Delete(entry.Path, true);
            else
                File.Delete(entry.Path);
            return (null, "");
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            return (null, exception.Message);
        }
    }

    private sealed record Listing(string Folder, IReadOnlyList<Entry> Entries, Texture? Picture, string Message);

    private sealed record Entry(string Path, string Name, bool IsFolder, long Size, DateTime Changed)
    {
        public Entry(FileSystemInfo info)
            : this(info.FullName, info.Name, info is DirectoryInfo, FolderSize.Of(info), info.LastWriteTime) { }

        public bool IsPicture { get; } = !IsFolder && System.IO.Path.GetExtension(Name).ToLowerInvariant() is ".png" or ".jpg";
    }
}
