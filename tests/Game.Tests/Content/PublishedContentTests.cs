using System.Text;
using System.Text.Json;
using Gridwise.AppFrame;
using Gridwise.Engine.Testing;
using Gridwise.Game.Tests.Pages;
using Gridwise.Player.Content;
using Gridwise.Player.Save;
using Gridwise.Press.Database;
using Gridwise.Press.Publishing;
using Gridwise.Rules;

namespace Gridwise.Game.Tests.Content;

/// <summary>New content in the publisher's folder is merged into the open game.</summary>
public sealed class PublishedContentTests : IDisposable
{
    private const int Harbour = 92;

    private readonly Magazine magazine = new(null, "Firebase_Database");
    private readonly string press = Directory.CreateTempSubdirectory("gridwise-press-").FullName;

    private Driver Driver => magazine.Driver;
    private string Feed => Path.Combine(Driver.Folder, "feed");

    public void Dispose()
    {
        magazine.Dispose();
        Directory.Delete(press, true);
    }

    [Fact]
    public void Issues_and_data_come_while_the_magazine_is_open()
    {
        Publish("92.db", writer => AddIssue(writer, Harbour, "#2.Harbour", 500));
        Publish("config_2.db", writer =>
        {
            writer.Add("Config_int", 0, "PlayPuzzleAgainCost", 4);
            writer.Add("RudeWords", "Drat");
        });
        Driver.StepUntil(() => ManageIssues.instance!.SpecialIssues.Any(issue => issue.dbID == Harbour), 30, "the special issue");
        Driver.StepUntil(() => PuzzleDataManager.instance!.GetConfigInt("PlayPuzzleAgainCost") == 4, 30, "the new price");
        Assert.True(PuzzleDataManager.instance!.CheckRudeWords("XYDRATE"));
        Assert.False(PuzzleDataManager.instance.IsInWordGuessDictionary("SKIBI"));
        foreach (var step in new[] { "CREATE TABLE WordGuessDic_5 (Word TEXT)", "INSERT INTO WordGuessDic_5 VALUES ('skibi')" })
            PuzzleDataManager.instance.Database!.Run(step);
        Assert.True(PuzzleDataManager.instance.IsInWordGuessDictionary("SKIBI"));

        // A new edition arrives while the player is reading the issue.
        magazine.Open(Harbour, 0);
        Publish("92.db", writer => AddIssue(writer, Harbour, "#2.Harbor", 600));
        Driver.StepSeconds(40);
        Assert.Equal("#2.Harbour", Gridwise.Pages.DailyPageScreen.ActiveIssue!.Title);
        Assert.Equal("#2.Harbour", StoredName());
        // If the page stays open without input, the player is led home and told why.
        Driver.StepUntil(() => ScreenTransitions.instance!.issueUpdating!.Node.Active, 200, "the way home");
        Driver.StepUntil(() => ManageIssues.instance!.SpecialIssues.Any(issue => issue.Title == "#2.Harbor"), 30, "the corrected issue");
        magazine.Open(Harbour, 0);
        Assert.Equal([600], Magazine.Page.ActivePage!.Puzzles.Select(static puzzle => puzzle.ID));

        // A puzzle that the player has begun stays as it is, while everything else is corrected.
        PuzzleDataManager.instance.SavePuzzleUnlocked(PuzzleType.Sudoku, 600, PuzzleDifficulty.Hard);
        ScreenTransitions.instance!.ReturnToHUB();
        Driver.StepSeconds(2);
        Publish("92.db", writer => AddIssue(writer, Harbour, "#2.Haven", 600, lastCell: 0x11));
        Driver.StepUntil(static () => Equals(StoredName(), "#2.Haven"), 30, "the correction");
        Assert.Equal(0x01, ((byte[])PuzzleDataManager.instance.Database!.Ask("SELECT Grid FROM Sudoku WHERE PuzzleID=600")!)[^1]);

        // The new edition doesn't include a puzzle that the player has begun, so the old one is kept.
        Publish("92.db", writer => AddIssue(writer, Harbour, "#2.Port", 700));
        Driver.StepUntil(() => File.ReadAllText(Path.Combine(Driver.Folder, "gridwise.log")).Contains("#2.Port stays"), 30, "the refusal");
        Assert.Equal("#2.Haven", StoredName());
        Driver.AssertNoErrors();
    }

