using System.Numerics;
using SkiaSharp;

namespace Gridwise.Engine;

/// <summary>Confetti: pieces that fly outwards from the centre of the rectangle, fall and fade.</summary>
public sealed class ParticleBurst : Graphic
{
    private readonly List<Particle> particles = [];

    // A separate random generator, so that mere decoration doesn't affect the game's own random numbers.
    private readonly Random random = new(7);

    /// <summary>The colours of the pieces, used in rotation.</summary>
    public Color[] Colors { get; set; } = [Color.White];

    /// <summary>The name of a picture for the pieces. Empty for plain squares.</summary>
    public string Picture { get; set; } = "";

    public float PieceSize { get; set; } = 18;

    /// <summary>The initial speed of the fastest pieces, in units per second.</summary>
    public float Speed { get; set; } = 900;

    /// <summary>The downward acceleration of the pieces.</summary>
    public float Gravity { get; set; } = 1400;

    /// <summary>The lifetime of a piece in seconds.</summary>
    public float Life { get; set; } = 1.2f;

    /// <param name="from">The place of the burst relative to the centre, with y downwards.</param>
    public void Burst(int count, Vector2 from = default)
    {
        for (var i = 0; i < count; i++)
        {
            var angle = random.NextSingle() * MathF.Tau;
            var speed = Speed * (0.35f + 0.65f * random.NextSingle());
            particles.Add(
                new Particle
                {
                    Place = from,
                    Speed = new Vector2(MathF.Cos(angle), MathF.Sin(angle) * 0.8f - 0.4f) * speed,
                    Turn = random.NextSingle() * 360,
                    Spin = (random.NextSingle() - 0.5f) * 900,
                    Size = PieceSize * (0.6f + 0.4f * random.NextSingle()),
                    Color = Colors[i % Colors.Length],
                    Left = Life * (0.7f + 0.3f * random.NextSingle()),
                }
            );
        }
        Repaint();
    }

    protected internal override float Overhang
    {
        get
        {
            var reach = 0f;
            foreach (var piece in particles)
                reach = Math.Max(reach, Math.Max(Math.Abs(piece.Place.X), Math.Abs(piece.Place.Y)) + piece.Size);
            return Math.Max(0, reach - Math.Min(Rect.Width, Rect.Height) / 2);
        }
    }

    protected internal override bool IsHit(Vector2 point, SKSize size) => false;

    protected internal override void OnFrame()
    {
        if (particles.Count == 0)
            return;
        var seconds = Clock.SmoothFrameTime;
        for (var i = particles.Count - 1; i >= 0; i--)
        {
            var piece = particles[i];
            piece.Left -= seconds;
            if (piece.Left <= 0)
            {
                particles[i] = particles[^1];
                particles.RemoveAt(particles.Count - 1);
                continue;
            }
            piece.Place += piece.Speed * seconds;
            piece.Speed.Y += Gravity * seconds;
            piece.Turn += piece.Spin * seconds;
            particles[i] = piece;
        }
        Repaint();
    }

    protected internal override void OnDisabled() => particles.Clear();

    protected internal override void OnPaint(Painter painter, SKSize size)
    {
        var canvas = painter.Canvas;
        var drawing = Picture.Length > 0 ? World.Pictures[Picture].Drawing : null;
        foreach (var piece in particles)
        {
            var color = (piece.Color * Color).Fade(piece.Color.A * Color.A * Math.Min(1, piece.Left / Life * 3));
            canvas.Save();
            canvas.Translate(size.Width / 2 + piece.Place.X, size.Height / 2 + piece.Place.Y);
            canvas.RotateDegrees(piece.Turn);
            var half = piece.Size / 2;
            if (drawing is not null)
                drawing.Paint(painter, new SKRect(-half, -half, half, half), color, null, color.A);
            else
                canvas.DrawRect(-half, -half * 0.6f, piece.Size, piece.Size * 0.6f, painter.Fill(color));
            canvas.Restore();
        }
    }

    private struct Particle
    {
        public Vector2 Place;
        public Vector2 Speed;
        public float Turn;
        public float Spin;
        public float Size;
        public float Left;
        public Color Color;
    }
}
