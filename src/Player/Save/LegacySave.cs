/*
 * Opens an encrypted SQLite save read-only and turns its tables into settings, action keys, issue
 * times and puzzle records. Each public reader passes a statement and a row handler to Read, which
 * logs database errors, so one failed table doesn't stop the others. The settings row also packs
 * several values into one text, which ReadStatus takes apart by version. The connection opens in
 * the constructor and stays open until Dispose.
 */
using System.Globalization;
using System.Text;
using System.Text.Json;
using Gridwise.Press.Database;
using Microsoft.Data.Sqlite;

namespace Gridwise.Player.Save;

/// <summary>Reads the database in which earlier versions stored the player's save.</summary>
internal sealed class LegacySave : IDisposable
{
    public const string FileName = "gwstorage.data";

    /// <summary>
    /// LastPlayed counts seconds from this moment, so 86400 means one day later.
    /// </summary>
    private static readonly DateTime FirstAccess = new(2018, 1, 1);

    private readonly SqliteConnection connection;

    public LegacySave(string path)
    {
        // Without pooling, Dispose really closes the file instead of keeping it open for reuse.
        // Read-only mode makes a missing file an error rather than creating an empty database.
        connection = new SqliteConnection(
            new SqliteConnectionStringBuilder
            {
                DataSource = path,
                Password = BuildSettings.LegacySaveKey,
                Pooling = false,
                Mode = SqliteOpenMode.ReadOnly,
            }.ConnectionString
        );
        // This is outside the catch in Read, so a failure to open reaches the caller.
        connection.Open();
    }

    public sealed class Settings
    {
        public float Music;
        public float Effects;
        public int Ink;
        /// <summary>
        /// The nullable values stay null if the status text lacks them or they can't be read, which
        /// keeps "unknown" apart from zero.
        /// </summary>
        public int? Tokens;
        public int? Coins;
        public Statistics? Statistics;
        public string? Tasks;
        public string? Cards;
        public string? AwardedCards;
    }

    /// <summary>
    /// Null if the table can't be read or has no row for user 1.
    /// </summary>
    public Settings? ReadSettings()
    {
        Settings? settings = null;
        Read("SELECT * FROM GameSettings WHERE UserID=1", row =>
        {
            settings = new Settings
            {
                Music = (float)row.Real("MusicVolume"),
                Effects = (float)row.Real("SoundFXVolume"),
                Ink = row.Int("InkColorIndex"),
            };
            ReadStatus(settings, row.Int("Version"), Encoding.UTF8.GetString(row.Bytes("PageStatusData") ?? []));
        });
        return settings;
    }

    public List<string> ReadActions()
    {
        var actions = new List<string>();
        Read("SELECT KEY FROM HelperMessages WHERE UserID=1", row => actions.Add(row.Text("KEY")));
        return actions;
    }

    public List<(int Issue, DateTime Time)> ReadIssueTimes()
    {
        var times = new List<(int, DateTime)>();
        Read("SELECT * FROM IssueAccessed", row => times.Add((row.Int("IssueID"), FirstAccess.AddSeconds(row.Long("LastPlayed")))));
        return times;
    }

    /// <summary>
    /// Rows go into the table one by one, so those stored before a database error remain.
    /// </summary>
    public void ReadPuzzles(string tableName, CloudPuzzleTable table) =>
        Read($"SELECT * FROM \"{tableName}\"", row =>
            table.Store(row.Int("PuzzleID"), row.Int("Awarded") != 0, row.Int("Completed"), row.Int("Duration"), row.Bytes("Data"))
        );

    public void Dispose() => connection.Dispose();

    private static void ReadStatus(Settings settings, int version, string text)
    {
        // Version 100 separates by commas and only the first two values are used: "25,40,7" gives
        // 25 tokens and 40 coins.
        if (version == 100 && text.Split(',') is [var tokens, var coins, ..])
        {
            settings.Tokens = Number(tokens);
            settings.Coins = Number(coins);
        }
        if (version < 101)
            return;
        // From version 101 on, entries are separated by # and start with a three-digit code. The
        // fourth character is skipped, whatever it is: "101=40" gives 40 coins. Unknown codes are
        // ignored, and a repeated code overwrites the earlier value.
        foreach (var entry in text.Split('#'))
        {
            if (entry.Length < 4)
                continue;
            var value = entry[4..];
            switch (entry[..3])
            {
                case "100":
                    settings.Tokens = Number(value);
                    break;
                case "101":
                    settings.Coins = Number(value);
                    break;
                case "102":
                    settings.Statistics = ReadStatistics(value);
                    break;
                case "103":
                    settings.Tasks = value;
                    break;
                case "104":
                    settings.Cards = value;
                    break;
                case "106":
                    settings.AwardedCards = value;
                    break;
            }
        }
    }

    private static Statistics? ReadStatistics(string text)
    {
        try
        {
            return Statistics.FromSaveData(text);
        }
        catch (JsonException exception)
        {
            // Only the statistics are lost; ReadStatus goes on with the remaining entries.
            World.Current.Log.Error("The statistics of the earlier save can't be read", exception);
            return null;
        }
    }

    /// <summary>
    /// Empty, malformed or overflowing text gives null, not 0.
    /// </summary>
    private static int? Number(string text) => int.TryParse(text, NumberStyles.Integer, CultureInfo.InvariantCulture, out var number) ? number : null;

    /// <summary>Reads a table. If it is missing, only that table is skipped.</summary>
    private void Read(string statement, Action<ContentRow> read)
    {
        try
        {
            using var command = connection.Prepare(statement);
            using var reader = command.ExecuteReader();
            while (reader.Read())
                read(new ContentRow(reader));
        }
        catch (SqliteException exception)
        {
            World.Current.Log.Error($"DB ERROR : {statement}", exception);
        }
    }
}