    /// <summary>The correction changes a puzzle that the player begins while it waits.</summary>
    [Fact]
    public void A_page_is_closed_for_a_correction_although_a_puzzle_was_begun_since()
    {
        Publish("92.db", static writer => AddIssue(writer, Harbour, "#2.Harbour", 600));
        Driver.StepUntil(() => ManageIssues.instance!.SpecialIssues.Any(static issue => issue.dbID == Harbour), 30, "the special issue");
        magazine.Open(Harbour, 0);
        Publish("92.db", static writer => AddIssue(writer, Harbour, "#2.Haven", 600, lastCell: 0x11));
        Driver.StepSeconds(40);
        PuzzleDataManager.instance!.SavePuzzleUnlocked(PuzzleType.Sudoku, 600, PuzzleDifficulty.Hard);
        Driver.StepUntil(() => ScreenTransitions.instance!.issueUpdating!.Node.Active, 200, "the way home");
        Driver.StepUntil(static () => Equals(StoredName(), "#2.Haven"), 30, "the correction");
        Assert.Equal(0x01, ((byte[])PuzzleDataManager.instance.Database!.Ask("SELECT Grid FROM Sudoku WHERE PuzzleID=600")!)[^1]);
    }

    /// <summary>Another program has locked the database, so the merge takes long enough to begin a puzzle meanwhile.</summary>
    [Fact]
    public void A_puzzle_that_is_begun_during_a_merge_stays_as_it_is()
    {
        Publish("92.db", static writer => AddIssue(writer, Harbour, "#2.Harbour", 600));
        Driver.StepUntil(() => ManageIssues.instance!.SpecialIssues.Any(static issue => issue.dbID == Harbour), 30, "the special issue");
        using (var other = ContentDatabase.Open(Path.Combine(Driver.Folder, ContentFiles.WorkingName)))
        using (other.BeginTransaction())
        {
            Publish("92.db", static writer => AddIssue(writer, Harbour, "#2.Haven", 600, lastCell: 0x11));
            Driver.StepSeconds(40);
            PuzzleDataManager.instance!.SavePuzzleUnlocked(PuzzleType.Sudoku, 600, PuzzleDifficulty.Hard);
        }
        Driver.StepUntil(static () => Equals(StoredName(), "#2.Haven"), 30, "the correction");
        Assert.Equal(0x01, ((byte[])PuzzleDataManager.instance!.Database!.Ask("SELECT Grid FROM Sudoku WHERE PuzzleID=600")!)[^1]);
    }

    [Fact]
    public void An_issue_stays_as_another_player_of_this_computer_has_begun_it()
    {
        Publish("92.db", static writer => AddIssue(writer, Harbour, "#2.Harbour", 500));
        Driver.StepUntil(() => ManageIssues.instance!.SpecialIssues.Any(static issue => issue.dbID == Harbour), 30, "the special issue");
        Driver.World.Preferences.SetString($"{SaveOwners.First}other.{CloudPuzzleTable.KeyOf("Sudoku")}", """{"500":"b"}""");
        Publish("92.db", static writer => AddIssue(writer, Harbour, "#2.Port", 700));
        Driver.StepUntil(() => File.ReadAllText(Path.Combine(Driver.Folder, "gridwise.log")).Contains("#2.Port stays"), 30, "the refusal");
        Assert.Equal("#2.Harbour", StoredName());
    }

