using Gridwise.Rules.Circuit;
using SkiaSharp;

namespace Gridwise.Puzzles.Circuit;

/// <summary>Paints a circuit with its bulbs and paths.</summary>
public sealed class CircuitBoard : CellBoard<CircuitCell>
{
    /// <summary>The cell size that all drawings are based on.</summary>
    public const float Drawn = 160;

    private const float PathWidth = 46;
    private const float CoreWidth = 16;
    private const float BulbRadius = 58;
    private const float GlassRadius = 37;
    private const float SparkScale = 1.3f;

    /// <summary>The seconds between two flickers of the sparks, which are drawn mirrored each time.</summary>
    private const float FlickerTime = 1f / 12;

    private static readonly Color Gaps = Color.Bytes(0, 40, 16);
    private static readonly Color Plain = Color.Bytes(2, 62, 25);
    private static readonly Color Lit = Color.Bytes(26, 88, 41);
    private static readonly Color Wrong = Color.Bytes(110, 0, 0);
    private static readonly Color Dot = Color.Bytes(24, 92, 50);
    private static readonly Color GlassOff = Color.Bytes(70, 84, 78);
    private static readonly Color WireOff = Color.Bytes(168, 182, 174);
    private static readonly Color WireOn = Color.Bytes(250, 180, 40);
    private static readonly Color SparkRim = Color.Bytes(255, 214, 40);

    /// <summary>The colours of the paths by their numbers.</summary>
    private static readonly Color[] pathColors =
    [
        Color.Black,
        Color.Bytes(255, 0, 0),
        Color.Bytes(124, 199, 231),
        Color.Bytes(114, 235, 0),
        Color.Bytes(255, 118, 36),
        Color.Bytes(255, 141, 191),
        Color.Bytes(255, 244, 74),
        Color.Bytes(165, 5, 232),
        Color.Bytes(216, 216, 216),
        Color.Bytes(57, 95, 220),
        Color.Bytes(255, 186, 0),
        Color.Bytes(168, 30, 30),
        Color.Bytes(255, 68, 150),
        Color.Bytes(0, 255, 200),
        Color.Bytes(103, 13, 141),
        Color.Bytes(116, 116, 116),
    ];

    /// <summary>The pale centre lines of dark paths. They distinguish them from the dark green background,
    /// and from lighter paths of a similar colour.</summary>
    private static readonly Color?[] pales = Array.ConvertAll(pathColors, static color =>
        0.299f * color.R + 0.587f * color.G + 0.114f * color.B < 0.28f ? Color.Lerp(color, Color.White, 0.7f) : (Color?)null
    );

    private static readonly PathGlow[] glows = Array.ConvertAll(pathColors, static color => new PathGlow(color));

    /// <summary>The wires inside the bulbs, by the paths' numbers. Their shapes differ, as many people can't tell all of the colours apart.</summary>
    private static readonly SKPath[] wires =
    [
        .. new[]
        {
            "",
            "M-15 -15L15 15M-15 15L15 -15",
            "M-17 0A17 17 0 1 1 17 0A17 17 0 1 1 -17 0",
            "M0 -20V20M-20 0H20",
            "M0 -19L19 13H-19Z",
            "M-14 -15H14L-14 15H14",
            "M-15 -15H15V15H-15Z",
            "M0 -20V20",
            "M-18 -13L0 15L18 -13",
            "M-17 -9H17M-17 9H17",
            "M-14 -17V3A14 14 0 0 0 14 3V-17",
            "M-16 -17L0 0L16 -17M0 0V20",
            "M-18 13L0 -15L18 13",
            "M-17 -15H17M0 -15V19",
            "M0 -21L21 0L0 21L-21 0Z",
            "M-14 -17V17M14 -17V17M-14 0H14",
        }.Select(SKPath.ParseSvgPathData),
    ];

    private static readonly SKPath Spark = SKPath.ParseSvgPathData(
        "M0 -38l7 20 19 -9 -9 19 21 8 -21 7 9 19 -19 -9 -7 20 -7 -20 -19 9 9 -19 -21 -7 21 -8 -9 -19 19 9z"
    );

