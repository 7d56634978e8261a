using Gridwise.Rules;

namespace Gridwise.Press.Composer;

/// <summary>The cells that a tile covers on one of the two grids. Column and row are counted from 1.</summary>
public readonly record struct TileArea(int Column, int Row, int Width, int Height)
{
    public int CellCode => Column * 10 + Row;

    public int SizeCode => Width * 10 + Height;

    public TileShapes Shape =>
        (Width, Height) switch
        {
            (1, 1) => TileShapes.Single,
            (2, 1) => TileShapes.Wide,
            (1, 2) => TileShapes.Tall,
            (2, 2) => TileShapes.Big,
            _ => throw new InvalidOperationException($"No tile is {Width} wide and {Height} high."),
        };

    /// <summary>Whether the two tiles share an edge.</summary>
    public bool Touches(TileArea other)
    {
        var across = Math.Min(Column + Width, other.Column + other.Width) - Math.Max(Column, other.Column);
        var down = Math.Min(Row + Height, other.Row + other.Height) - Math.Max(Row, other.Row);
        return (across > 0 && down == 0) || (across == 0 && down > 0);
    }
}