    [Fact]
    public void What_is_broken_or_reaches_elsewhere_changes_nothing()
    {
        var outside = Publish("92.db", writer => AddIssue(writer, Harbour, "#2.Harbour", 500));
        File.Move(Path.Combine(Feed, PublishedFolder.Files, "92.db"), Path.Combine(Feed, "outside.db"));
        var whole = File.ReadAllBytes(Path.Combine(Feed, "outside.db"));
        File.WriteAllBytes(Path.Combine(Feed, PublishedFolder.Files, "cut.db"), whole[..(whole.Length / 2)]);
        File.WriteAllText(Path.Combine(Feed, PublishedFolder.Files, "words.db"), "no database");
        File.WriteAllBytes(Path.Combine(Feed, PublishedFolder.Files, "later.db"), whole);
        List(
            "92",
            [
                outside with
                {
                    Filename = "../outside.db",
                },
                outside with
                {
                    Filename = "cut.db",
                },
                outside with
                {
                    Filename = "words.db",
                },
                outside with
                {
                    Filename = "later.db",
                    MinGameVersion = "9.1",
                },
                outside with
                {
                    Filename = "later.db",
                    dbID = 93,
                },
            ]
        );
        File.WriteAllText(Path.Combine(Feed, PublishedFolder.Specials, "93.json"), "[{");
        var log = Path.Combine(Driver.Folder, "gridwise.log");
        Driver.StepUntil(() => Warnings() >= 6, 30, "six warnings");
        Driver.StepSeconds(90);
        Assert.Equal(6, Warnings());
        Assert.Null(StoredName());

        // Now the complete file arrives.
        File.WriteAllBytes(Path.Combine(Feed, PublishedFolder.Files, "cut.db"), whole);
        Driver.StepUntil(() => ManageIssues.instance!.SpecialIssues.Any(issue => issue.dbID == Harbour), 120, "the special issue");
        Driver.AssertNoErrors();

        int Warnings() =>
            File.ReadLines(log)
                .Count(line => line.Contains(" warn ") && (line.Contains("published file") || line.Contains("The entry ") || line.Contains("is for version")));
    }

    [Fact]
    public void A_file_that_never_fits_on_the_disk_is_not_downloaded_every_few_seconds()
    {
        const int day = 24 * 60 * 60;
        var (arrival, attempts) = (new PublishedContent.Arrival(new PublishedFile(), default), 0);
        for (var now = 0.0; now < day; now = arrival.RestsUntil)
        {
            attempts++;
            arrival.Failed(now);
        }
        Assert.InRange(attempts, 10, 200);
    }

    /// <summary>A valid file can still have contents from which no page or event can be created, so that the next start would fail.</summary>
    [Fact]
    public void What_makes_no_sense_takes_nothing_away()
    {
        Publish("nodate.db", writer => AddIssue(writer, Magazine.Month, "October", 500, 99_99_2026));
        Publish("noslots.db", static writer => writer.Add("Issue", Magazine.Special, "", "1. Orchard", "", 0, 1, null, null));
        Publish("nopuzzle.db", writer => AddIssue(writer, Harbour, "#2.Harbour", null));
        Publish("events_1.db", static writer => writer.Add("Events", 5, (int)PuzzleEventType.JIGSAW, null, null, "", "", "", 0, 0, 0, 0, "", null, "", null));
        Publish("noboard.db", static writer =>
        {
            writer.Add("Issue", Harbour + 1, "01-10-2026 00:00:00", "#3.Lighthouse", "#TAG:picx", 0, 1, null, null);
            writer.Add("IssuePage", 9300, Harbour + 1, 0, 1, 0, 0);
            writer.Add("IssuePagePuzzle", 9300, (int)PuzzleType.PictureCross, 0, 1, 11 * 256 + 11, 22 * 256 + 22, 0, 501);
            writer.Add("PictureCross", 501, "A tower", 10, 15, new byte[19], null, 0);
        });
        var log = Path.Combine(Driver.Folder, "gridwise.log");
        Driver.StepUntil(() => File.ReadLines(log).Count(static line => line.Contains("can't be taken in. ")) == 5, 60, "five warnings");
        Driver.Close();
        Driver.Begin();
        Driver.StepUntil(static () => LoadGridwise.GamePlaying, 20, "the start of play");
        Assert.Equal((Magazine.PagesAMonth, 2, null), (PagesOf(Magazine.Month), PagesOf(Magazine.Special), PagesOf(Harbour)));
        Driver.AssertNoErrors();

        static int? PagesOf(int issue) => PuzzleDataManager.instance!.GetIssueUsingDBID(issue)?.Pages.Count;
    }

