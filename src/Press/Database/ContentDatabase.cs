using Gridwise.Rules;
using Microsoft.Data.Sqlite;

namespace Gridwise.Press.Database;

/// <summary>Opens content databases. They are all encrypted with the key from the build settings.</summary>
public static class ContentDatabase
{
    /// <summary>The minimum size of a working copy in bytes. A smaller one is damaged.</summary>
    public const long SmallestFile = 2 * 1024 * 1024;

    /// <summary>The name of the database that comes with the game.</summary>
    public const string ShippedName = "VaroveVuda_enc.db";

    /// <summary>The entry in the table "DataUpdates" with the date on which the database that comes with the game was printed.</summary>
    public const string ShippedDateName = "shipped";

    /// <summary>Explains an error with a file to a publisher, who may not know about databases.</summary>
    public static string Describe(Exception trouble)
    {
        const int damaged = 11;
        const int cantOpen = 14;
        const int noDatabase = 26;
        return trouble is not SqliteException { SqliteErrorCode: var code }
            ? trouble.Message
            : code switch
            {
                damaged or noDatabase => "It is damaged, or no content database.",
                cantOpen => "There is no such file, or it can't be opened.",
                _ => trouble.Message,
            };
    }

    /// <summary>Checks a database from outside before reading it.
    /// Only plain tables are allowed, and no code in the file is executed: a generated column, for example, could run for hours and use all memory.</summary>
    /// <param name="schema">The name under which the database is attached.</param>
    public static void ThrowIfStrange(SqliteConnection connection, string schema = "main")
    {
        connection.Run("PRAGMA trusted_schema=OFF");
        connection.Run("PRAGMA cell_size_check=ON");
        connection.Run("PRAGMA ignore_check_constraints=ON");
        // Look for views first: to list the tables, SQLite works out the columns of each view, and a few that use each other would take hours, and all memory.
        if (
            connection.Ask(
                $"SELECT COUNT(*) FROM {schema}.sqlite_schema WHERE type IS NOT 'table' AND type IS NOT 'index' OR CAST(sql AS TEXT) LIKE '%virtual%'"
            )
                is not 0L
            || connection.Ask(
                $"SELECT COUNT(*) FROM pragma_table_list AS known JOIN pragma_table_xinfo(known.name, '{schema}') AS field "
                    + $"WHERE known.schema='{schema}' AND field.hidden<>0"
            )
                is not 0L
        )
            throw new InvalidDataException("It holds more than tables.");
        if (connection.Ask($"PRAGMA {schema}.quick_check(1)") is not "ok")
            throw new InvalidDataException("It is damaged.");
    }

    /// <param name="alone">Whether only this program uses the file. Then it also works on network drives where programs can't share memory.</param>
    public static SqliteConnection Open(string path, bool readOnly = false, bool alone = false)
    {
        var connection = new SqliteConnection(
            new SqliteConnectionStringBuilder
            {
                DataSource = path,
                Password = BuildSettings.ContentDatabaseKey,
                Pooling = false,
                Mode = readOnly ? SqliteOpenMode.ReadOnly : SqliteOpenMode.ReadWriteCreate,
                Vfs = alone ? "multipleciphers-unix-excl" : null,
            }.ConnectionString
        );
        try
        {
            connection.Open();
            return connection;
        }
        catch
        {
            connection.Dispose();
            throw;
        }
    }

    /// <summary>Keeps the journal in memory, for a new file that is replaced if a power cut damages it.
    /// While a virus scanner reads a journal on the disk, Windows can't delete it, and SQLite soon gives up.</summary>
    public static void KeepJournalInMemory(this SqliteConnection connection) => connection.Run("PRAGMA journal_mode=MEMORY");

    /// <summary>Runs a statement. The values replace its question marks.</summary>
    public static int Run(this SqliteConnection connection, string statement, params ReadOnlySpan<object?> values)
    {
        using var command = connection.Prepare(statement, values);
        return command.ExecuteNonQuery();
    }

    /// <summary>Returns the first value of the first row, or null.</summary>
    public static object? Ask(this SqliteConnection connection, string statement, params ReadOnlySpan<object?> values)
    {
        using var command = connection.Prepare(statement, values);
        return command.ExecuteScalar() is { } value and not DBNull ? value : null;
    }

    public static SqliteCommand Prepare(this SqliteConnection connection, string statement, params ReadOnlySpan<object?> values)
    {
        var command = connection.CreateCommand();
        var text = new System.Text.StringBuilder();
        var next = 0;
        foreach (var letter in statement)
        {
            if (letter != '?')
                text.Append(letter);
            else
            {
                text.Append("$v").Append(next);
                command.Parameters.AddWithValue($"$v{next}", values[next] ?? DBNull.Value);
                next++;
            }
        }
        command.CommandText = text.ToString();
        return command;
    }

    public static bool HasTable(this SqliteConnection connection, string name) =>
        connection.Ask("SELECT COUNT(*) FROM sqlite_master WHERE type='table' AND lower(tbl_name)=lower(?)", name) is > 0L;
}
