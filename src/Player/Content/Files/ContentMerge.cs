using System.Globalization;
using Gridwise.Press;
using Gridwise.Press.Database;
using Gridwise.Press.Publishing;
using Gridwise.Rules.WordGuess;
using Microsoft.Data.Sqlite;

namespace Gridwise.Player.Content;

/// <summary>Merges other content databases into the working copy, each in one transaction.</summary>
public static class ContentMerge
{
    private const string Other = "remote";

    private static readonly string[] SharedTables = ["Snippet", "Config_int", "Config_real", "Config_text", "RudeWords", "Events", "EventAwards"];
    private static readonly string[] IssueTables = ["Issue", "IssuePage", "IssuePagePuzzle"];

    /// <summary>Merges all issues of a database with their pages, slots and puzzles, and returns their ids.
    /// An existing issue with the same id is replaced.</summary>
    public static List<int> Issue(SqliteConnection connection, string path) => Merge(connection, path, merge =>
        {
            merge.Issues(_ => true);
            merge.Shared(null);
        });

    /// <summary>Merges the issues that the working copy doesn't have yet, and returns their ids.</summary>
    public static List<int> NewIssues(SqliteConnection connection, string path) => Merge(connection, path, merge =>
        {
            merge.NewIssues();
            merge.Shared(null);
        });

    /// <summary>Merges a single issue.</summary>
    /// <param name="swaps">Puzzles of the old print that go into the new one.</param>
    /// <param name="decide">Gets the commit when everything else is done. Unless it is called, nothing changes.</param>
    public static void Issue(SqliteConnection connection, string path, int issueID, IReadOnlyList<PuzzleSwap>? swaps = null, Action<Action>? decide = null) =>
        Merge(
            connection,
            path,
            merge =>
            {
                merge.Issues(id => id == issueID);
                foreach (var (page, puzzle, type, id) in swaps ?? [])
                    connection.Run(
                        "UPDATE main.IssuePagePuzzle SET Type=?, Size=?, Difficulty=?, PuzzleID=? WHERE Type=? AND PuzzleID=? AND IssuePageID IN (SELECT IssuePageID FROM main.IssuePage WHERE IssueID=? AND PageNumber=?)",
                        (int)puzzle.Type,
                        puzzle.size,
                        puzzle.Difficulty,
                        puzzle.ID,
                        (int)type,
                        id,
                        issueID,
                        page
                    );
            },
            decide
        );

    /// <summary>Replaces an issue with its published version. Throws if the file is damaged or holds something else, and changes nothing then.</summary>
    /// <param name="begun">Puzzles that the player has begun. They stay as they are, even if the published version has changed them.</param>
    /// <param name="decide">Gets the puzzles of the published version, and the commit, when everything else is done.
    /// Unless the commit is called, the old version stays.</param>
    public static Outcome PublishedIssue(
        SqliteConnection connection,
        string path,
        PublishedFile file,
        byte[]? cover,
        EventsInPlay events,
        IReadOnlyCollection<(PuzzleType, int)> begun,
        Func<IReadOnlySet<(PuzzleType, int)>, Action, Outcome> decide
    )
    {
        var published = ContentSchema.WriteDate(file.PublishedDate);
        var (puzzles, outcome) = (new HashSet<(PuzzleType, int)>(), Outcome.Merged);
        Merge(
            connection,
            path,
            merge =>
            {
                merge.ThrowIfDamaged();
                merge.Issues(id => id == file.dbID, begun);
                if (merge.Merged.Count == 0)
                    throw new InvalidDataException($"It doesn't hold issue {file.dbID}.");
                puzzles = merge.ReadPuzzles(file.dbID);
                merge.Shared(events, ofIssue: true);
                connection.Run("UPDATE main.Issue SET PublishedDate=?, CoverImage=COALESCE(?, CoverImage) WHERE IssueID=?", published, cover, file.dbID);
            },
            commit => outcome = decide(puzzles, commit)
        );
        // Record the date all the same, so that the file isn't downloaded again.
        if (outcome == Outcome.Kept)
            connection.Run("UPDATE main.Issue SET PublishedDate=? WHERE IssueID=?", published, file.dbID);
        return outcome;
    }

    /// <summary>Merges a published data file: snippets, settings, words and events.</summary>
    public static void DataFile(SqliteConnection connection, string path, PublishedFile file, EventsInPlay events) => Merge(connection, path, merge =>
        {
            merge.ThrowIfDamaged();
            merge.Shared(events);
            MarkDataFileAsUpdated(connection, file.DataName, file.PublishedDate);
        });

