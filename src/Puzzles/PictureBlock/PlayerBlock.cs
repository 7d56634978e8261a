using Gridwise.Rules.PictureBlock;
using SkiaSharp;

namespace Gridwise.Puzzles.PictureBlock;

/// <summary>A rectangle on the board, which was drawn by the player, placed by a helper, or confirmed.</summary>
public sealed class PlayerBlock(GridNumber number, int anchorColumn, int anchorRow) : IBoardPart
{
    private const float Draws = 0.2f;

    private Glide way = new(1);
    private Glide border = new(1);
    private BlockArea from;

    // The edges that don't move during the current drag.
    private bool lockedLeft;
    private bool lockedTop;
    private bool lockedRight;
    private bool lockedBottom;

    public GridNumber Number => number;

    /// <summary>The cell with its number, which is always inside the rectangle.</summary>
    public int AnchorColumn => anchorColumn;

    public int AnchorRow => anchorRow;

    public int ID => PuzzleData_PictureBlock.GetID(anchorColumn, anchorRow);

    public BlockArea Area { get; private set; } = BlockArea.Of(anchorColumn, anchorRow);

    /// <summary>Whether it is confirmed, so that the player can't change it.</summary>
    public bool LockedInPlace { get; private set; }

    /// <summary>Whether the player is drawing it.</summary>
    public bool Highlighted { get; set; }

    public bool IsAutoDrawing => way.Moving;

    public float BorderAlpha => border.Value;

    private bool HasRightSize => Area.Size == number.Number;

    /// <summary>The visible area in cells, which changes gradually during an animation.</summary>
    public SKRect Shown
    {
        get
        {
            var share = way.Value;
            return new(Between(from.Left, Area.Left), Between(from.Top, Area.Top), Between(from.Right, Area.Right) + 1, Between(from.Bottom, Area.Bottom) + 1);

            float Between(int start, int end) => start + (end - start) * share;
        }
    }

    public void Resize(BlockArea area, bool animate)
    {
        Area = area;
        way.Set(1);
        number.ShowingBlock = true;
        number.Filled(HasRightSize, animate);
    }

    /// <summary>Starts resizing from a cell. The edges or the corner there can move, the others are fixed.
    /// False if the rectangle has the right size and was touched inside.</summary>
    public bool PickUp(int x, int y)
    {
        (lockedLeft, lockedRight) = Grip(Area.Left, Area.Right, x);
        (lockedTop, lockedBottom) = Grip(Area.Top, Area.Bottom, y);
        return !(lockedLeft && lockedRight && lockedTop && lockedBottom) || !HasRightSize;

        static (bool First, bool Last) Grip(int first, int last, int at) =>
            first == last ? (false, false)
            : at <= first ? (false, true)
            : (true, at < last);
    }

    /// <summary>Moves the free edges towards a cell, by whole rows or columns. They stop at cells that aren't free, and never pass the number.</summary>
    public void DrawTowards(int x, int y, Func<int, int, bool> isFree)
    {
        var (left, top, right, bottom) = (Area.Left, Area.Top, Area.Right, Area.Bottom);
        if (!lockedLeft)
        {
            while (x < left && Column(left - 1))
                left--;
            if (x <= right && left < x)
                left = Math.Min(x, anchorColumn);
        }
        if (!lockedTop)
        {
            while (y < top && Row(top - 1))
                top--;
            if (y <= bottom && top < y)
                top = Math.Min(y, anchorRow);
        }
        if (!lockedRight)
        {
            while (right < x && Column(right + 1))
                right++;
            if (x >= left && x < right)
                right = Math.Max(x, anchorColumn);
        }
        if (!lockedBottom)
        {
            while (bottom < y && Row(bottom + 1))
                bottom++;
            if (y >= top && y < bottom)
                bottom = Math.Max(y, anchorRow);
        }
        var area = new BlockArea(left, top, right, bottom);
        if (area != Area)
            Resize(area, animate: true);

        bool Column(int column) => Enumerable.Range(top, bottom - top + 1).All(row => isFree(column, row));

        bool Row(int row) => Enumerable.Range(left, right - left + 1).All(column => isFree(column, row));
    }

    /// <summary>Resizes the rectangle with an animation.</summary>
    public void AutoDraw(BlockArea area)
    {
        from = Area;
        Resize(area, animate: true);
        way.Set(0);
        way.To(1, Draws);
    }

    /// <summary>Marks the rectangle as confirmed. It keeps its colour, but its frame and number disappear.</summary>
    public void Reveal(bool animate)
    {
        (LockedInPlace, Highlighted) = (true, false);
        number.FadeOut(animate);
        border.To(0, animate ? Draws : 0, animate && IsAutoDrawing ? Draws : 0);
    }

    public bool Step(float frameTime) => way.Step(frameTime) | border.Step(frameTime);
}
