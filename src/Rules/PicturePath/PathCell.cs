namespace Gridwise.Rules.PicturePath;

/// <summary>A cell of the solution of picture path.</summary>
/// <param name="Path">The path it lies on; 0 for none.</param>
/// <param name="Position">Its place on the path, from 1.</param>
/// <param name="Number">At both ends of a path its length in cells, between them 0.</param>
/// <param name="Color">Its place in the palette.</param>
public readonly record struct PathCell(ushort Path, byte Position, byte Number, byte Color)
{
    /// <summary>More places than these can't be stored.</summary>
    public const int LongestPath = 15;
}
