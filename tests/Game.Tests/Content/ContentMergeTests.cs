using System.Globalization;
using Gridwise.Player.Content;
using Gridwise.Press.Database;
using Gridwise.Press.Events;
using Gridwise.Press.Publishing;
using Gridwise.Rules;
using Gridwise.Scenes;
using Microsoft.Data.Sqlite;

namespace Gridwise.Game.Tests.Content;

public sealed class ContentMergeTests : IDisposable
{
    private readonly string folder = Directory.CreateTempSubdirectory("gridwise-merge-").FullName;
    private readonly SqliteConnection working;

    public ContentMergeTests()
    {
        Print("working.db", writer =>
        {
            writer.CreateAllTables();
            foreach (var (issue, page) in new[] { (202610, 1), (202610, 2), (202612, 3), (7, 4) })
                AddPage(writer, issue, page, "old");
            writer.Add("Config_int", 9, "SolveCellCost", 20);
            writer.Add("Config_int", 9, "Gone", 1);
        });
        working = ContentDatabase.Open(Path.Combine(folder, "working.db"));
    }

    public void Dispose()
    {
        working.Dispose();
        Directory.Delete(folder, true);
    }

    [Fact]
    public void An_issue_is_replaced_whole_by_columns_that_are_known()
    {
        working.Run("INSERT INTO Events (ID, Date_Start, Date_End, Title) VALUES (1, 28102026, 3112026, 'begun')");
        var print = Print("new.db", writer =>
        {
            AddPage(writer, 202610, 5, "new");
            foreach (var id in new[] { 1, 2 })
                writer.Add("Events", id, 0, 10_11_2026, 17_11_2026, "new", "", "", 0, 0, 0, 0, "", null, "", null);
        });
        using (var remote = ContentDatabase.Open(print))
            remote.Run("ALTER TABLE Sudoku ADD COLUMN \"Size) SELECT 1; DROP TABLE Issue; --\" TEXT");
        Assert.Equal([202610], ContentMerge.Issue(working, print));
        Assert.Equal("7:4:old 202610:5:new 202612:3:old", Catalogue());
        Assert.Equal(5L, working.Ask("SELECT COUNT(*) FROM Sudoku"));
        Assert.Equal("1:begun 2:new", List("SELECT ID || ':' || Title FROM Events"));
    }

    [Fact]
    public void A_merge_that_breaks_off_changes_nothing()
    {
        var print = Print("broken.db", writer =>
        {
            AddPage(writer, 202610, 5, "new");
            AddPage(writer, 202611, 6, "new");
        });
        using (var remote = ContentDatabase.Open(print))
        {
            // The second issue has no name, which is required.
            remote.Run("CREATE TABLE Nameless AS SELECT IssueID, PublishedDate, CASE IssueID WHEN 202611 THEN NULL ELSE Name END AS Name, Date FROM Issue");
            remote.Run("DROP TABLE Issue");
            remote.Run("ALTER TABLE Nameless RENAME TO Issue");
        }
        var before = Catalogue();
        Assert.Throws<SqliteException>(() => ContentMerge.Issue(working, print));
        Assert.Equal(before, Catalogue());
        ContentMerge.Issue(working, Print("whole.db", writer => AddPage(writer, 202611, 6, "new")));
        Assert.Contains("202611:6:new", Catalogue());
    }

    [Fact]
    public void A_newer_game_brings_its_settings_and_the_months_to_come()
    {
        var shipped = Print("shipped.db", writer =>
        {
            foreach (var (issue, page) in new[] { (202610, 5), (202612, 6), (202701, 7), (7, 8), (8, 9) })
                AddPage(writer, issue, page, "new");
            writer.Add("Config_int", 9, "SolveCellCost", 25);
            writer.Add("DataUpdates", ContentDatabase.ShippedDateName, "01-11-2026 00:00:00");
        });
        // The new database replaces the publisher's settings too, so his file must be downloaded again, however old it is.
        ContentMerge.MarkDataFileAsUpdated(working, "gifts", new DateTime(2026, 10, 30));
        ContentMerge.NewerShipment(working, shipped, new DateTime(2026, 10, 31, 23, 0, 0));
        Assert.Equal("7:4:old 8:9:new 202610:1:old 202610:2:old 202612:6:new 202701:7:new", Catalogue());
        Assert.Equal("SolveCellCost=25", List("SELECT key || '=' || data FROM Config_int"));
        Assert.Equal($"{ContentDatabase.ShippedDateName}=01-11-2026 00:00:00", List("SELECT DataName || '=' || PublishedDate FROM DataUpdates"));
    }

