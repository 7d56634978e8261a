namespace Gridwise.Player.Content;

/// <summary>One slot of a page: which puzzle, and where its tile lies.</summary>
public sealed class PuzzleOnAPage(PuzzleType type, int size, int difficulty, int position, int layoutSize, short tokens, int id)
{
    public readonly PuzzleType Type = type;

    /// <summary>The size class of the content, which not all kinds count from 0.</summary>
    public readonly int size = size;

    public readonly int Difficulty = difficulty;
    public readonly int Position = position;
    public readonly int LayoutSize = layoutSize;
    public readonly short Tokens = tokens;
    public readonly int ID = id;

    public bool cache_Completed;
    public bool cache_InProgress;

    /// <summary>The daily snippet and other slots that hold no puzzle.</summary>
    public bool IsPlaceholder => Type is PuzzleType.Undefined or PuzzleType.Custom or PuzzleType.Total;

    /// <summary>The size class counted from 0 for every kind.</summary>
    public int SizeClass => size - (Kinds.Find(Type)?.FirstSize ?? 0);

    /// <summary>Column x 10 + row on the grid in use.</summary>
    public int getPosition() => IsWide ? WidePlace.Cell : ActiveByte(Position);

    /// <summary>Width x 10 + height in cells on the grid in use.</summary>
    public int getLayoutSize() => IsWide ? WidePlace.Size : ActiveByte(LayoutSize);

    /// <summary>Where it lies on the wide grid.</summary>
    public (int Cell, int Size) WidePlace => WidePlaces?.Value[this] ?? default;

    /// <summary>Those of its whole page.</summary>
    internal Lazy<Dictionary<PuzzleOnAPage, (int Cell, int Size)>>? WidePlaces { private get; set; }

    private static bool IsWide => PageGrid.InUse.Shape == PageShape.FiveByThree;

    private static int ActiveByte(int code) => PageGrid.InUse.FourByFour ? (code >> 8) & 0xFF : code & 0xFF;
}