    [Fact]
    public void A_page_is_complete_without_a_puzzle_that_only_later_versions_can_show()
    {
        Publish("92.db", static writer =>
        {
            AddIssue(writer, Harbour, "#2.Harbour", 500);
            writer.Add("IssuePagePuzzle", Harbour * 100, 77, 0, 1, 31 * 256 + 31, 11 * 256 + 11, 0, 501);
        });
        Driver.StepUntil(static () => PuzzleDataManager.instance!.GetIssueUsingDBID(Harbour) is not null, 30, "the special issue");
        var issue = PuzzleDataManager.instance!.GetIssueUsingDBID(Harbour)!;
        Assert.Equal(2, Assert.Single(issue.Pages).Puzzles.Count);
        Actions.Process("complete.pz", "sudo.500");
        Assert.True(GameSaveManager.Stats.IsPageComplete(issue, issue.Pages[0]));
    }

    [Fact]
    public void A_corrected_issue_keeps_what_the_publisher_has_set_and_is_a_minute_later_than_the_date_that_the_publisher_has_given_it()
    {
        Publish("92.db", static writer => AddIssue(writer, Harbour, "#2.Harbour", 500));
        var entry = Path.Combine(Feed, PublishedFolder.Specials, "92.json");
        var byHand = File.ReadAllText(entry)
            .Replace("\"CoverFilename\": null", "\"CoverFilename\": \"harbour.jpg\"", StringComparison.Ordinal)
            .Replace("\"MinGameVersion\": null", "\"MinGameVersion\": \"1.1\"", StringComparison.Ordinal)
            .Replace("\"GoLiveDate\": \"0001", "\"GoLiveDate\": \"2029", StringComparison.Ordinal);
        // Some editors put a byte order mark before the text.
        File.WriteAllText(entry, byHand.Replace("\"PublishedDate\": \"2026", "\"PublishedDate\": \"2028", StringComparison.Ordinal), Encoding.UTF8);
        Publish("92.db", static writer => AddIssue(writer, Harbour, "#2.Harbor", 500));
        var corrected = Assert.Single(JsonSerializer.Deserialize<PublishedFile[]>(File.ReadAllText(entry))!);
        Assert.Equal(("#2.Harbor", "harbour.jpg", published.AddYears(2)), (corrected.Title, corrected.CoverFilename, corrected.PublishedDate));
        Assert.Equal((2029, "1.1"), (corrected.GoLiveDate.Year, corrected.MinGameVersion));
    }

    /// <summary>Player 2 has a wide window, and player 3 another computer.</summary>
    [Theory]
    [InlineData(1)]
    [InlineData(2)]
    [InlineData(3)]
    public void Corrections_at_any_time_hurt_no_player(int seed) => Assert.Null(RestlessPublisher.Play(seed));

    private static object? StoredName() => PuzzleDataManager.instance!.Database!.Ask("SELECT Name FROM Issue WHERE IssueID=?", Harbour);

    private PublishedFile Publish(string name, Action<ContentWriter> write)
    {
        var path = Path.Combine(press, name);
        using (var writer = new ContentWriter(path))
        {
            write(writer);
            writer.Complete();
        }
        // Dates are only stored to the second.
        published = published.AddMinutes(1);
        return PublishedFolder.Publish(path, Feed, published, default, null)[0];
    }

    private DateTime published = new(2026, 10, 20, 9, 0, 0, DateTimeKind.Utc);

    private void List(string name, PublishedFile[] files) =>
        File.WriteAllText(Path.Combine(Feed, PublishedFolder.Specials, name + ".json"), JsonSerializer.Serialize(files));

    private static void AddIssue(ContentWriter writer, int issue, string name, int? puzzle, int date = 0, byte lastCell = 0x01)
    {
        writer.Add("Issue", issue, "01-10-2026 00:00:00", name, "#TAG:vary", date, 1, null, null);
        writer.Add("IssuePage", issue * 100, issue, 0, 1, 0, 0);
        writer.Add("IssuePagePuzzle", issue * 100, (int)PuzzleType.Sudoku, 0, 1, 11 * 256 + 11, 22 * 256 + 22, 0, puzzle);
        writer.Add(
            "Sudoku",
            puzzle ?? 500,
            4,
            new byte[] { 0x11, 0x12, 0x13, 0x14, 0x13, 0x14, 0x11, 0x12, 0x12, 0x11, 0x14, 0x13, 0x14, 0x13, 0x12, lastCell }
        );
    }
}
