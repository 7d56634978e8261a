/*
 * Lists the steps of the start with the time each took and, while the boot is held, offers
 * switches and ways to delete files. A background task measures the sizes, and its result stays in
 * the measuring field until Change clears it; the next draw then starts a new one. The deleting
 * buttons are disabled while a task runs, so the page doesn't delete files while it measures them.
 */
using System.Globalization;
using ImGuiNET;

namespace Gridwise.AppFrame;

/// <summary>The developer panel's page on the start: shows its steps, and while it is paused at the splash,
/// also the files on the disk and the switches.</summary>
internal sealed class StartPage(LoadGridwise boot)
{
    /// <summary>File sizes in bytes. Each time the cache is cleaned, smaller files are deleted, down to the smallest size.</summary>
    private const long LargeFile = 2 << 20;
    private const long SmallFile = 32 << 10;

    private readonly string data = World.Current.Options.DataFolder;
    private readonly string cache = new ContentFiles(World.Current.Options.DataFolder, World.Current.Log).PrintedFolder;
    private long clearCacheFileSize = LargeFile;
    private Task<string>? measuring;

    public void Draw()
    {
        // CloudSaveManager is asked for the name only once there is a save manager; until then the
        // machine's own name stands in.
        CP.Text($"This computer is {(GameSaveManager.instance is null ? Environment.MachineName : CloudSaveManager.ComputerName)}");
        if (boot.Held)
            DrawSplash();
        if (LoadGridwise.HasPreviouslyBooted && ImGui.Button("Forget the first start"))
            LoadGridwise.ForgetFirstBoot();
        // Steps at 0.50 s and 1.20 s show +0.50 and +0.70, as the first is counted from zero.
        var before = TimeSpan.Zero;
        foreach (var (at, text) in boot.BootLog)
        {
            CP.Text(string.Create(CultureInfo.InvariantCulture, $"{at.TotalSeconds:0.00} s  (+{(at - before).TotalSeconds:0.00})  {text}"));
            before = at;
        }
    }

    /// <summary>Nothing uses the files yet, so they can be deleted.</summary>
    private void DrawSplash()
    {
        if (ImGui.Button("Go on"))
            boot.Held = false;
        var shows = boot.ShowBootLog;
        if (ImGui.Checkbox("Show boot log", ref shows))
            boot.ShowBootLog = shows;
        var allowed = CONFIGPU.Allowed;
        if (ImGui.Checkbox("A tester's switches hold", ref allowed))
            CONFIGPU.Allowed = allowed;
        // Starts a task only if none is kept, or each draw would measure the folders again.
        measuring ??= Task.Run(Measure);
        // Result is read only after success: it would block the draw on an unfinished task and
        // throw on a failed one.
        CP.Text(measuring.IsCompletedSuccessfully ? measuring.Result : "Measuring");
        var content = Path.Combine(data, ContentFiles.WorkingName);
        ImGui.BeginDisabled(!measuring.IsCompleted);
        if (File.Exists(content) && ImGui.Button("Lay the puzzles anew"))
            Change(() => File.Delete(content));
        if (ImGui.Button("Clean the cache"))
            Change(CleanCache);
        ImGui.EndDisabled();
    }

    /// <summary>
    /// Runs a deletion and logs a failure of the disk or of access rights; other exceptions pass
    /// through. The sizes are measured again even after a failure, since some files may already be
    /// gone.
    /// </summary>
    private void Change(Action change)
    {
        try
        {
            change();
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            World.Current.Log.Warn(exception.Message);
        }
        measuring = null;
    }

    /// <summary>Deletes months that were printed in advance. The press prints them again.</summary>
    private void CleanCache()
    {
        World.Current.Log.Warn($"CleanCache: {clearCacheFileSize}");
        var folder = new DirectoryInfo(cache);
        // A folder that doesn't exist counts as empty, because GetFiles would throw.
        foreach (var file in folder.Exists ? folder.GetFiles("*", FolderSize.Everything).Where(file => file.Length >= clearCacheFileSize) : [])
        {
            World.Current.Log.Warn($"DELETING CACHED FILE: {file.FullName}");
            file.Delete();
        }
        // The limit halves after each complete cleaning: 2 MB, 1 MB, 512 KB and so on, until the
        // seventh click reaches 32 KB and stays there. If a deletion throws, this line is skipped
        // and the next click tries the same limit.
        clearCacheFileSize = Math.Max(SmallFile, clearCacheFileSize / 2);
    }

    private string Measure()
    {
        var content = new FileInfo(Path.Combine(data, ContentFiles.WorkingName));
        return $"""
            {(content.Exists ? $"Local Puzzles File exists: {InMegabytes(content)}" : "No local Puzzles File")}
            Data Directory size: {InMegabytes(new DirectoryInfo(data))}
            Cache Directory size: {InMegabytes(new DirectoryInfo(cache))}
            """;
    }

    /// <summary>
    /// Dividing by a double keeps the fraction: 1,572,864 bytes become 1.50MB.
    /// </summary>
    private static string InMegabytes(FileSystemInfo what) => string.Create(CultureInfo.InvariantCulture, $"{FolderSize.Of(what) / (double)(1 << 20):N2}MB");
}
