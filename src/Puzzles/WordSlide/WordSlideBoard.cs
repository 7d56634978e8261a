using System.Numerics;
using Gridwise.Puzzles.Slides;
using Gridwise.Rules.Slides;
using SkiaSharp;

namespace Gridwise.Puzzles.WordSlide;

/// <summary>Paints the grid, with the letters at the ends of its rows and columns.</summary>
public sealed class WordSlideBoard : SlideBoard
{
    private const float SquareSide = 156;
    private const float TileSide = 136;
    private const float Apart = 29;
    private const float FadeTime = 0.2f;

    /// <summary>For each letter, the opacity of the bar that highlights its line.</summary>
    private Glide[] bars = [];

    protected override float Gap => 10;

    protected override Vector2 CellSize => new(SquareSide);

    protected override Vector2 Tile => new(TileSide);

    protected override (float, float) Corners => (14, 26);

    protected override (float, float, float) Sizes => (84, 96, 128);

    /// <summary>The distance from the centre of an outer cell to that of the letter beside it.</summary>
    private float ToHome => (SquareSide + Gap + TileSide) / 2 + Apart;

    public override Vector2 ContentSize => new(Width + 2 * TileDepth);

    public override void Lay(SlidePuzzle model)
    {
        base.Lay(model);
        bars = new Glide[Slide.Letters.Count];
    }

    public override Vector2 HomeOf(int letter)
    {
        var (line, last) = (letter % WordSlideContent.Side, WordSlideContent.Side - 1);
        return WordSlideContent.EdgeOf(letter) switch
        {
            WordSlideContent.Edge.Left => MiddleOf(line * Columns) - new Vector2(ToHome, 0),
            WordSlideContent.Edge.Right => MiddleOf(line * Columns + last) + new Vector2(ToHome, 0),
            WordSlideContent.Edge.Top => MiddleOf(line) - new Vector2(0, ToHome),
            _ => MiddleOf(last * Columns + line) + new Vector2(0, ToHome),
        };
    }

    public override void ShowLine(int letter)
    {
        for (var bar = 0; bar < bars.Length; bar++)
            bars[bar].To(bar == letter ? 1 : 0, FadeTime);
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        var changed = false;
        for (var bar = 0; bar < bars.Length; bar++)
            changed |= bars[bar].Step(Clock.FrameTime);
        if (changed)
            Repaint();
    }

    protected override void PaintPanel(Painter painter)
    {
        base.PaintPanel(painter);
        for (var letter = 0; letter < bars.Length; letter++)
            if (bars[letter].Value > 0)
                painter.Canvas.DrawRoundRect(BarOf(letter), Corners.Item2, Corners.Item2, painter.Fill(Theme.Chosen.Fade(bars[letter].Value)));
    }

    /// <summary>The area of the bar, from the far edge of the grid to behind the letter.</summary>
    private SKRect BarOf(int letter)
    {
        var (home, panel, beyond, across) = (HomeOf(letter), Panel, TileSide / 2 + Rim, (SquareSide + Gap) / 2);
        return WordSlideContent.EdgeOf(letter) switch
        {
            WordSlideContent.Edge.Left => new(home.X - beyond, home.Y - across, panel.Right, home.Y + across),
            WordSlideContent.Edge.Right => new(panel.Left, home.Y - across, home.X + beyond, home.Y + across),
            WordSlideContent.Edge.Top => new(home.X - across, home.Y - beyond, home.X + across, panel.Bottom),
            _ => new(home.X - across, panel.Top, home.X + across, home.Y + beyond),
        };
    }
}
