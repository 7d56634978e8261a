using SkiaSharp;

namespace Gridwise.Puzzles.PictureCross;

/// <summary>The strip with the clues of a row or column. It becomes pale when the line is complete, and is highlighted when a helper knows the next step.
/// A tap then draws that.</summary>
public abstract class ClueStrip : BoardGraphic<PCValue>
{
    /// <summary>The strip's length on the page and on tiles, and its distance from the grid.</summary>
    public const float Length = 396;
    public const float Distance = 6;

    private const float ClueStep = 65;
    private const float Inset = 4;
    private const float Corner = 14;
    private const float SignSide = 46;
    private const float TapDelay = 0.35f;
    private const float PlainFigures = 46;
    private const float ColoredFigures = 40;
    private const float LargeFigures = 82;
    private static readonly Color Free = Color.Bytes(59, 134, 198);
    private static readonly Color Paid = Color.Bytes(59, 158, 72);

    /// <summary>The tints of the strip's button. When disabled, it looks like a normal strip.</summary>
    public static readonly Tints Tints = new(Color.White, Color.White.Shade(1.1f), Color.White.Shade(1.2f), Color.White, Color.White);

    private BoardLine? line;
    private bool complete;

    /// <summary>Pressing it draws the line's next steps. Set by the scene; null in a miniature.</summary>
    public Button? Button { get; set; }

    /// <summary>Whether the strip is on a small tile, where only numbers with a large font are readable. The others are left out.</summary>
    public bool OnSmallTile { get; set; }

    /// <summary>What a helper knows about the line: 0 for nothing, 1 for a free step, 2 and 3 for a paid one.</summary>
    public int HelperLevel { get; private set; }

    public BoardLine Line => line!;

    public int Clues => Parts.Length;

    /// <summary>The position of a clue along the strip, counted from the grid. The one after the last clue is free.</summary>
    public float PlaceOf(int fromGrid) => PlaceOf(fromGrid, ClueStep * Along / Length);

    private float PlaceOf(int fromGrid, float step) => Along - Inset - (fromGrid + 0.5f) * step;

    private float Along => Math.Max(Rect.Width, Rect.Height);

    public void Show(BoardLine boardLine, PCValue[] clues)
    {
        (line, Parts, complete) = (boardLine, clues, false);
        EnableClick(0);
        Repaint();
    }

    /// <summary>Strikes the clues whose runs have been drawn, and makes the strip pale if the line is complete.</summary>
    public void ShowMatches(Random random)
    {
        for (var i = 0; i < Parts.Length; i++)
            Parts[i].Strike(Line.Struck[i], random);
        complete = Line.Complete;
        Repaint();
    }

    /// <summary>Highlights the strip for this helper level. It only takes taps after a moment, as it may appear under a finger.</summary>
    public void EnableClick(int level)
    {
        if (level == HelperLevel)
            return;
        HelperLevel = level;
        Repaint();
        if (Button is null)
            return;
        if (level == 0)
        {
            StopTimer(TakeTaps);
            Button.Interactable = false;
        }
        else if (!Button.Interactable)
            CallLater(TakeTaps, TapDelay);
    }

    public void HighlightColorIndex(int colorIndex)
    {
        foreach (var value in Parts)
            value.HighlightColorIndex(colorIndex);
        Repaint();
    }

    /// <summary>Converts a distance from the strip's outer end to a point in its rectangle.</summary>
    protected abstract SKPoint At(float along, SKSize size);

    protected override void OnPaint(Painter painter, SKSize size)
    {
        var pale = complete && HelperLevel == 0;
        var ground = HelperLevel switch
        {
            0 => Theme.DeepBlue,
            1 => Free,
            _ => Paid,
        };
        painter.Canvas.DrawRoundRect(0, 0, size.Width, size.Height, Corner, Corner, painter.Fill(ground.Fade(pale ? 0.3f : 1)));

        var thickness = Math.Min(size.Width, size.Height);
        var colored = line is { Colored: true };
        var figures = colored ? ColoredFigures : PlainFigures;
        var step = ClueStep * Along / Length;
        if (OnSmallTile)
        {
            figures = colored || thickness < LargeFigures ? 0 : LargeFigures;
            if (figures > 0)
                step = Math.Min(figures * 1.1f, (Along - 2 * Inset) / Parts.Length);
        }
        for (var i = 0; i < Parts.Length; i++)
        {
            var place = At(PlaceOf(Parts.Length - 1 - i, step), size);
            Parts[i].Paint(painter, place.X, place.Y, figures == LargeFigures ? 1 : Math.Min(Along / Length, thickness / 64), pale, figures);
        }
        if (HelperLevel > 0 && Parts.Length < 6)
            PaintSign(painter, At(37, size), Math.Min(SignSide, thickness - 6));
    }

    private void PaintSign(Painter painter, SKPoint middle, float side) =>
        World
            .Pictures[HelperLevel == 1 ? "bulb" : "coin"]
            .Drawing?.Paint(painter, SKRect.Create(middle.X - side / 2, middle.Y - side / 2, side, side), Color.White);

    private void TakeTaps()
    {
        if (Button is not null)
            Button.Interactable = HelperLevel > 0;
    }
}
