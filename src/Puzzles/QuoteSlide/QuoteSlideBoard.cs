using System.Numerics;
using Gridwise.Puzzles.Slides;
using Gridwise.Rules.Slides;
using SkiaSharp;

namespace Gridwise.Puzzles.QuoteSlide;

/// <summary>Paints the quotation, with the letters of each column above it and the author below.</summary>
public sealed class QuoteSlideBoard : SlideBoard
{
    private const float ColumnStep = 87;
    private const float RowStep = 104;
    private const float PlaceStep = 124;
    private const float Above = 30;
    private const float AuthorDrop = 40;
    private const float AuthorHeight = 56;
    private const float AuthorSize = 48;
    private const float SmallestAuthor = 24;

    private string author = "";

    /// <summary>The first and the last column that contain a cell.</summary>
    private int first;
    private int last;

    protected override float Gap => 6;

    protected override Vector2 CellSize => new(ColumnStep - Gap, RowStep - Gap);

    protected override Vector2 Tile => new(79, 106);

    protected override (float, float) Corners => (8, 16);

    protected override (float, float, float) Sizes => (62, 62, 84);

    /// <summary>The letters, the grid and the author are centred together, considering only the columns in use.</summary>
    protected override SKRect Room =>
        SKRect.Create((Columns - 1 - first - last) * ColumnStep / 2, (Rect.Height - ContentSize.Y) / 2 + Rows * PlaceStep + Above, Rect.Width, Rows * RowStep);

    protected override SKRect Panel
    {
        get
        {
            var panel = base.Panel;
            return new(panel.Left + first * ColumnStep, panel.Top, panel.Right - (Columns - 1 - last) * ColumnStep, panel.Bottom);
        }
    }

    /// <summary>Whether to show the author below the grid. On the wide sheet, the title shows it.</summary>
    public bool NamesAuthor
    {
        get;
        set => Set(ref field, value);
    } = true;

    public override SKRect Printed
    {
        get
        {
            var top = Room.Top - Above - Rows * PlaceStep;
            return new(0, top, Rect.Width, Panel.Bottom);
        }
    }

    public override Vector2 ContentSize =>
        new((last - first + 1) * ColumnStep + 2 * Rim, Rows * (PlaceStep + RowStep) + Above + (Miniature ? Rim : AuthorDrop + AuthorHeight));

    public override void Lay(SlidePuzzle model)
    {
        base.Lay(model);
        author = ((PuzzleData_QuoteSlide)model).Title;
        (first, last) = (Enumerable.Range(0, Columns).First(IsUsed), Enumerable.Range(0, Columns).Last(IsUsed));

        bool IsUsed(int column) => Enumerable.Range(0, Rows).Any(row => Slide.Solution[row * Columns + column] != SlideGrid.Blank);
    }

    public override Vector2 HomeOf(int letter) =>
        new(MiddleOf(letter % Columns).X, Area.Top - Gap / 2 - Above - (QuoteSlideContent.PlaceOf(letter, Columns) + 0.5f) * PlaceStep);

    protected override void PaintPanel(Painter painter)
    {
        base.PaintPanel(painter);
        if (!Miniature && NamesAuthor)
            painter.Write(
                author,
                SKRect.Create(0, Panel.Bottom + AuthorDrop - Rim, Rect.Width, AuthorHeight),
                AuthorSize,
                Theme.Ink,
                Face.Fraunces700,
                shrinkTo: SmallestAuthor
            );
    }
}
