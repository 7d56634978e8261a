using SkiaSharp;

namespace Gridwise.Wallet;

/// <summary>The decoration behind a solved puzzle: rays of light, and cells that fly up around it.</summary>
public sealed class SolvedCelebration : Graphic
{
    private const int Rays = 20;
    private const float Glow = 560;
    private const float FlightShare = 0.55f;

    private static readonly Color Orange = Theme.Chosen;
    private static readonly Color Gold = Theme.Done;
    private static readonly Color Green = Theme.Going;
    private static readonly Color Pink = Color.Bytes(255, 140, 150);
    private static readonly Color Ink = Color.Bytes(4, 84, 212);
    private static readonly Gradient Shine = Gradient.Round((0, Color.Bytes(255, 232, 170, 128)), (1, Color.Bytes(255, 232, 170, 0)));

    /// <summary>The final positions of the pieces, in the panel's units. White ones are cells with a letter.</summary>
    private static readonly Piece[] Pieces =
    [
        new(96, 300, 70, -18, Color.White),
        new(250, 260, 40, 24, Gold),
        new(330, 380, 64, 12, Color.White),
        new(150, 440, 44, 38, Green),
        new(60, 560, 56, 16, Orange),
        new(240, 560, 84, -10, Color.White),
        new(350, 690, 40, -30, Pink),
        new(120, 720, 66, 22, Color.White),
        new(250, 760, 36, 10, Gold),
        new(1100, 290, 64, 16, Color.White),
        new(1240, 250, 40, -26, Pink),
        new(1350, 350, 76, 12, Color.White),
        new(1180, 430, 44, 30, Gold),
        new(1300, 500, 40, -14, Green),
        new(1250, 610, 72, -16, Color.White),
        new(1370, 620, 56, 28, Orange),
        new(1290, 750, 66, 8, Color.White),
        new(1390, 770, 36, 36, Green),
    ];

    private string letters = "";
    private float share;

    /// <summary>The letters on the cells, repeated as needed. If empty, there are no cells.</summary>
    public string Letters
    {
        get => letters;
        set => Set(ref letters, value);
    }

    /// <summary>Paints something else instead of the cells. Gets its index and the size of the square, whose middle is the origin.</summary>
    public Action<Painter, int, float>? Cell { get; set; }

    /// <summary>The progress of the animation: at 0, everything is hidden behind the puzzle; at 1, the pieces have reached their final positions.</summary>
    public float Share
    {
        get => share;
        set => Set(ref share, value);
    }

    protected override void OnPaint(Painter painter, SKSize size)
    {
        var canvas = painter.Canvas;
        // On the wide sheet, the panel is square, and the puzzle larger.
        var isHigh = size.Height > 1000;
        var middle = new SKPoint(size.Width / 2, isHigh ? 770 : 508);
        PaintRays(painter, middle, 1100, painter.Fill(Color.White.Fade(0.07f)));
        canvas.Save();
        canvas.Translate(middle.X - Glow, middle.Y - Glow);
        canvas.DrawCircle(Glow, Glow, Glow, painter.Fill(Shine, new SKSize(2 * Glow, 2 * Glow)));
        canvas.Restore();
        var cells = 0;
        for (var i = 0; i < Pieces.Length; i++)
        {
            var piece = isHigh ? Pieces[i].Spread(size.Width) : Pieces[i];
            var isCell = piece.Color == Color.White;
            if (isCell && letters.Length == 0 && Cell is null)
                continue;
            // The pieces start one after the other, and slow down at the end.
            var start = (1 - FlightShare) * (i * 7 % Pieces.Length) / Pieces.Length;
            var way = 1 - MathF.Pow(1 - Math.Clamp((share - start) / FlightShare, 0, 1), 3);
            if (way <= 0)
                continue;
            canvas.Save();
            canvas.Translate(float.Lerp(middle.X, piece.X, way), float.Lerp(middle.Y, piece.Y, way) - 90 * MathF.Sin(way * MathF.PI));
            canvas.RotateDegrees(piece.Turn + 300 * (1 - way));
            var half = piece.Size / 2;
            if (isCell && Cell is not null)
            {
                Cell(painter, cells++, piece.Size);
                canvas.Restore();
                continue;
            }
            canvas.DrawRoundRect(-half, -half, piece.Size, piece.Size, piece.Size * 0.1f, piece.Size * 0.1f, painter.Fill(piece.Color));
            if (isCell)
                painter.Write(letters.Substring(cells++ % letters.Length, 1), new SKRect(-half, -half, half, half), piece.Size * 0.86f, Ink, Face.PatrickHand);
            canvas.Restore();
        }
    }

    public static void PaintRays(Painter painter, SKPoint middle, float reach, SKPaint paint)
    {
        using var rays = new SKPathBuilder();
        for (var i = 0; i < Rays; i++)
        {
            rays.MoveTo(middle);
            for (var side = 0; side < 2; side++)
            {
                var (sin, cos) = MathF.SinCos(MathF.PI * (2 * i + side) / Rays);
                rays.LineTo(middle.X + reach * cos, middle.Y + reach * sin);
            }
            rays.Close();
        }
        painter.Canvas.DrawPath(rays, paint);
    }

    private readonly record struct Piece(float X, float Y, float Size, float Turn, Color Color)
    {
        /// <summary>Spreads the pieces for a square panel: nearer to the sides, and over the whole height.</summary>
        public Piece Spread(float width) => this with { X = X < width / 2 ? X * 0.72f : width - (width - X) * 0.72f, Y = 250 + (Y - 250) * 1.95f };
    }
}
