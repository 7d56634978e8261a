using System.Globalization;
using Gridwise.Press.Database;
using Microsoft.Data.Sqlite;

namespace Gridwise.Player.Content;

/// <summary>Owns all puzzle content: the catalogue of issues, the puzzles and the content's settings.</summary>
public sealed partial class PuzzleDataManager : Component
{
    private const int ConfigSlots = 34;

    /// <summary>SQLite error codes for a damaged file.</summary>
    private const int Corrupt = 11;
    private const int NotADatabase = 26;

    /// <summary>Set when the working copy is damaged and has to be replaced.</summary>
    private const string DamagedKey = "Content.Damaged";

    /// <summary>Reports each step of loading, for the start's log.</summary>
    public static readonly WorldEvent<string> LoadStep = new();

    private static readonly LiveComponent<PuzzleDataManager> Live = new();
    private static readonly WorldLocal<bool> Ready = new();

    /// <summary>The result of <see cref="OpenAhead"/>, until it is used.</summary>
    private static readonly WorldLocal<Opening?> Ahead = new();

    private readonly Dictionary<string, int>?[] config_int = new Dictionary<string, int>?[ConfigSlots];
    private readonly Dictionary<string, float>?[] config_float = new Dictionary<string, float>?[ConfigSlots];
    private readonly Dictionary<string, string>?[] config_string = new Dictionary<string, string>?[ConfigSlots];

    /// <summary>Null until the content scene is loaded.</summary>
    public static PuzzleDataManager? instance => Live.Value;

    /// <summary>Whether the content has been loaded.</summary>
    public static bool DBReady
    {
        get => Ready.Value;
        set => Ready.Value = value;
    }

    /// <summary>All issues: months first, then special issues.</summary>
    public List<Issue> Issues { get; } = [];

    /// <summary>The connection to the working copy, or null if it couldn't be opened.</summary>
    public SqliteConnection? Database { get; private set; }

    /// <summary>A message for the player if the content had to be repaired or couldn't be opened; otherwise null.</summary>
    public string? RepairNotice { get; private set; }

    protected override void OnCreated()
    {
        if (instance is null)
            Live.Value = this;
        else
            Node.Destroy();
    }

    protected override void OnDestroyed()
    {
        Database?.Dispose();
        Database = null;
    }

    /// <summary>Opens the working copy on another thread, which takes a while, so that it is ready for <see cref="LoadData"/>.</summary>
    public static void OpenAhead() => Ahead.Value = new(PrepareOpening());

    /// <summary>Opens the working copy and loads what the game keeps in memory.
    /// If that shows the file to be damaged, it is replaced and loaded again.</summary>
    public void LoadData()
    {
        LoadStep.Raise("PDM.LD Setting up Local DB for Remote Content");
        Open();
        Read();
        if (World.Preferences.Has(DamagedKey))
        {
            Open();
            Read();
        }
        DBReady = true;
        World.Developer.Add("Content", DrawDeveloperPage);
    }

    private void Open()
    {
        Database?.Dispose();
        var ahead = Ahead.Value;
        Ahead.Value = null;
        var copy = ahead is null ? PrepareOpening()() : ahead.Await();
        Database = copy.Database;
        World.Preferences.Delete(DamagedKey);
        if (copy.IsReplaced && PlayerActivity.Current.HasPlayedBefore)
            RepairNotice = StringTable.Get("content_repaired");
        if (Database is null)
            RepairNotice = StringTable.Get(copy.Trouble is { } trouble && DiskTrouble.IsFull(trouble) ? "content_full" : "content_lost");
    }

    /// <summary>Reads what it needs from the world now, so that the returned function can run on any thread.</summary>
    private static Func<WorkingCopy> PrepareOpening()
    {
        var files = new ContentFiles(World.Options.DataFolder, World.Log);
        var (now, damaged) = (GameSaveManager.TimeNow(), World.Preferences.Has(DamagedKey));
        return () => new WorkingCopy(files.OpenWorkingCopy(App.version, now, damaged, out var replaced), replaced, files.Trouble);
    }

    private void Read()
    {
        LoadStep.Raise("PDM.LD Loading Config Data");
        reloadConfig();
        LoadStep.Raise("PDM.LD Importing Issues");
        Issues.Clear();
        ImportIssues(null, true);
        LoadStep.Raise(string.Create(CultureInfo.InvariantCulture, $"PDM - DB Read {Issues.Count} Issues"));
        LoadStep.Raise(string.Create(CultureInfo.InvariantCulture, $"PDM - DB Read {Issues.Sum(static issue => issue.Pages.Count)} Pages"));
        LoadStep.Raise("PDM.LD All finished, exiting");
    }

    /// <summary>Loads one issue, or all if the id is null, with pages and puzzles. Existing issues are replaced, and hidden ones left out.</summary>
    public void ImportIssues(int? issueID, bool computeStats)
    {
        var (issues, pages) = ReadIssues(issueID);
        // Places are fixed before hidden puzzles are removed, so that the others don't move. A drawing fills the gap.
        foreach (var page in pages)
            page.SettleWidePlaces();
        foreach (var page in pages)
            page.Puzzles.RemoveAll(puzzle =>
                GameSaveManager.IsPuzzleHidden(puzzle.Type, puzzle.ID) || puzzle.Type == PuzzleType.Custom && GameSaveManager.IsSnippetHidden(page.Date)
            );
        foreach (var issue in issues)
        {
            if (computeStats)
                issue.ComputeStats();
            Issues.RemoveAll(old => old.dbID == issue.dbID);
            if (!GameSaveManager.IsIssueHidden(issue.dbID))
                Issues.Add(issue);
        }
        Issues.Sort();
    }

