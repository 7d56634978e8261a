namespace Gridwise.Press.Database;

/// <summary>A table of the content database: its name and its columns in order.</summary>
public sealed record ContentTable(string Name, IReadOnlyList<ContentColumn> Columns)
{
    public string CreationStatement => $"CREATE TABLE \"{Name}\" ({string.Join(", ", Columns.Select(column => $"`{column.Name}` {column.Declaration}"))});";
}

/// <summary>A column with its storage type and key, as declared.</summary>
public readonly record struct ContentColumn(string Name, string Declaration);
