using Microsoft.Data.Sqlite;

namespace Gridwise.Player.Content;

/// <summary>One row of content, with columns read by name: from a database query, or straight from the press.
/// Missing and null columns read as 0, "" or null.</summary>
public readonly struct ContentRow
{
    private readonly SqliteDataReader? reader;
    private readonly IReadOnlyList<KeyValuePair<string, object?>> columns = [];

    public ContentRow(SqliteDataReader reader) => this.reader = reader;

    public ContentRow(IReadOnlyList<KeyValuePair<string, object?>> columns) => this.columns = columns;

    public int Int(string column) => (int)Long(column);

    public long Long(string column) => Find(column, out var index) ? reader?.GetInt64(index) ?? (long)columns[index].Value! : 0;

    public double Real(string column) => Find(column, out var index) ? reader?.GetDouble(index) ?? (double)columns[index].Value! : 0;

    public string Text(string column) => Find(column, out var index) ? reader?.GetString(index) ?? (string)columns[index].Value! : "";

    public byte[]? Bytes(string column) => Find(column, out var index) ? reader?.GetFieldValue<byte[]>(index) ?? (byte[])columns[index].Value! : null;

    /// <summary>False when the column is missing or null.</summary>
    private bool Find(string column, out int index)
    {
        var count = reader?.FieldCount ?? columns.Count;
        for (index = 0; index < count; index++)
        {
            if ((reader?.GetName(index) ?? columns[index].Key).Equals(column, StringComparison.OrdinalIgnoreCase))
                return reader is null ? columns[index].Value is not null : !reader.IsDBNull(index);
        }
        return false;
    }
}