    private (IReadOnlyCollection<Issue> Issues, IReadOnlyCollection<PageDefinition> Pages) ReadIssues(int? issueID)
    {
        var issues = new Dictionary<int, Issue>();
        var pages = new Dictionary<int, PageDefinition>();
        var only = issueID is { } id ? $" WHERE IssueID={id}" : "";
        Query("SELECT IssueID, Name, Description, Date, AllowDifficulties, CoverImage FROM Issue" + only, row =>
        {
            var issue = new Issue();
            issue.Setup(row.Int("IssueID"), row.Text("Name"), row.Text("Description"), row.Int("Date"), row.Int("AllowDifficulties"));
            issue.AddCustomImage(row.Bytes("CoverImage"));
            issues[issue.dbID] = issue;
        });
        Query("SELECT IssuePageID, IssueID, Date, PageNumber, Progress, MoreGames FROM IssuePage" + only + " ORDER BY IssueID, PageNumber", row =>
        {
            if (!issues.TryGetValue(row.Int("IssueID"), out var issue))
                return;
            var page = new PageDefinition(row.Int("IssuePageID"), row.Int("Date"), row.Int("PageNumber"))
            {
                ProgressPosition = row.Int("Progress"),
                MoreGamesPosition = row.Int("MoreGames"),
            };
            issue.Add(page);
            pages[page.dbID] = page;
        });
        var slots = issueID is null ? "" : " WHERE IssuePageID IN (SELECT IssuePageID FROM IssuePage" + only + ")";
        QueryRaw("SELECT IssuePageID, Type, Size, Difficulty, Position, LayoutSize, PuzzleID FROM IssuePagePuzzle" + slots + " ORDER BY rowid", reader =>
        {
            if (pages.TryGetValue(reader.GetInt32(0), out var page))
                page.AddPuzzle(
                    (PuzzleType)reader.GetInt32(1),
                    reader.GetInt32(2),
                    reader.GetInt32(3),
                    reader.GetInt32(4),
                    reader.GetInt32(5),
                    0,
                    reader.GetInt32(6)
                );
        });
        return (issues.Values, pages.Values);
    }

    /// <summary>Loads the content's settings and word lists. If a key occurs twice, the last row wins; invalid rows are skipped.</summary>
    public void reloadConfig()
    {
        reloadRude();
        Query("SELECT puzzle, key, data FROM Config_int", row => Keep(config_int, row, row.Int("data")));
        Query("SELECT puzzle, key, data FROM Config_real", row => Keep(config_float, row, (float)row.Real("data")));
        Query("SELECT puzzle, key, data FROM Config_text", row => Keep(config_string, row, row.Text("data")));

        static void Keep<T>(Dictionary<string, T>?[] slots, ContentRow row, T value)
        {
            var slot = row.Int("puzzle");
            if (slot is >= 0 and < ConfigSlots)
                (slots[slot] ??= [])[row.Text("key")] = value;
        }
    }

    /// <summary>Loads a snippet of the daily page; type -1 if it doesn't exist.</summary>
    public bool ImportSnippet(int ID, out int type, out byte[]? image, out string description, out string answer)
    {
        var (foundType, foundImage, foundDescription, foundAnswer) = (-1, (byte[]?)null, "", "");
        Query(
            "SELECT * FROM Snippet WHERE PuzzleID=?",
            row =>
            {
                foundType = row.Int("Type");
                foundImage = row.Bytes("Image");
                foundDescription = row.Text("Description");
                foundAnswer = row.Text("Answer");
            },
            ID
        );
        type = foundType;
        image = foundImage;
        description = foundDescription;
        answer = foundAnswer;
        return type != -1;
    }

    /// <summary>Runs a query and calls <paramref name="read"/> for each row. Invalid rows are skipped.</summary>
    public bool Query(string statement, Action<ContentRow> read, params ReadOnlySpan<object?> values) =>
        QueryRaw(statement, reader => read(new ContentRow(reader)), values);

    /// <summary>Runs a query. A row that throws is logged and skipped; a database error ends the query, is logged and returns false.</summary>
    private bool QueryRaw(string statement, Action<SqliteDataReader> read, params ReadOnlySpan<object?> values)
    {
        if (Database is null)
            return false;
        try
        {
            using var command = Database.Prepare(statement, values);
            using var reader = command.ExecuteReader();
            while (reader.Read())
            {
                try
                {
                    read(reader);
                }
                catch (Exception exception) when (exception is not SqliteException)
                {
                    World.Log.Error($"A row of the content: {statement}", exception);
                }
            }
            return true;
        }
        catch (SqliteException exception)
        {
            World.Log.Error($"Reading the content: {statement}", exception);
            if (exception.SqliteErrorCode is Corrupt or NotADatabase)
                World.Preferences.SetInt(DamagedKey, 1);
            return false;
        }
    }

    private sealed record WorkingCopy(SqliteConnection? Database, bool IsReplaced, Exception? Trouble);

    /// <summary>The working copy being opened ahead. Disposing closes it if the game ends before using it,
    /// so that the next start can replace the file.</summary>
    private sealed class Opening(Func<WorkingCopy> open) : IDisposable
    {
        private readonly Task<WorkingCopy> copy = Task.Run(open);

        public WorkingCopy Await() => copy.GetAwaiter().GetResult();

        public void Dispose() => Await().Database?.Dispose();
    }
}
