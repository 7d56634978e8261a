using SkiaSharp;

namespace Gridwise.Events;

/// <summary>A purple disc with a piece of an event, and the number of pieces if there are several. It stands out from any drawing behind it.</summary>
public sealed class EventBadge : Graphic
{
    public const float Side = 92;

    public const float Shadow = 12;

    private const float Edge = 6;
    private const float TileShare = 0.64f;
    private const float Tilt = -4;
    private const float CountRadius = 21;

    /// <summary>The event, the piece to draw, and the number of pieces.</summary>
    public (PieceEvent Event, EventPiece Piece, int Count) Shown { get; private set; }

    protected override float Overhang => Shadow;

    public void Show(PieceEvent held, EventPiece piece, int count)
    {
        Shown = (held, piece, count);
        TakesHits = false;
        if (PuzzleEvents.Instance?.MakeTile(held.Type) is { } tile)
        {
            tile.Show(held, piece);
            Lay(tile, Node);
        }
        if (count > 1)
            Node.Filling("Count", Node)
                .Add<Shape>(shape => (shape.TakesHits, shape.Reach, shape.Paint) = (false, CountRadius, (painter, size) => PaintCount(painter, size, count)));
    }

    /// <summary>Paints an empty disc, for a piece that comes and goes.</summary>
    public static void PaintGround(Painter painter, SKSize size)
    {
        var middle = size.Width / 2;
        painter.DrawShadow(SKRect.Create(0, Shadow / 3, size.Width, size.Height), middle, Shadow, Theme.PopupShadow);
        painter.Canvas.DrawCircle(middle, middle, middle, painter.Fill(Theme.OnColour));
        painter.Canvas.DrawCircle(middle, middle, middle - Edge, painter.Fill(Theme.Event));
    }

    /// <summary>Puts a piece onto a disc.</summary>
    public static void Lay(EventTileBase tile, Node disc)
    {
        tile.Node.SetParent(disc);
        tile.Node.Active = true;
        tile.Rect.Attach(new(0.5f), new(0.5f), default, tile.Rect.Size);
        (tile.Rect.Scale, tile.Rect.Rotation) = (new(Side * TileShare / tile.Rect.Width), Tilt);
    }

    protected override void OnPaint(Painter painter, SKSize size) => PaintGround(painter, size);

    private static void PaintCount(Painter painter, SKSize size, int count)
    {
        var (x, y) = (size.Width - CountRadius / 2, CountRadius / 2);
        painter.Canvas.DrawCircle(x, y, CountRadius, painter.Fill(Theme.Ink));
        painter.Write(
            Numbers.Text(count),
            SKRect.Create(x - CountRadius, y - CountRadius, 2 * CountRadius, 2 * CountRadius),
            28,
            Theme.OnColour,
            Face.Figtree700
        );
    }
}
