namespace Gridwise.Press.Database;

/// <summary>A table of the content database with its columns in order.</summary>
public sealed record ContentTable(string Name, IReadOnlyList<ContentColumn> Columns)
{
    public string CreationStatement => $"CREATE TABLE \"{Name}\" ({string.Join(", ", Columns.Select(column => $"`{column.Name}` {column.Declaration}"))});";
}

/// <summary>A column with its declared type and key.</summary>
public readonly record struct ContentColumn(string Name, string Declaration);
