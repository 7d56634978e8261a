using System.Numerics;
using Gridwise.Rules.Bridges;
using SkiaSharp;

namespace Gridwise.Puzzles.Bridges;

/// <summary>Paints the board of bridges: the sea with its islands and bridges.</summary>
public sealed class BridgesBoard : CellBoard<BridgesCell>
{
    /// <summary>The maximum size of the board.</summary>
    public const float LargestWidth = 1462;
    public const float LargestHeight = 1554;

    /// <summary>The cell size that all measures are based on.</summary>
    private const float Drawn = 138;

    /// <summary>The width of the water around the cells.</summary>
    private const float Shore = 12;

    public static readonly Color Tile = Color.Bytes(154, 225, 253);

    private static readonly Color Water = Color.Bytes(109, 207, 246);
    private static readonly Color Wood = Color.Bytes(126, 78, 44);
    private static readonly Color Plank = Color.Bytes(190, 130, 80);
    private static readonly Color WrongWood = Color.Bytes(84, 0, 8);
    private static readonly Color Complete = Color.Bytes(255, 226, 40);

    private IslandMap map = new([]);
    private BridgeSpan[] spans = [];

    /// <summary>Whether this is a miniature for a page tile.</summary>
    public bool Miniature { get; init; }

    protected override float Frame => Shore;

    public void Show(BridgesCell[] cells, int columns, int rows, IslandMap islands, BridgeSpan[] bridges)
    {
        (map, spans) = (islands, bridges);
        Show(cells, columns, rows);
    }

    /// <summary>Resizes the board for a puzzle. It is as large as possible with whole units per cell.</summary>
    public void FitTo(int columns, int rows)
    {
        var cell = MathF.Floor(Math.Min((LargestWidth - 2 * Shore) / columns, (LargestHeight - 2 * Shore) / rows));
        Rect.Size = new Vector2(columns, rows) * cell + new Vector2(2 * Shore);
    }

    protected override void OnPaint(Painter painter, SKSize size)
    {
        var canvas = painter.Canvas;
        canvas.DrawRoundRect(0, 0, size.Width, size.Height, 18, 18, painter.Fill(Miniature ? Tile : Water));
        if (!Miniature)
            for (var cell = 0; cell < Count; cell++)
                canvas.DrawRoundRect(SKRect.Inflate(AreaOf(cell), -4, -4), 13, 13, painter.Fill(Tile));

        for (var lane = 0; lane < spans.Length; lane++)
            if (spans[lane].Bridges > 0)
                PaintBridges(painter, spans[lane], PlaceOf(map[lane].Near), PlaceOf(map[lane].Far));
        for (var cell = 0; cell < Count; cell++)
            if (Cells[cell].Island >= 0)
                PaintIsland(painter, Cells[cell], MiddleOf(cell));
        if (Cursor >= 0)
            PaintCursor(painter, AreaOf(Cursor), 26);
    }

    private Vector2 PlaceOf(int island) => MiddleOf(map.Place(island).Y * Columns + map.Place(island).X);

    /// <summary>Paints the bridges between two islands, one or two beside each other.</summary>
    private void PaintBridges(Painter painter, BridgeSpan span, Vector2 from, Vector2 to)
    {
        var unit = CellSide / Drawn;
        var along = Vector2.Normalize(to - from);
        var aside = new Vector2(-along.Y, along.X) * ((Miniature ? 21 : 17) * unit);
        if (span.Bridges == 1)
            Line(default, span.Wrong > 0);
        else
        {
            Line(-aside, span.Wrong > 1);
            Line(aside, span.Wrong > 0);
        }

        void Line(Vector2 offset, bool wrong)
        {
            Stroke(wrong ? WrongWood : Wood, 24);
            if (!Miniature)
                Stroke(wrong ? Theme.Wrong : Plank, 10);

            void Stroke(Color color, float thickness) =>
                painter.Canvas.DrawLine(from.X + offset.X, from.Y + offset.Y, to.X + offset.X, to.Y + offset.Y, painter.Stroke(color, thickness * unit));
        }
    }

    private void PaintIsland(Painter painter, BridgesCell cell, Vector2 middle)
    {
        var canvas = painter.Canvas;
        // On a tile, numbers have to be larger to stay readable.
        var unit = CellSide / Drawn * (Miniature ? 1.12f : 1);
        var ground = Color.Lerp(
            Color.Lerp(Color.Lerp(Theme.Paper, Complete, cell.CompleteAlpha), Theme.Chosen, cell.ChosenAlpha),
            Theme.Wrong,
            cell.ErrorAlpha
        );
        var ink = Color.Lerp(Color.Lerp(Theme.Ink, Theme.Wrong, cell.RefusedAlpha), Color.White, cell.ErrorAlpha);
        canvas.Save();
        canvas.Translate(middle.X, middle.Y);
        canvas.Scale(unit * (1 + 0.12f * cell.WaveGlow));
        if (cell.ChosenAlpha > 0)
        {
            canvas.DrawCircle(0, 0, 80, painter.Fill(Theme.DeepBlue.Fade(cell.ChosenAlpha)));
            canvas.DrawCircle(0, 0, 70, painter.Fill(Color.White.Fade(cell.ChosenAlpha)));
        }
        canvas.DrawCircle(0, 0, 56, painter.Fill(ground));
        canvas.DrawCircle(0, 0, 56, painter.Stroke(Wood, 9));
        canvas.Scale(1 + cell.Swelling);
        painter.Write(cell.Number, new SKPoint(0, 27), 76, ink, Face.Figtree700);
        canvas.Restore();
    }
}