    /// <summary>Merges the content of a newer build and returns the ids of its issues.
    /// It replaces the shared tables and the months to come, and adds new issues.</summary>
    public static List<int> NewerShipment(SqliteConnection connection, string path, DateTime today) => Merge(connection, path, merge =>
        {
            foreach (var id in merge.Ids("SELECT IssueID FROM main.Issue WHERE Date > 0 AND IssueID > ?", IssueNumber.OfMonth(DateOnly.FromDateTime(today))))
                merge.DeleteIssue(id);
            merge.NewIssues();
            merge.Shared(new EventsInPlay(today, []), whole: true);
            // The publisher's data files were in these tables, too, such as gifts that can still be taken.
            // Forget them, so that they are downloaded again, as for a new player.
            connection.Run("DELETE FROM main.DataUpdates");
            connection.Run($"INSERT INTO main.DataUpdates SELECT * FROM {Other}.DataUpdates");
        });

    public static void MarkDataFileAsUpdated(SqliteConnection connection, string dataName, DateTime published) =>
        connection.Run("REPLACE INTO main.DataUpdates (DataName, PublishedDate) VALUES (?, ?)", dataName, ContentSchema.WriteDate(published));

    private static List<int> Merge(SqliteConnection connection, string path, Action<Work> steps, Action<Action>? decide = null)
    {
        connection.Run($"ATTACH DATABASE ? AS {Other} KEY ?", path, BuildSettings.ContentDatabaseKey);
        try
        {
            using var transaction = connection.BeginTransaction();
            var work = new Work(connection);
            steps(work);
            if (decide is null)
                transaction.Commit();
            else
                decide(transaction.Commit);
            return work.Merged;
        }
        finally
        {
            connection.Run($"DETACH DATABASE {Other}");
        }
    }

    private sealed class Work(SqliteConnection connection)
    {
        /// <summary>SQL that turns day-month-year date codes into year-month-day, so that they can be compared.</summary>
        private const string Begins = "(Date_Start%10000*10000+Date_Start/10000%100*100+Date_Start/1000000)";
        private const string Ends = "(Date_End%10000*10000+Date_End/10000%100*100+Date_End/1000000)";

        public List<int> Merged { get; } = [];

        public List<int> Ids(string statement, params ReadOnlySpan<object?> values)
        {
            var ids = new List<int>();
            using var command = connection.Prepare(statement, values);
            using var reader = command.ExecuteReader();
            while (reader.Read())
                ids.Add(reader.GetInt32(0));
            return ids;
        }

        /// <param name="kept">Puzzles that aren't replaced.</param>
        public void Issues(Predicate<int> wanted, IReadOnlyCollection<(PuzzleType Type, int ID)>? kept = null)
        {
            if (!IssueTables.All(Has))
                return;
            foreach (var table in IssueTables)
                CreateMissing(table);
            foreach (var id in Ids($"SELECT DISTINCT IssueID FROM {Other}.Issue"))
            {
                if (!wanted(id))
                    continue;
                DeleteIssue(id);
                var pages = $"SELECT IssuePageID FROM {Other}.IssuePage WHERE IssueID={id.ToString(CultureInfo.InvariantCulture)}";
                Copy("Issue", $"IssueID={id.ToString(CultureInfo.InvariantCulture)}");
                Copy("IssuePage", $"IssueID={id.ToString(CultureInfo.InvariantCulture)}");
                Copy("IssuePagePuzzle", $"IssuePageID IN ({pages})");
                Merged.Add(id);
                foreach (var type in Ids($"SELECT DISTINCT Type FROM {Other}.IssuePagePuzzle WHERE IssuePageID IN ({pages})"))
                    Puzzles((PuzzleType)type, pages, kept?.Where(puzzle => puzzle.Type == (PuzzleType)type).Select(static puzzle => puzzle.ID) ?? []);
            }
        }

        public void NewIssues()
        {
            var known = Ids("SELECT IssueID FROM main.Issue").ToHashSet();
            Issues(id => !known.Contains(id));
        }

        public void DeleteIssue(int id)
        {
            connection.Run("DELETE FROM main.IssuePagePuzzle WHERE IssuePageID IN (SELECT IssuePageID FROM main.IssuePage WHERE IssueID=?)", id);
            connection.Run("DELETE FROM main.IssuePage WHERE IssueID=?", id);
            connection.Run("DELETE FROM main.Issue WHERE IssueID=?", id);
        }

