namespace Gridwise.Player.Content;

/// <summary>A puzzle on a page, with the place and size of its tile.</summary>
public sealed class PuzzleOnAPage(PuzzleType type, int size, int difficulty, int position, int layoutSize, short tokens, int id)
{
    public readonly PuzzleType Type = type;

    /// <summary>The size class as stored in the content. Some kinds count from 1; see <see cref="SizeClass"/>.</summary>
    public readonly int size = size;

    public readonly int Difficulty = difficulty;
    public readonly int Position = position;
    public readonly int LayoutSize = layoutSize;
    public readonly short Tokens = tokens;
    public readonly int ID = id;

    public bool cache_Completed;
    public bool cache_InProgress;

    /// <summary>Whether this is the daily snippet, another slot without a puzzle, or a kind that only later versions have.</summary>
    public readonly bool IsPlaceholder = type != PuzzleType.PictureCrossColor && Kinds.Find(type) is null;

    /// <summary>The size class, counted from 0 for every kind.</summary>
    public int SizeClass => size - (Kinds.Find(Type)?.FirstSize ?? 0);

    /// <summary>The tile's cell on the grid in use: column x 10 + row.</summary>
    public int getPosition() => IsWide ? WidePlace.Cell : ActiveByte(Position);

    /// <summary>The tile's size in cells on the grid in use: width x 10 + height.</summary>
    public int getLayoutSize() => IsWide ? WidePlace.Size : ActiveByte(LayoutSize);

    /// <summary>The tile's cell and size on the wide grid.</summary>
    public (int Cell, int Size) WidePlace => WidePlaces?.Value[this] ?? default;

    /// <summary>The places of all puzzles on the page, on the wide grid.</summary>
    internal Lazy<Dictionary<PuzzleOnAPage, (int Cell, int Size)>>? WidePlaces { private get; set; }

    private static bool IsWide => PageGrid.InUse.Shape == PageShape.FiveByThree;

    private static int ActiveByte(int code) => PageGrid.InUse.FourByFour ? (code >> 8) & 0xFF : code & 0xFF;
}
