/*
 * Looks a column up by name on each read and gives 0, an empty text or null when it is absent or
 * null, so a query may select fewer columns than its reader asks for.
 */
using Microsoft.Data.Sqlite;

namespace Gridwise.Content;

/// <summary>The current row of a content query, read by column name. What is missing or null reads as nothing.</summary>
public readonly struct ContentRow(SqliteDataReader reader)
{
    public int Int(string column) => (int)Long(column);

    /// <summary>
    /// The index is tested first, because the reader can't be asked about column -1.
    /// </summary>
    public long Long(string column) => At(column) is var index and >= 0 && !reader.IsDBNull(index) ? reader.GetInt64(index) : 0;

    public double Real(string column) => At(column) is var index and >= 0 && !reader.IsDBNull(index) ? reader.GetDouble(index) : 0;

    public string Text(string column) => At(column) is var index and >= 0 && !reader.IsDBNull(index) ? reader.GetString(index) : "";

    public byte[]? Bytes(string column) => At(column) is var index and >= 0 && !reader.IsDBNull(index) ? reader.GetFieldValue<byte[]>(index) : null;

    private int At(string column)
    {
        // Case is ignored, and of two columns with the same name the first counts.
        for (var index = 0; index < reader.FieldCount; index++)
            if (reader.GetName(index).Equals(column, StringComparison.OrdinalIgnoreCase)) return index;
        return -1;
    }
}
