using Gridwise.Files;
using Microsoft.Data.Sqlite;

namespace Gridwise.Press.Database;

/// <summary>Writes a new content database to a temporary file, and only moves it to its final place when it is complete.</summary>
public sealed class ContentWriter : IDisposable
{
    private readonly string path;
    private readonly string draftPath;
    private readonly SqliteConnection connection;
    private readonly SqliteTransaction transaction;
    private readonly Dictionary<string, SqliteCommand> inserts = [];
    private readonly HashSet<string> created = [];

    public ContentWriter(string path)
    {
        this.path = Path.GetFullPath(path);
        Directory.CreateDirectory(Path.GetDirectoryName(this.path)!);
        draftPath = $"{this.path}.{Guid.NewGuid():N}.draft";
        connection = ContentDatabase.Open(draftPath);
        connection.Run("PRAGMA journal_mode = OFF");
        connection.Run("PRAGMA synchronous = OFF");
        transaction = connection.BeginTransaction();
    }

    /// <summary>Creates every table, including empty ones. Otherwise, the file only contains tables with rows,
    /// and merging it doesn't change any others.</summary>
    public void CreateAllTables()
    {
        foreach (var table in ContentSchema.Tables.Concat(ContentSchema.WordLists).Concat(ContentSchema.Books))
            Create(table);
    }

    /// <summary>Adds a row. The values are in the order of the table's columns.</summary>
    public void Add(string table, params ReadOnlySpan<object?> values)
    {
        if (!inserts.TryGetValue(table, out var insert))
            inserts[table] = insert = PrepareInsert(table, values.Length);
        for (var i = 0; i < values.Length; i++)
            insert.Parameters[i].Value = values[i] ?? DBNull.Value;
        insert.ExecuteNonQuery();
    }

    /// <summary>Completes the file and moves it to its final place. An older one is replaced.</summary>
    /// <param name="minimumLength">The minimum size of the file, which reserves space for later rows.</param>
    public void Complete(long minimumLength = 0)
    {
        transaction.Commit();
        var missing = minimumLength - new FileInfo(draftPath).Length;
        if (missing > 0)
        {
            connection.Run("CREATE TABLE Room (Bytes BLOB)");
            connection.Run("INSERT INTO Room VALUES (zeroblob(?))", missing);
            connection.Run("DROP TABLE Room");
        }
        Close();
        LockedFile.Move(draftPath, path);
    }

    public void Dispose()
    {
        Close();
        File.Delete(draftPath);
    }

    private void Create(ContentTable table)
    {
        if (created.Add(table.Name))
            connection.Run(table.CreationStatement);
    }

    private SqliteCommand PrepareInsert(string table, int values)
    {
        Create(ContentSchema.Find(table) ?? throw new ArgumentException($"There is no table {table}."));
        var insert = connection.CreateCommand();
        insert.CommandText = $"INSERT INTO {table} VALUES ({string.Join(", ", Enumerable.Range(0, values).Select(i => $"$v{i}"))})";
        for (var i = 0; i < values; i++)
            insert.Parameters.Add(new SqliteParameter($"$v{i}", null));
        return insert;
    }

    private void Close()
    {
        foreach (var insert in inserts.Values)
            insert.Dispose();
        inserts.Clear();
        transaction.Dispose();
        connection.Dispose();
    }
}
