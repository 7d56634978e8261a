using SkiaSharp;

namespace Gridwise.Engine;

/// <summary>Paints the GUI's output. Its rectangle is just large enough for that, so that changes beside it don't repaint it.</summary>
internal sealed class DeveloperPaper : Graphic
{
    private readonly List<Batch> shown = [];

    /// <summary>This object's top left corner on the canvas.</summary>
    private SKPoint corner;

    public bool Has(float x, float y) => shown.Exists(batch => batch.Clip.Contains(x, y) && batch.Bounds.Contains(x, y));

    /// <summary>Replaces the output. Coordinates are canvas units from the top left corner.</summary>
    public void Show(IEnumerable<Batch> batches)
    {
        Clear();
        shown.AddRange(batches);
        var bounds = SKRect.Empty;
        foreach (var batch in shown)
            bounds = Plane.Around(bounds, Plane.Common(batch.Clip, batch.Bounds));
        corner = bounds.Location;
        Rect.Place(bounds.Left, bounds.Top, bounds.Width, bounds.Height);
        Repaint();
    }

    protected internal override void OnDestroyed() => Clear();

    protected internal override void OnPaint(Painter painter, SKSize size)
    {
        painter.Canvas.Save();
        painter.Canvas.Translate(-corner.X, -corner.Y);
        foreach (var batch in shown)
        {
            using var paint = new SKPaint { Shader = batch.Ink, IsAntialias = false };
            painter.Canvas.Save();
            painter.Canvas.ClipRect(batch.Clip);
            painter.Canvas.DrawVertices(batch.Vertices, SKBlendMode.Modulate, paint);
            painter.Canvas.Restore();
        }
        painter.Canvas.Restore();
    }

    private void Clear()
    {
        foreach (var batch in shown)
        {
            batch.Vertices.Dispose();
            batch.Ink.Dispose();
        }
        shown.Clear();
    }

    /// <param name="Ink">The texture that the vertices take their colours from.</param>
    public readonly record struct Batch(SKVertices Vertices, SKShader Ink, SKRect Clip, SKRect Bounds);
}
