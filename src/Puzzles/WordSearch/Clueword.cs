namespace Gridwise.Puzzles.WordSearch;

/// <summary>A word of the list. It is struck out when it is found.</summary>
public sealed class Clueword(string word)
{
    public string Word => word;

    public bool Found { get; set; }
}