    /// <summary>The press prints the coming months again, with their events, but never the current month.</summary>
    [Fact]
    public void A_newer_game_that_was_made_a_month_ago_leaves_this_months_events()
    {
        working.Run("INSERT INTO Events (ID, Date_Start, Date_End) VALUES (1, 12102026, 18102026), (2, 3122026, 9122026)");
        var shipped = Print("shipped.db", writer =>
        {
            AddPage(writer, 202609, 5, "new");
            writer.Add("Events", [3, 1, 20_09_2026, 24_09_2026, .. Enumerable.Repeat<object?>(null, 11)]);
            writer.Add("DataUpdates", ContentDatabase.ShippedDateName, "20-09-2026 00:00:00");
        });
        ContentMerge.NewerShipment(working, shipped, new DateTime(2026, 10, 5));
        Assert.Equal("1 3", List("SELECT CAST(ID AS TEXT) FROM Events ORDER BY ID"));
    }

    [Fact]
    public void A_newer_game_gives_an_event_under_way_its_longer_time()
    {
        working.Run(
            "INSERT INTO Events (ID, Date_Start, Date_End, Title) VALUES (1, 28092026, 6102026, 'Picnic'), (2, 1102026, 12102026, 'Regatta'), (3, 2102026, 6102026, 'Harvest')"
        );
        // A jigsaw stays when it is over, so it isn't replaced by the new one.
        working.Run(
            "INSERT INTO Events (ID, EventType, Date_Start, Date_End, Title) VALUES (4, ?, 28092026, 4102026, 'Lighthouse')",
            (int)PuzzleEventType.JIGSAW
        );
        var shipped = Print("shipped.db", writer =>
        {
            AddPage(writer, 202609, 5, "new");
            foreach (
                var (id, start, title) in new[]
                {
                    (1, 28_09_2026, "Picnic"),
                    (2, 1_10_2026, "Regatta"),
                    (3, 2_10_2026, "Snowfall"),
                    (4, 28_09_2026, "Lighthouse"),
                }
            )
                writer.Add("Events", id, 0, start, 9_10_2026, title, "", "", 0, 0, 0, 0, "", null, "", null);
            writer.Add("DataUpdates", ContentDatabase.ShippedDateName, "04-10-2026 00:00:00");
        });
        ContentMerge.NewerShipment(working, shipped, new DateTime(2026, 10, 5));
        Assert.Equal("1:9102026 2:12102026 3:6102026 4:9102026", List("SELECT ID || ':' || Date_End FROM Events ORDER BY ID"));
    }

    [Fact]
    public void An_update_of_the_events_leaves_those_under_way_and_all_medals()
    {
        foreach (
            var (id, start, end) in new[]
            {
                (1, 1_10_2026, 1_11_2026),
                (2, 28_09_2026, 14_10_2026),
                (3, 14_10_2026, 15_10_2026),
                (4, 1_09_2026, 2_09_2026),
                (5, 1_12_2026, 1_01_2027),
            }
        )
            working.Run("INSERT INTO Events (ID, Date_Start, Date_End) VALUES (?, ?, ?)", id, start, end);
        working.Run("INSERT INTO EventAwards (ID) VALUES (4)");
        var update = Print("events.db", writer =>
        {
            writer.Add("Events", [6, 1, 1_12_2026, 2_12_2026, .. Enumerable.Repeat<object?>(null, 11)]);
            writer.Add("EventAwards", [6, .. Enumerable.Repeat<object?>(null, 6)]);
        });
        ContentMerge.DataFile(working, update, new PublishedFile { Filename = "events.db" }, new EventsInPlay(new DateTime(2026, 10, 14, 9, 0, 0), [4]));
        Assert.Equal("1 3 4 6", List("SELECT CAST(ID AS TEXT) FROM Events ORDER BY ID"));
        Assert.Equal("4 6", List("SELECT CAST(ID AS TEXT) FROM EventAwards ORDER BY ID"));

        // An issue only replaces the events on its own days.
        working.Run("INSERT INTO Events (ID, Date_Start, Date_End) VALUES (7, 6012027, 8012027), (8, 1022027, 3022027)");
        var issue = Print("january.db", writer =>
        {
            AddPage(writer, 202701, 9, "new");
            foreach (var (id, start, end) in new[] { (9, 4_01_2027, 7_01_2027), (10, 20_01_2027, 31_01_2027) })
                writer.Add("Events", [id, 1, start, end, .. Enumerable.Repeat<object?>(null, 11)]);
        });
        ContentMerge.PublishedIssue(
            working,
            issue,
            new PublishedFile { Filename = "january.db", dbID = 202701 },
            null,
            new EventsInPlay(new DateTime(2026, 10, 14, 9, 0, 0), [4]),
            [],
            Accept
        );
        Assert.Equal("1 3 4 6 8 9 10", List("SELECT CAST(ID AS TEXT) FROM Events ORDER BY ID"));
    }

