using System.Globalization;
using Gridwise.Engine.Testing;
using Gridwise.Player.Content;
using Gridwise.Press.Database;

namespace Gridwise.Game.Tests.Content;

/// <summary>A new version was installed over an older one whose issues are in use.</summary>
public sealed class NewerGameTests : IDisposable
{
    private readonly Driver driver = new(new DriverOptions { Date = new DateTime(2026, 12, 5, 9, 0, 0) });
    private readonly string shipped;

    public NewerGameTests()
    {
        shipped = Path.Combine(driver.Folder, "shipped.db");
        Print(shipped, new DateTime(2026, 10, 1), 202610, 202611, 202612, 202701);
        Assert.Equal("old 202610 202611 202612 202701", Open());
        var printed = Directory.CreateDirectory(Path.Combine(driver.Folder, "printed")).FullName;
        foreach (var month in new[] { "202612.db", "202701.db" })
            File.WriteAllText(Path.Combine(printed, month), "");
    }

    public void Dispose() => driver.Dispose();

    [Theory]
    [InlineData("2026-12-05", "old 202610 202611 202612, new 202701 202702", "202612.db")]
    [InlineData("2020-01-01", "old 202610 202611 202612, new 202701 202702", "202612.db")]
    public void Its_pages_replace_the_months_that_have_not_begun(string today, string issues, string keptPrints)
    {
        driver.World.Clock.Date = DateTime.Parse(today, CultureInfo.InvariantCulture);
        Print(shipped, new DateTime(2026, 12, 1), 202611, 202612, 202701, 202702);
        Assert.Equal(issues, Open());
        Assert.Equal(issues, Open());
        Assert.Equal(keptPrints, string.Join(' ', Directory.EnumerateFiles(Path.Combine(driver.Folder, "printed")).Select(Path.GetFileName)));
    }

    [Theory]
    [InlineData("2026-12-05", new[] { 202701, 202702 }, "old 202610 202611 202612 202701, new 202702")]
    // The computer's clock is wrong, and this version doesn't include the month.
    [InlineData("2020-01-01", new[] { 202611, 202612 }, "old 202610 202611 202612 202701")]
    public void A_month_that_was_begun_before_its_time_stays(string today, int[] months, string issues)
    {
        Directory.CreateDirectory(Path.Combine(driver.Folder, "begun"));
        new ContentFiles(driver.Folder, driver.World.Log).KeepBegun(202701);
        driver.World.Clock.Date = DateTime.Parse(today, CultureInfo.InvariantCulture);
        Print(shipped, new DateTime(2026, 12, 1), months);
        Assert.Equal(issues, Open());
    }

    [Fact]
    public void Broken_pages_of_its_own_leave_those_that_are_there()
    {
        File.WriteAllBytes(shipped, new byte[ContentDatabase.SmallestFile]);
        Assert.Equal("old 202610 202611 202612 202701", Open());
    }

    [Fact]
    public void A_virus_scanner_that_holds_the_new_copy_delays_the_pages_but_does_not_take_them()
    {
        var copy = Path.Combine(driver.Folder, ContentFiles.WorkingName);
        File.Delete(copy);
        var scanner = new FileStream(copy + ".next", FileMode.Create, FileAccess.ReadWrite, FileShare.None);
        using var release = new Timer(_ => scanner.Dispose(), null, 300, Timeout.Infinite);
        Assert.Equal("old 202610 202611 202612 202701", Open());
    }

    [Fact]
    public void A_journal_that_an_older_version_could_not_delete_does_not_damage_the_new_copy()
    {
        var copy = Path.Combine(driver.Folder, ContentFiles.WorkingName);
        var journal = copy + "-journal";
        byte[] left;
        using (var connection = ContentDatabase.Open(copy))
        {
            connection.Run("PRAGMA journal_mode=DELETE");
            // Without waiting for the disk, the journal is valid at once.
            connection.Run("PRAGMA synchronous=OFF");
            using var transaction = connection.BeginTransaction();
            connection.Run("CREATE TABLE Unfinished (ID INTEGER)");
            left = File.ReadAllBytes(journal);
        }
        File.Delete(copy);
        File.WriteAllBytes(journal, left);
        Print(shipped, new DateTime(2026, 12, 1), 202701);
        Assert.Equal("new 202701", Open());
    }

    /// <summary>Opens the working copy as at a start, and lists the issues by edition.</summary>
    private string Open()
    {
        using var connection = new ContentFiles(driver.Folder, driver.World.Log) { ShippedPath = shipped }.OpenWorkingCopy(
            "1.0.0",
            driver.World.Clock.Date,
            false,
            out _
        )!;
        return (string)
            connection.Ask(
                "SELECT group_concat(Issues, ', ') FROM (SELECT Name || ' ' || group_concat(IssueID, ' ') AS Issues FROM (SELECT * FROM Issue ORDER BY IssueID) GROUP BY Name ORDER BY Name DESC)"
            )!;
    }

    private static void Print(string path, DateTime printed, params ReadOnlySpan<int> months)
    {
        using (var writer = new ContentWriter(path))
        {
            writer.CreateAllTables();
            foreach (var month in months)
                writer.Add(
                    "Issue",
                    month,
                    ContentSchema.WriteDate(printed),
                    printed.Month == 10 ? "old" : "new",
                    "",
                    month % 100 * 10_000 + month / 100,
                    1,
                    null,
                    null
                );
            writer.Add("DataUpdates", ContentDatabase.ShippedDateName, ContentSchema.WriteDate(printed));
            writer.Complete(ContentDatabase.SmallestFile);
        }
        File.SetLastWriteTime(path, printed);
    }
}