        public void ThrowIfDamaged()
        {
            ContentDatabase.ThrowIfStrange(connection, Other);
            if (Has("Events") && connection.Ask($"SELECT COUNT(*) FROM {Other}.Events WHERE Date_Start IS NULL OR Date_End IS NULL") is > 0L)
                throw new InvalidDataException("An event in it is on no day.");
        }

        /// <summary>The puzzles of an issue. Throws if no page could be built from it, so that it can't replace one that can be played.</summary>
        public HashSet<(PuzzleType, int)> ReadPuzzles(int issue)
        {
            if (
                connection.Ask("SELECT Date FROM main.Issue WHERE IssueID=?", issue) is long date and not 0
                && Statistics.ConvertCompressedDate((int)date) == default
            )
                throw new InvalidDataException($"It has no day like {date}.");
            const string known = "Type + Size + Difficulty + Position + LayoutSize + PuzzleID";
            if (
                connection.Ask(
                    $"SELECT COUNT(*) > 0 AND COUNT(*) = COUNT({known}) FROM main.IssuePagePuzzle JOIN main.IssuePage USING (IssuePageID) WHERE IssueID=?",
                    issue
                )
                is not 1L
            )
                throw new InvalidDataException("Its pages lack puzzles.");
            var puzzles = new HashSet<(PuzzleType, int)>();
            using var slots = connection.Prepare(
                "SELECT DISTINCT Type, PuzzleID FROM main.IssuePagePuzzle JOIN main.IssuePage USING (IssuePageID) WHERE IssueID=?",
                issue
            );
            using var reader = slots.ExecuteReader();
            while (reader.Read())
            {
                var (type, id) = ((PuzzleType)reader.GetInt32(0), reader.GetInt32(1));
                if (!CanPlay(type, id))
                    throw new InvalidDataException($"{type} {id} can't be played.");
                puzzles.Add((type, id));
            }
            return puzzles;
        }

        /// <summary>Whether the file has the puzzle, and its model can be read. An older print of it doesn't count: new players wouldn't have it.
        /// Kinds that this version doesn't know pass: they don't make the issue invalid.</summary>
        private bool CanPlay(PuzzleType type, int id)
        {
            if (ModelKinds.Find(type) is not { } kind || PuzzleDataManager.getLoadTableName(type) is not { } table)
                return true;
            using var command = connection.Prepare(
                $"SELECT * FROM main.\"{table}\" WHERE PuzzleID=? AND PuzzleID IN (SELECT PuzzleID FROM {Other}.\"{table}\")",
                id
            );
            using var reader = command.ExecuteReader();
            return reader.Read() && kind.Read(type, id, new ContentRow(reader), null, 0) is not null;
        }

        /// <summary>Merges the tables that don't belong to issues. With "whole", rows that the other database lacks are deleted.
        /// Events under way always stay, and so do medals of past events and the list of rude words.</summary>
        /// <param name="events">The events to keep; null if the other database only adds events and replaces none.</param>
        /// <param name="ofIssue">Only replaces events that begin in the issue's month.
        /// The months around it have their own, which may have been merged before.</param>
        public void Shared(EventsInPlay? events, bool whole = false, bool ofIssue = false)
        {
            CreateMissing("Events");
            var kept = string.Join(',', events is { } inPlay ? EventsToKeep(inPlay) : Ids("SELECT ID FROM main.Events"));
            // A newer build may fill the same days with other events. An event that is being played only gets more time from it.
            // Everything else about it only changes if the publisher wants that.
            var newEvents = whole || events is null ? $"ID NOT IN ({kept})" : "1";
            foreach (var table in SharedTables.Concat(WordGuessLists()))
            {
                if (!Has(table))
                    continue;
                CreateMissing(table);
                if (table == "Events")
                {
                    // A newer game may have been made months ago: what only this copy has of issues stays as it is.
                    var its =
                        ofIssue ? $" AND {Begins}/100 IN (SELECT IssueID FROM {Other}.Issue WHERE Date > 0)"
                        : whole ? $" AND {Begins}/100 NOT IN (SELECT IssueID FROM main.Issue WHERE Date > 0 EXCEPT SELECT IssueID FROM {Other}.Issue)"
                        : "";
                    if (events is not null)
                        connection.Run($"DELETE FROM main.Events WHERE ID NOT IN ({kept}){its}");
                    if (whole && events is { Day: var today })
                        LengthenEvents(today);
                }
                else if (whole && table is not ("EventAwards" or "RudeWords"))
                    connection.Run($"DELETE FROM main.\"{table}\"");
                else if (table.StartsWith("Config_", StringComparison.Ordinal))
                    connection.Run(
                        $"DELETE FROM main.\"{table}\" WHERE EXISTS "
                            + $"(SELECT 1 FROM {Other}.\"{table}\" AS new WHERE new.puzzle=main.\"{table}\".puzzle AND new.key=main.\"{table}\".key)"
                    );
                else if (table is "RudeWords")
                    connection.Run($"DELETE FROM main.\"{table}\" WHERE Word IN (SELECT Word FROM {Other}.\"{table}\")");
                Copy(table, table is "Events" or "EventAwards" ? newEvents : "1");
            }
        }