    /// <summary>An event can begin in one month and end in the next, while another one is running.</summary>
    [Theory]
    [InlineData("2026-12-28", 1, 2)]
    [InlineData("2027-01-20", 2, 1)]
    [InlineData("2027-04-20", 4, 5, 6, 4, 5)]
    public void Months_bring_all_their_events_in_any_order(string today, params int[] months)
    {
        var files = months
            .Distinct()
            .ToDictionary(static month => month, month => Print($"{month}.db", writer =>
                    {
                        AddPage(writer, 202700 + month, month + 10, "new");
                        EventPrinter.Print(new DateOnly(2027, month, 1), new DateOnly(2027, month, 1).AddMonths(1).AddDays(-1), writer);
                    }));
        foreach (var month in months)
            ContentMerge.PublishedIssue(
                working,
                files[month],
                new PublishedFile { Filename = $"{month}.db", dbID = 202700 + month },
                null,
                new EventsInPlay(DateTime.Parse(today, CultureInfo.InvariantCulture), []),
                [],
                Accept
            );

        var held = EventSchedule.Between(new DateOnly(2027, months.Min(), 1), new DateOnly(2027, months.Max(), 1).AddMonths(1).AddDays(-1));
        Assert.Equal(string.Join(' ', held.Select(static one => one.Id).Order()), List("SELECT CAST(ID AS TEXT) FROM Events ORDER BY ID"));
    }

    /// <summary>Otherwise, players who have the old puzzle would keep playing it, and new players would miss the whole issue.</summary>
    [Fact]
    public void A_published_issue_needs_a_puzzle_even_if_an_older_print_had_it()
    {
        GameScenes.Register();
        var print = Print("withdrawn.db", static writer => AddPage(writer, 202610, 1, "new"));
        using (var remote = ContentDatabase.Open(print))
            remote.Run("DELETE FROM Sudoku");
        var before = Catalogue();
        Assert.Throws<InvalidDataException>(() =>
            ContentMerge.PublishedIssue(working, print, new PublishedFile { Filename = "withdrawn.db", dbID = 202610 }, null, default, [], Accept)
        );
        Assert.Equal(before, Catalogue());
    }

    /// <summary>Each of these would use a core for hours, or all memory. In the last one, views use another one twice, which does the same.</summary>
    public static TheoryData<string> Traps =>
        [
            "CREATE VIEW Snippet2 AS SELECT randomblob(900000000)",
            "CREATE TABLE Trap (a, b AS (hex(zeroblob(900000000))))",
            "CREATE VIRTUAL TABLE Trap USING fts5(a)",
            "CREATE TABLE Trap0 (a);"
                + string.Concat(
                    from view in Enumerable.Range(1, 60)
                    let inner = Math.Min(view - 1, 14)
                    select $"CREATE VIEW Trap{view} AS SELECT 1 FROM Trap{inner} a, Trap{inner} b;"
                ),
        ];

    [Theory, MemberData(nameof(Traps))]
    public async Task A_published_file_is_tables_and_nothing_else(string trap)
    {
        var file = Print("trap.db", static writer => writer.Add("Config_int", 9, "SolveCellCost", 1));
        using (var remote = ContentDatabase.Open(file))
            remote.Run(trap);
        var end = TestContext.Current.CancellationToken;
        var merging = Task.Run(() => ContentMerge.DataFile(working, file, new PublishedFile { Filename = "trap.db" }, default), end);
        await Assert.ThrowsAsync<InvalidDataException>(() => merging.WaitAsync(TimeSpan.FromSeconds(10), end));
        Assert.Equal("20", List("SELECT CAST(data AS TEXT) FROM Config_int WHERE key='SolveCellCost'"));
    }

    private static Outcome Accept(IReadOnlySet<(PuzzleType, int)> puzzles, Action commit)
    {
        commit();
        return Outcome.Merged;
    }

    private string Print(string name, Action<ContentWriter> write)
    {
        using var writer = new ContentWriter(Path.Combine(folder, name));
        write(writer);
        writer.Complete();
        return Path.Combine(folder, name);
    }

    private static void AddPage(ContentWriter writer, int issue, int page, string name)
    {
        if (page is not 2)
            writer.Add("Issue", issue, "01-10-2026 00:00:00", name, "", issue > 1000 ? issue % 100 * 10_000 + issue / 100 : 0, 1, null, null);
        writer.Add("IssuePage", page, issue, 0, 1, 0, 0);
        writer.Add("IssuePagePuzzle", page, 9, 0, 1, 0, 0, 0, page);
        writer.Add("Sudoku", page, 4, new byte[] { 0x11, 0x12, 0x13, 0x14, 0x13, 0x14, 0x11, 0x12, 0x12, 0x11, 0x14, 0x13, 0x14, 0x13, 0x12, 0x01 });
    }

    /// <summary>Lists every slot with its issue, its page and the issue's name.</summary>
    private string Catalogue() =>
        List(
            "SELECT IssueID || ':' || IssuePageID || ':' || Name FROM Issue JOIN IssuePage USING (IssueID) JOIN IssuePagePuzzle USING (IssuePageID) ORDER BY IssueID, IssuePageID"
        );

    private string List(string statement)
    {
        var found = new List<string>();
        using var command = working.Prepare(statement);
        using var reader = command.ExecuteReader();
        while (reader.Read())
            found.Add(reader.GetString(0));
        return string.Join(' ', found);
    }
}
