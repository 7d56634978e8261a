using System.Globalization;
using System.Text.Json;
using Gridwise.Press.Database;

namespace Gridwise.Press.Publishing;

/// <summary>The folder that games take new content from. Each list is a folder of small JSON files, so that nobody who adds one touches another's.</summary>
public static class PublishedFolder
{
    /// <summary>Where the databases lie, and below it the lists that name them.</summary>
    public const string Files = "PuzzleData";

    public const string Months = "PuzzleData/monthlyIssues", Specials = "PuzzleData/specialIssues", Data = "PuzzleData/dataIssues", Covers = "PuzzleData/Covers";

    /// <summary>Puts a printed database into the folder, and then names it in the list it belongs to. Gives what was added to the lists.</summary>
    public static IReadOnlyList<PublishedFile> Publish(string database, string folder, DateTime published, DateTime goLive, string? minGameVersion)
    {
        var name = Path.GetFileName(database);
        var common = new PublishedFile { Filename = name, PublishedDate = published, GoLiveDate = goLive, MinGameVersion = minGameVersion };
        var entries = ReadIssues(database, common);
        Put(Path.Combine(folder, Files, name), next => File.Copy(database, next));
        if (entries.Count == 0) entries.Add((Data, Path.GetFileNameWithoutExtension(name), common));
        foreach (var (list, key, entry) in entries)
            Put(Path.Combine(folder, list, key + ".json"), next => File.WriteAllBytes(next, JsonSerializer.SerializeToUtf8Bytes<PublishedFile[]>([entry], Format)));
        return [.. entries.Select(static entry => entry.File)];
    }

    private static JsonSerializerOptions Format { get; } = new() { WriteIndented = true, IgnoreReadOnlyProperties = true };

    private static List<(string List, string Key, PublishedFile File)> ReadIssues(string database, PublishedFile common)
    {
        var issues = new List<(string, string, PublishedFile)>();
        using var connection = ContentDatabase.Open(database, true);
        if (connection.Ask("PRAGMA quick_check(1)") is not "ok") throw new InvalidDataException("It is damaged.");
        if (connection.Ask("SELECT COUNT(*) FROM sqlite_master") is 0L) throw new InvalidDataException("There is nothing in it.");
        if (!connection.HasTable("Issue")) return issues;
        using var command = connection.Prepare("SELECT IssueID, Name, Description, Date FROM Issue");
        using var reader = command.ExecuteReader();
        while (reader.Read())
        {
            var isMonth = !reader.IsDBNull(3) && reader.GetInt32(3) > 0;
            var entry = common with { dbID = reader.GetInt32(0), Title = reader.GetString(1), Description = reader.IsDBNull(2) ? null : reader.GetString(2) };
            // A month's list is found by its year and month, which its number is made of.
            issues.Add((isMonth ? Months : Specials, entry.dbID.ToString(CultureInfo.InvariantCulture), entry));
        }
        return issues;
    }

    /// <summary>Nobody is to see half a file.</summary>
    private static void Put(string path, Action<string> write)
    {
        Directory.CreateDirectory(Path.GetDirectoryName(path)!);
        var next = $"{path}.{Guid.NewGuid():N}.next";
        write(next);
        File.Move(next, path, true);
    }
}