    private readonly PathLight[] lights = [.. pathColors.Select(static _ => new PathLight())];
    private readonly List<Patch> patches = [];
    private float flicker;
    private bool mirrored;

    /// <summary>Whether this is a miniature for a page tile, which has no glow and no sparks.</summary>
    public bool Miniature { get; init; }

    private float Scale => CellSide / Drawn;

    protected override float Frame => Math.Min(11, Rect.Width / 100);

    public override float CellSide => MathF.Floor(base.CellSide);

    /// <summary>The glow of each path, by its number.</summary>
    public IReadOnlyList<PathLight> Lights => lights;

    protected override void OnFrame()
    {
        base.OnFrame();
        var changed = false;
        foreach (var light in lights)
            changed |= light.Step(Clock.FrameTime);
        if (changed)
            Repaint();
        else
            RepaintRestless();
    }

    /// <summary>Repaints only the pulsing bulbs and the sparks.
    /// They are animated as long as the player is drawing, and repainting the whole board each time would be too slow.</summary>
    private void RepaintRestless()
    {
        flicker += Clock.FrameTime;
        var flickers = flicker >= FlickerTime;
        if (flickers)
            (flicker, mirrored) = (0, !mirrored);
        var used = 0;
        for (var cell = 0; cell < Math.Min(Count, Cells.Length); cell++)
        {
            if (!Cells[cell].IsPulsing && !(flickers && Cells[cell].IsSparking))
                continue;
            if (used == patches.Count)
                patches.Add(new Node("Patch", Node).Add<Patch>());
            // Sparks extend beyond the cell's left and upper edges.
            var area = Cells[cell].IsSparking ? SKRect.Inflate(AreaOf(cell), CellSide / 3, CellSide / 3) : AreaOf(cell);
            patches[used].Rect.Place(area.Left, area.Top, area.Width, area.Height);
            patches[used++].Repaint();
        }
    }

    protected override void OnPaint(Painter painter, SKSize size)
    {
        if (Cells.Length == 0)
            return;
        painter.Canvas.DrawRoundRect(0, 0, size.Width, size.Height, 18, 18, painter.Fill(Gaps));
        Each(PaintGround);
        if (!Miniature)
            PaintGlow(painter);
        Each(PaintPath);
        // Only now, as a path's round end also covers a part of the next cell.
        Each(PaintPale);
        if (!Miniature)
            PaintCores(painter);
        Each(PaintBulb);
        if (!Miniature)
            Each(PaintSparks);
        if (Cursor >= 0)
            PaintCursor(painter, AreaOf(Cursor), 12);

        void Each(Action<Painter, CircuitCell> paint)
        {
            for (var cell = 0; cell < Count; cell++)
                At(painter, cell, () => paint(painter, Cells[cell]));
        }
    }

    /// <summary>Paints something in a cell. The origin is the cell's centre, and the units are those of the drawings.</summary>
    private void At(Painter painter, int cell, Action paint)
    {
        var middle = MiddleOf(cell);
        painter.Canvas.Save();
        painter.Canvas.Translate(middle.X, middle.Y);
        painter.Canvas.Scale(Scale);
        paint();
        painter.Canvas.Restore();
    }

    private static void PaintGround(Painter painter, CircuitCell cell)
    {
        const float inset = Drawn / 2 - 3;
        var ground = Color.Lerp(Color.Lerp(Plain, Lit, cell.Backdrop), Wrong, cell.ErrorAlpha);
        painter.Canvas.DrawRoundRect(new SKRect(-inset, -inset, inset, inset), 12, 12, painter.Fill(ground));
        if (cell.Data is { Blank: true, StartEnd: false })
            painter.Canvas.DrawCircle(0, 0, 8, painter.Fill(Dot));
    }

    private static void PaintPath(Painter painter, CircuitCell cell)
    {
        if (!cell.Data.Blank)
            PaintLine(painter, cell.Data, Round(painter.Stroke(pathColors[cell.Data.PathID], PathWidth)));
    }

