namespace Gridwise.Rules.PictureBlock;

/// <summary>A rectangle of cells, including its last column and row.</summary>
public readonly record struct BlockArea(int Left, int Top, int Right, int Bottom)
{
    public int Width => Right - Left + 1;

    public int Height => Bottom - Top + 1;

    public int Size => Width * Height;

    public static BlockArea Of(int x, int y) => new(x, y, x, y);

    public bool Contains(int x, int y) => x >= Left && x <= Right && y >= Top && y <= Bottom;

    public bool Overlaps(BlockArea other) => Left <= other.Right && other.Left <= Right && Top <= other.Bottom && other.Top <= Bottom;

    /// <summary>Adds all rectangles of this size that contain a cell and fit on a square board.</summary>
    public static void AddPlaces(List<BlockArea> places, int x, int y, int size, int side)
    {
        for (var width = Math.Min(size, side); width > 0 && size / width <= side; width--)
        {
            if (size % width != 0)
                continue;
            var height = size / width;
            for (var left = Math.Max(0, x - width + 1); left <= Math.Min(x, side - width); left++)
            for (var top = Math.Max(0, y - height + 1); top <= Math.Min(y, side - height); top++)
                places.Add(new(left, top, left + width - 1, top + height - 1));
        }
    }
}