        /// <summary>Gives the kept events as much time as a newer build does. The player's other computers may have it already.
        /// A jigsaw or album that has just ended continues, like the events of other kinds, which are replaced by the new ones.</summary>
        private void LengthenEvents(int today)
        {
            var same = $"FROM {Other}.Events AS new WHERE new.ID=main.Events.ID AND new.Title=main.Events.Title";
            connection.Run($"UPDATE main.Events SET Date_End=(SELECT Date_End {same}) WHERE MAX({Ends}, ?)<(SELECT {Ends} {same})", today);
        }

        private IEnumerable<int> EventsToKeep(EventsInPlay events)
        {
            var today = events.Day;
            // Pictures and albums can still be looked at when the event is over.
            return Ids(
                    $"SELECT ID FROM main.Events WHERE {Begins}<=? "
                        + $"AND ({Ends}>? OR EventType IN ({(int)PuzzleEventType.JIGSAW}, {(int)PuzzleEventType.PHOTOALBUM}))",
                    today,
                    today
                )
                .Concat(events.Begun ?? []);
        }

        private void Puzzles(PuzzleType type, string pages, IEnumerable<int> kept)
        {
            if ((type == PuzzleType.Custom ? "Snippet" : PuzzleDataManager.getLoadTableName(type)) is not { } table || !Has(table))
                return;
            CreateMissing(table);
            Copy(
                table,
                $"PuzzleID IN (SELECT PuzzleID FROM {Other}.IssuePagePuzzle WHERE Type={(int)type} AND IssuePageID IN ({pages})) "
                    + $"AND PuzzleID NOT IN ({string.Join(',', kept)})"
            );
        }

        private void CreateMissing(string table)
        {
            if (!connection.HasTable(table))
                connection.Run(Known(table).CreationStatement);
        }

        private void Copy(string table, string condition)
        {
            var columns = SharedColumns(table);
            connection.Run($"REPLACE INTO main.\"{table}\" ({columns}) SELECT {columns} FROM {Other}.\"{table}\" WHERE {condition}");
        }

        /// <summary>The columns that both the schema and the other database have.
        /// Their names come from the schema only, never from the other file, so they can't inject SQL.</summary>
        private string SharedColumns(string table)
        {
            var theirs = new HashSet<string>(StringComparer.OrdinalIgnoreCase);
            using (var command = connection.Prepare($"SELECT name FROM pragma_table_info(?, '{Other}')", table))
            using (var reader = command.ExecuteReader())
                while (reader.Read())
                    theirs.Add(reader.GetString(0));
            return string.Join(", ", Known(table).Columns.Where(column => theirs.Contains(column.Name)).Select(column => $"\"{column.Name}\""));
        }

        private bool Has(string table) =>
            connection.Ask($"SELECT COUNT(*) FROM {Other}.sqlite_master WHERE type='table' AND lower(name)=lower(?)", table) is > 0L;

        private IEnumerable<string> WordGuessLists() => Enumerable.Range(3, Guess.Longest - 2).Select(length => $"WordGuessDic_{length}");

        private static ContentTable Known(string table) => ContentSchema.Find(table) ?? new ContentTable(table, [new ContentColumn("Word", "TEXT")]);
    }
}

/// <summary>Events that no update may delete: those running today, and those that the player has begun but not finished.</summary>
public readonly record struct EventsInPlay(DateTime Today, IReadOnlyCollection<int>? Begun)
{
    /// <summary>Today as year, month and day, such as 20261230.</summary>
    public int Day => Today.Year * 10_000 + Today.Month * 100 + Today.Day;
}

/// <summary>A puzzle that takes the place of another one.</summary>
/// <param name="Page">The number of the page.</param>
public readonly record struct PuzzleSwap(int Page, PuzzleOnAPage Puzzle, PuzzleType OtherType, int OtherID);