    /// <summary>Paints the light line in the middle of a dark path.</summary>
    private static void PaintPale(Painter painter, CircuitCell cell)
    {
        if (!cell.Data.Blank && pales[cell.Data.PathID] is { } pale)
            PaintLine(painter, cell.Data, Round(painter.Stroke(pale, PathWidth / 4)));
    }

    private void PaintGlow(Painter painter)
    {
        foreach (var (number, light) in lights.Index())
        {
            if (light.Strength <= 0)
                continue;
            var glow = glows[number];
            foreach (var (place, cell) in light.Path.Index())
                if (!Cells[cell].Data.Blank)
                    At(painter, cell, () => glow.Paint(painter, Cells[cell].Data, light.StrengthAt(place)));
        }
    }

    private void PaintCores(Painter painter)
    {
        foreach (var light in lights)
        {
            if (light.Strength <= 0)
                continue;
            using var way = light.Way(PointOf);
            painter.Canvas.DrawPath(way, Round(painter.Stroke(Color.White.Fade(0.7f * light.Strength), CoreWidth * Scale)));
        }
    }

    /// <summary>Paints the path's line through a cell, from the side where it enters to the side where it leaves.</summary>
    private static void PaintLine(Painter painter, CellData cell, SKPaint line)
    {
        // The path ends at the bulb, even if its last cell has a direction.
        var (first, second) = (EdgeOf(cell.InDir), EdgeOf(cell.End ? Direction.NotSet : cell.OutDir));
        using var path = new SKPathBuilder();
        path.MoveTo(first);
        path.LineTo(0, 0);
        path.LineTo(second);
        painter.Canvas.DrawPath(path, line);

        static SKPoint EdgeOf(Direction side) =>
            side switch
            {
                Direction.North => new(0, -Drawn / 2),
                Direction.East => new(Drawn / 2, 0),
                Direction.South => new(0, Drawn / 2),
                Direction.West => new(-Drawn / 2, 0),
                _ => default,
            };
    }

    private void PaintBulb(Painter painter, CircuitCell cell)
    {
        if (!cell.Data.StartEnd)
            return;
        var canvas = painter.Canvas;
        var light = lights[cell.Data.PathID];
        var glow = light.StrengthAt(cell.Data.Start ? 0 : light.Path.Count - 1);
        canvas.Scale(cell.BulbScale);
        canvas.DrawCircle(0, 0, BulbRadius, painter.Fill(pathColors[cell.Data.PathID]));
        if (pales[cell.Data.PathID] is { } pale)
            canvas.DrawCircle(0, 0, BulbRadius - 3, painter.Stroke(pale, 6));
        canvas.DrawCircle(0, 0, Miniature ? GlassRadius - 5 : GlassRadius, painter.Fill(Color.Lerp(GlassOff, Color.White, glow)));
        if (Miniature)
            return;
        canvas.DrawPath(wires[cell.Data.PathID], Round(painter.Stroke(Color.Lerp(WireOff, WireOn, glow), 7)));
    }

    private void PaintSparks(Painter painter, CircuitCell cell)
    {
        if (cell.Sparking_Left)
            At(-Drawn / 2, 0, mirrored ? -1 : 1, 1);
        if (cell.Sparking_Above)
            At(0, -Drawn / 2, 1, mirrored ? -1 : 1);

        void At(float x, float y, float wide, float high)
        {
            var canvas = painter.Canvas;
            canvas.Save();
            canvas.Translate(x, y);
            canvas.Scale(SparkScale * wide, SparkScale * high);
            canvas.DrawPath(Spark, painter.Fill(Color.White));
            canvas.DrawPath(Spark, Round(painter.Stroke(SparkRim, 6)));
            canvas.Restore();
        }
    }

    private SKPoint PointOf(int cell) => new(MiddleOf(cell).X, MiddleOf(cell).Y);

    private static SKPaint Round(SKPaint line)
    {
        (line.StrokeCap, line.StrokeJoin) = (SKStrokeCap.Round, SKStrokeJoin.Round);
        return line;
    }

    /// <summary>An invisible graphic. Repainting it also repaints everything else in its area.</summary>
    private sealed class Patch : Graphic
    {
        public Patch() => TakesHits = false;

        protected override void OnPaint(Painter painter, SKSize size) { }
    }
}
