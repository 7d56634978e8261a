using System.Runtime.InteropServices;
using SkiaSharp;

namespace Gridwise.Engine;

/// <summary>The drawing of a text layout. Positions are relative to the line's start and its baseline.</summary>
internal sealed class TextPieces
{
    private readonly TextLayout layout;
    private readonly List<TextPiece> pieces = [];
    private readonly List<ushort> ids = [];
    private readonly List<SKPoint> points = [];
    private TextPiece[]? singles;

    public TextPieces(TextLayout layout)
    {
        this.layout = layout;
        Whole = Collect(false);
    }

    /// <summary>The drawing in as few pieces as possible.</summary>
    public TextPiece[] Whole { get; }

    /// <summary>A separate piece for each letter or picture, for texts that animate single characters.</summary>
    public TextPiece[] Singles => singles ??= Collect(true);

    private TextPiece[] Collect(bool single)
    {
        pieces.Clear();
        var shaped = layout.Shaped;
        var glyph = 0;
        for (var i = 0; i < layout.Lines.Count; i++)
        {
            var line = layout.Lines[i];
            foreach (var run in shaped.Runs)
            {
                var start = Math.Max(run.Start, line.Start);
                var end = Math.Min(run.End, line.End);
                if (start >= end)
                    continue;
                if (run.Font is null)
                    AddPicture(i, line, run);
                else
                {
                    while (glyph < shaped.Glyphs.Count && shaped.Glyphs[glyph].Character < start)
                        glyph++;
                    while (glyph < shaped.Glyphs.Count && shaped.Glyphs[glyph] is var next && next.Character < end)
                    {
                        if (single && ids.Count > 0 && shaped.Glyphs[glyph - 1].Character != next.Character)
                            Flush(i, line, run, shaped.Glyphs[glyph - 1].Character, next.Character);
                        ids.Add(next.Id);
                        points.Add(new SKPoint(layout.Place(line, next.Character, next.X), next.Y * layout.Ratio));
                        glyph++;
                    }
                    Flush(i, line, run, single && glyph > 0 ? shaped.Glyphs[glyph - 1].Character : start, end);
                }
                if (run.Style.Strike)
                    AddStrike(i, line, run, start, end, single);
            }
        }
        return pieces.ToArray();
    }

    private void Flush(int index, in TextLine line, ShapedText.Run run, int start, int end)
    {
        if (ids.Count == 0)
            return;
        using var builder = new SKTextBlobBuilder();
        builder.AddPositionedRun(
            CollectionsMarshal.AsSpan(ids),
            run.Font!.At(run.Style.Size * layout.Ratio, run.Thickened, run.Style.Italic),
            CollectionsMarshal.AsSpan(points)
        );
        pieces.Add(new TextPiece(index, start, end, AreaOf(line, start, end, run), run.Style.Color, builder.Build()));
        ids.Clear();
        points.Clear();
    }

    private void AddPicture(int index, in TextLine line, ShapedText.Run run)
    {
        var area = AreaOf(line, run.Start, run.End, run);
        // Centre pictures at half the height of capital letters.
        var height = ShapedText.PictureSize * run.Style.Size * layout.Ratio;
        var middle = -(layout.Shaped.BaseFont?.CapHeight ?? 0.7f) / 2 * run.Style.Size * layout.Ratio;
        pieces.Add(
            new TextPiece(
                index,
                run.Start,
                run.End,
                new SKRect(area.Left, middle - height / 2, area.Right, middle + height / 2),
                run.Style.Color,
                Picture: run.Style.Picture
            )
        );
    }

    private void AddStrike(int index, in TextLine line, ShapedText.Run run, int start, int end, bool single)
    {
        var size = run.Style.Size * layout.Ratio;
        while (start < end)
        {
            var next = single ? start + 1 : end;
            var area = AreaOf(line, start, next, run);
            pieces.Add(new TextPiece(index, start, next, new SKRect(area.Left, -0.3f * size, area.Right, -0.24f * size), run.Style.Color));
            start = next;
        }
    }

    private SKRect AreaOf(in TextLine line, int start, int end, ShapedText.Run run)
    {
        var size = run.Style.Size * layout.Ratio;
        var (left, right) = layout.Sides(line, start, end);
        return new SKRect(left, -(run.Font?.Ascent ?? 1) * size, right, (run.Font?.Descent ?? 0) * size);
    }
}
