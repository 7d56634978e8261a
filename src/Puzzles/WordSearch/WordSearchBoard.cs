using SkiaSharp;

namespace Gridwise.Puzzles.WordSearch;

/// <summary>Paints the letters of a word search, with bars around the found words and the current selection.</summary>
public sealed class WordSearchBoard : LetterBoard
{
    private const float BarShare = 0.69f;
    private const float FoundRim = 5;
    private const float ChosenRim = 6;
    private const float FoundAlpha = 0.22f;
    private const float FoundRimAlpha = 0.5f;

    private static readonly Color ChosenColor = Color.Bytes(255, 221, 158);

    public List<WordFoundHighlight> Found { get; } = [];

    /// <summary>The current selection. Null if there is none.</summary>
    public WordFoundHighlight? Chosen { get; set; }

    protected override float Frame => 3;

    protected override void PaintDrawn(Painter painter)
    {
        foreach (var bar in Found)
            PaintBar(painter, bar);
        if (Chosen is not null)
            PaintBar(painter, Chosen);
    }

    private void PaintBar(Painter painter, WordFoundHighlight bar)
    {
        var (start, way, pen) = (MiddleOf(bar.Start), MiddleOf(bar.End) - MiddleOf(bar.Start), GameSaveManager.InkColor);
        var half = CellSide * BarShare / 2;
        var area = new SKRect(-half, -half, way.Length() + half, half);
        painter.Canvas.Save();
        painter.Canvas.Translate(start.X, start.Y);
        painter.Canvas.RotateRadians(MathF.Atan2(way.Y, way.X));
        painter.Canvas.DrawRoundRect(area, half, half, painter.Fill(bar.Found ? pen.Fade(FoundAlpha) : ChosenColor));
        painter.Canvas.DrawRoundRect(area, half, half, bar.Found ? painter.Stroke(pen.Fade(FoundRimAlpha), FoundRim) : painter.Stroke(Theme.Chosen, ChosenRim));
        painter.Canvas.Restore();
    }
}
