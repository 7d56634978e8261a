using System.Diagnostics;
using System.Runtime.InteropServices;
using System.Text.Json;
using Gridwise.AppFrame;
using Gridwise.Game.Tests.Pages;
using Gridwise.Player.Content;
using Gridwise.Player.Save;
using Gridwise.Press.Publishing;
using Gridwise.Rules;

namespace Gridwise.Game.Tests.Content;

/// <summary>A sleeping network drive neither responds nor reports an error. Named pipes without a writer behave the same.</summary>
public sealed partial class SilentOutsideTests : IDisposable
{
    /// <summary>Closing may take two seconds, plus some time on a busy computer.</summary>
    private static readonly TimeSpan Farewell = TimeSpan.FromSeconds(10);
    private static readonly TimeSpan FarTooLong = TimeSpan.FromSeconds(90);

    private readonly string shared = Directory.CreateTempSubdirectory("gridwise-silent-").FullName;
    private readonly List<string> pipes = [];

    public void Dispose()
    {
        // Open and close the pipes, so that pending reads end.
        foreach (var pipe in pipes)
            if (File.Exists(pipe))
                new FileStream(pipe, FileMode.Open, FileAccess.ReadWrite, FileShare.ReadWrite, 0).Dispose();
        Directory.Delete(shared, true);
    }

    [Fact]
    public async Task The_magazine_starts_plays_and_closes_beside_folders_that_never_answer()
    {
        Assert.SkipWhen(OperatingSystem.IsWindows(), "It has no such files.");
        var end = TestContext.Current.CancellationToken;
        await Task.Run(Read, end).WaitAsync(FarTooLong, end);
    }

    private void Read()
    {
        using var magazine = new Magazine(null, "Firebase_Database");
        var reader = magazine.Driver;
        var feed = Path.Combine(reader.Folder, "feed");
        Directory.CreateDirectory(Path.Combine(feed, PublishedFolder.Specials));
        File.WriteAllText(
            Path.Combine(feed, PublishedFolder.Specials, "92.json"),
            JsonSerializer.Serialize<PublishedFile[]>([
                new PublishedFile
                {
                    dbID = 92,
                    Filename = "92.db",
                    Title = "#2.Harbour",
                    PublishedDate = new DateTime(2026, 10, 20),
                },
            ])
        );
        MakePipe(Path.Combine(feed, PublishedFolder.Files, "92.db"));
        MakePipe(Path.Combine(shared, "issues", "202609.db"));
        MakePipe(Path.Combine(shared, "Sleeper.save.json"));
        CloudSaveManager.SharedFolder = shared;

        for (var day = 0; day < 2; day++)
        {
            reader.StepSeconds(10);
            var closing = Stopwatch.StartNew();
            reader.Close();
            Assert.InRange(closing.Elapsed, TimeSpan.Zero, Farewell);
            reader.Begin();
            reader.StepUntil(static () => LoadGridwise.GamePlaying, 20, "the start of play");
            PuzzleDataManager.instance!.SavePuzzleUnlocked(PuzzleType.Sudoku, 131 + day * 10, PuzzleDifficulty.Hard);
        }
        magazine.Open(Magazine.Month, 2);
        reader.AssertNoErrors();
    }

    private void MakePipe(string path)
    {
        Directory.CreateDirectory(Path.GetDirectoryName(path)!);
        Assert.Equal(0, MakeFifo(path, 0b110_100_100));
        pipes.Add(path);
    }

    [LibraryImport("libc", EntryPoint = "mkfifo", StringMarshalling = StringMarshalling.Utf8)]
    private static partial int MakeFifo(string path, uint mode);
}
