using SkiaSharp;

namespace Gridwise.Hub;

/// <summary>The cover of a completed special issue: the icon of its kind on a white card, with rays of light behind it.</summary>
public static class GoldenCover
{
    private const int Rays = 12;
    private const float Width = HUBSpecialIssue.Width;
    private const float Height = HUBSpecialIssue.Height;
    private const float CardSide = 150;
    private const float CardY = 196;
    private const float CardTurn = -7;

    private static readonly Gradient Gold = Gradient.Down(Color.Bytes(255, 226, 136), Color.Bytes(232, 158, 40));

    /// <summary>The background, which is the same for all.</summary>
    private static readonly WorldLocal<CachedDrawing> Ground = new(static () => new CachedDrawing(new SKRect(0, 0, Width, Height), PaintGround));

    /// <param name="sign">The icon of its kind.</param>
    /// <param name="passing">Whether the cover is being scaled or rotated.</param>
    public static void Paint(Painter painter, Issue issue, string sign, bool passing)
    {
        const float side = CardSide * 0.74f;
        var canvas = painter.Canvas;
        Ground.Value.Draw(painter, passing: passing);
        canvas.Save();
        canvas.RotateDegrees(CardTurn, Width / 2, CardY);
        World.Current.Pictures[sign].Drawing?.Paint(painter, SKRect.Create((Width - side) / 2, CardY - side / 2, side, side), Theme.Ink);
        canvas.Restore();
        WriteTitle(painter, issue);
    }

    /// <summary>Writes the kind in large letters, and the rest below it. A title that doesn't begin with its kind is split near the middle.</summary>
    private static void WriteTitle(Painter painter, Issue issue)
    {
        const float room = Width - 24;
        var (title, kind) = (issue.GetDisplayTitle(), PuzzleDataManager.GetPuzzleName(issue.puzzleType_Icon));
        var end = title.StartsWith(kind + " ", StringComparison.Ordinal)
            ? kind.Length
            : Enumerable.Range(0, title.Length).Where(i => title[i] == ' ').Append(title.Length).MinBy(i => Math.Abs(i - title.Length / 2));
        Write(title[..end], 12, 54, 46, Face.Fraunces700);
        Write(title[end..].Trim(), 64, 34, 30, Face.Figtree700);

        void Write(string words, float top, float height, float size, Face face) =>
            painter.Write(
                words,
                SKRect.Create(12, top, room, height),
                Math.Min(size, size * room / PaintedWords.WidthOf(words, size, face)),
                Theme.OnGold,
                face
            );
    }

    /// <summary>Paints the background.</summary>
    public static void PaintGround(Painter painter)
    {
        var canvas = painter.Canvas;
        var shape = new SKRect(0, 0, Width, Height);
        canvas.ClipRoundRect(shape, Theme.RadiusSmall);
        canvas.DrawRect(shape, painter.Fill(Gold, shape.Size));
        canvas.Translate(Width / 2, CardY);
        using var rays = new SKPathBuilder();
        for (var i = 0; i < 2 * Rays; i++)
        {
            if (i % 2 == 0)
                rays.MoveTo(0, 0);
            var (sin, cos) = MathF.SinCos(MathF.PI * i / Rays);
            rays.LineTo(Height * cos, Height * sin);
        }
        canvas.DrawPath(rays, painter.Fill(Color.White.Fade(0.2f)));
        canvas.RotateDegrees(CardTurn);
        canvas.DrawRoundRect(-CardSide / 2, -CardSide / 2, CardSide, CardSide, 12, 12, painter.Fill(Theme.Paper));
    }
}
