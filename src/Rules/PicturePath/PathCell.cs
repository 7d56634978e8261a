namespace Gridwise.Rules.PicturePath;

/// <summary>A cell in the solution of a picture path.</summary>
/// <param name="Path">The number of its path; 0 for none.</param>
/// <param name="Position">Its position on the path, starting with 1.</param>
/// <param name="Number">At both ends of a path, its length in cells; otherwise 0.</param>
/// <param name="Color">Its palette index.</param>
public readonly record struct PathCell(ushort Path, byte Position, byte Number, byte Color)
{
    /// <summary>The maximum length of a path that can be stored.</summary>
    public const int LongestPath = 15;
}
