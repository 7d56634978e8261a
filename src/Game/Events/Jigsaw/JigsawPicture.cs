using SkiaSharp;

namespace Gridwise.Events.Jigsaw;

/// <summary>A picture and its cut. The picture is decoded, and each piece painted, when first needed.</summary>
public sealed class JigsawPicture
{
    private static readonly Color Ink = Color.Bytes(30, 36, 70).Fade(0.42f);
    private static readonly Color Light = Color.White.Fade(0.5f);

    private readonly SKPath[] outlines;
    private readonly CachedDrawing[] pieces;
    private readonly Lazy<Texture> photo;
    private Task? preparing;

    public JigsawPicture(byte[] image, JigsawTable table, byte[] edges)
    {
        photo = new(() => Texture.FromBytes(image) ?? throw new InvalidDataException("The picture of a jigsaw can't be read."));
        outlines = [.. Enumerable.Range(0, table.Count).Select(id => JigsawGenerator.Outline(edges, table.Columns, id, table.CornerOf(id), table.Cell))];
        pieces = [.. outlines.Select(outline => new CachedDrawing(SKRect.Inflate(outline.TightBounds, 1, 1), painter => Paint(painter.Canvas, outline)))];
    }

    /// <summary>The whole picture without cuts.</summary>
    public Texture Photo => photo.Value;

    /// <summary>Decodes the picture in the background before it is needed, as that takes longer than several frames.</summary>
    public void Prepare() => preparing ??= Task.Run(() => photo.Value);

    /// <summary>The outline of a piece, at its place in the whole picture.</summary>
    public SKPath Outline(int id) => outlines[id];

    /// <summary>Paints a piece. The position is the top left corner of the whole picture.</summary>
    public void Paint(Painter painter, int id, float x, float y, bool passing) => pieces[id].Draw(painter, x, y, passing);

    /// <summary>Frees the memory of the painted pieces. They are painted again when needed.</summary>
    public void Forget()
    {
        foreach (var piece in pieces)
            piece.Dispose();
    }

    private void Paint(SKCanvas canvas, SKPath outline)
    {
        using var paint = new SKPaint { IsAntialias = true };
        using var shader = Photo.Image.ToShader(
            SKShaderTileMode.Clamp,
            SKShaderTileMode.Clamp,
            new SKSamplingOptions(SKFilterMode.Linear, SKMipmapMode.Linear),
            SKMatrix.CreateScale((float)JigsawTable.PictureSide / Photo.Width, (float)JigsawTable.PictureSide / Photo.Height)
        );
        paint.Shader = shader;
        canvas.DrawPath(outline, paint);
        // Let neighbours overlap slightly, so that the table doesn't show between them.
        paint.IsStroke = true;
        paint.StrokeWidth = 1;
        canvas.DrawPath(outline, paint);
        paint.Shader = null;
        // Paint a highlight along the upper edge.
        canvas.ClipPath(outline, antialias: true);
        canvas.Translate(0, 2);
        (paint.Color, paint.StrokeWidth) = (Light.ToSkia(), 7);
        canvas.DrawPath(outline, paint);
        canvas.Translate(0, -2);
        (paint.Color, paint.StrokeWidth) = (Ink.ToSkia(), 4);
        canvas.DrawPath(outline, paint);
    }
}
