using System.Numerics;
using Gridwise.Puzzles.Letters;
using Gridwise.Rules.Slides;
using SkiaSharp;

namespace Gridwise.Puzzles.Slides;

/// <summary>Paints a grid, and the letters that the player slides into it from outside.</summary>
public abstract class SlideBoard : CellBoard<SlideLetter>
{
    public const float Width = 1326;

    protected const float Rim = 10;
    protected const float TileDepth = 6;

    private const float ShadowBlur = 28;
    private const float ShadowDrop = 10;
    private const float HeldBlur = 24;
    private const float HeldDrop = 14;
    private const float RimWidth = 5;

    /// <summary>The distance from its centre at which a highlighted letter can be touched, if no other is closer.</summary>
    private const float Reach = 70;

    private static readonly Color TileColor = Color.Bytes(255, 240, 220);
    private static readonly Color OfferedColor = Color.Bytes(255, 214, 153);
    private static readonly Color LeftPlace = Color.Bytes(212, 219, 236);
    private static readonly Color Elsewhere = Color.Bytes(110, 206, 35);
    private static readonly Color TileEdge = Color.Bytes(24, 36, 66).Fade(0.22f);
    private static readonly Color HeldShadow = Color.Bytes(24, 36, 66).Fade(0.3f);

    private SlidingLetter[] letters = [];

    /// <summary>Whether this is a miniature for a page tile.</summary>
    public bool Miniature { get; init; }

    protected SlideGrid Slide { get; private set; } = SlideGrid.Empty;

    protected override float Overhang => Miniature ? 0 : ShadowBlur + ShadowDrop;

    /// <summary>The background below the cells.</summary>
    protected virtual SKRect Panel => SKRect.Inflate(Area, Rim + Gap / 2, Rim + Gap / 2);

    /// <summary>The width and height of a letter outside the grid.</summary>
    protected abstract Vector2 Tile { get; }

    protected abstract (float Square, float Tile) Corners { get; }

    /// <summary>The font sizes of letters: outside the grid, revealed, and placed by the player.</summary>
    protected abstract (float Waiting, float Given, float Written) Sizes { get; }

    public SlidingLetter Letter(int letter) => letters[letter];

    public SlideLetter Square(int cell) => Cells[cell];

    /// <summary>The centre of a letter's place outside the grid.</summary>
    public abstract Vector2 HomeOf(int letter);

    /// <summary>The size of the grid and the letters together.</summary>
    public abstract Vector2 ContentSize { get; }

    /// <summary>The part of the board that is enlarged on the wide sheet.</summary>
    public virtual SKRect Printed => SKRect.Create(Rect.Width, Rect.Height);

    public virtual void Lay(SlidePuzzle model)
    {
        Slide = model.Grid;
        letters = [.. Slide.Letters.Select(static _ => new SlidingLetter())];
        Show([.. Slide.Solution.Select(static _ => new SlideLetter())], Slide.Width, Slide.Height);
    }

    /// <summary>Moves all letters to their current places.</summary>
    public void ShowLetters(SlidePuzzle model, bool animate)
    {
        for (var letter = 0; letter < letters.Length; letter++)
        {
            var cell = model.CellOf(letter);
            letters[letter].Show(cell, cell >= 0 ? MiddleOf(cell) : HomeOf(letter), cell >= 0 && model.IsFixed(cell), animate);
        }
        Repaint();
    }

    /// <summary>Highlights the row or column of the selected letter; -1 for none.</summary>
    public virtual void ShowLine(int letter) { }

    /// <summary>The letter at a point; -1 for none. Highlighted letters have a larger touch area.</summary>
    public int LetterAt(Vector2 point)
    {
        var near = -1;
        for (var letter = 0; letter < letters.Length; letter++)
        {
            if (Slide.Letters[letter].IsEmpty)
                continue;
            if (letters[letter].Cell >= 0)
            {
                if (AreaOf(letters[letter].Cell).Contains(point.X, point.Y))
                    return letter;
                continue;
            }
            var apart = Vector2.Abs(point - HomeOf(letter));
            if (apart.Y > Tile.Y / 2)
                continue;
            if (apart.X <= Tile.X / 2)
                return letter;
            if (letters[letter].IsLit && apart.X <= Reach)
                near = letter;
        }
        return near;
    }

    /// <summary>The nearest point on a letter's line, to which it can be dragged.</summary>
    public Vector2 Along(int letter, Vector2 point)
    {
        var nearest = Vector2.Clamp(point, Tile / 2, Rect.Size - Tile / 2);
        return Slide.Letters[letter].AlongRow ? HomeOf(letter) with { X = nearest.X } : HomeOf(letter) with { Y = nearest.Y };
    }

    protected override IReadOnlyList<IBoardPart> Parts => letters;

    protected override void OnPaint(Painter painter, SKSize size)
    {
        if (Cells.Length == 0)
            return;
        PaintPanel(painter);
        for (var cell = 0; cell < Count; cell++)
            if (Slide.Solution[cell] != SlideGrid.Blank)
                PaintSquare(painter, cell);
        for (var letter = 0; letter < letters.Length; letter++)
            if (!Slide.Letters[letter].IsEmpty)
                PaintPlace(painter, HomeOf(letter));
        // Paint moving letters last, in front of all others.
        foreach (var isMoving in (ReadOnlySpan<bool>)[false, true])
            for (var letter = 0; letter < letters.Length; letter++)
                if (!Slide.Letters[letter].IsEmpty && letters[letter].IsMoving == isMoving)
                    PaintLetter(painter, letter);
    }

    protected virtual void PaintPanel(Painter painter)
    {
        var (panel, corner) = (Panel, Corners.Square + Rim);
        if (!Miniature)
        {
            painter.DrawShadow(SKRect.Create(panel.Left, panel.Top + ShadowDrop, panel.Width, panel.Height), corner, ShadowBlur, Theme.PaperShadow);
            painter.Canvas.DrawRoundRect(panel.Left, panel.Top + TileDepth, panel.Width, panel.Height, corner, corner, painter.Fill(Theme.PaperEdge));
        }
        painter.Canvas.DrawRoundRect(panel, corner, corner, painter.Fill(Theme.DeepBlue));
    }

    private void PaintSquare(Painter painter, int place)
    {
        var (square, area, corner) = (Cells[place], AreaOf(place), Corners.Square);
        var ground = square.Selected ? Theme.Chosen : Color.Lerp(square.Waits ? CrosswordLetter.waitingColor : Theme.Paper, OfferedColor, square.DropAlpha);
        painter.Canvas.DrawRoundRect(area, corner, corner, painter.Fill(Color.Lerp(ground, Theme.Done, 0.5f * square.WaveGlow)));
        ErrorSeal.Paint(painter, place, area, square.ErrorAlpha, square.FromElsewhere ? Elsewhere : Theme.Wrong);
        if (!Slide.IsLetter(place))
            PaintMark(painter, Slide.Solution[place], area);
        if (place == Cursor)
            PaintCursor(painter, area, corner);
    }

    /// <summary>Punctuation marks are on the same baseline as the letters.</summary>
    private void PaintMark(Painter painter, char mark, SKRect area) =>
        painter.Write(mark.ToString(), new SKPoint(area.MidX, area.MidY + 0.35f * Sizes.Given), Sizes.Given, GameSaveManager.InkColor, Face.Figtree700);

    private void PaintPlace(Painter painter, Vector2 middle)
    {
        var place = Tile - new Vector2(RimWidth);
        painter.Canvas.DrawRoundRect(
            middle.X - place.X / 2,
            middle.Y - place.Y / 2,
            place.X,
            place.Y,
            Corners.Tile - 2,
            Corners.Tile - 2,
            painter.Fill(LeftPlace)
        );
    }

    private void PaintLetter(Painter painter, int place)
    {
        var letter = letters[place];
        if (letter.Settled < 1)
            PaintTile(painter, letter);
        var (middle, capital) = (new SKPoint(letter.Middle.X, letter.Middle.Y), Slide.Letters[place].Capital);
        if (letter.Cell < 0 || letter.IsMoving && letter.Settled <= 0)
        {
            LetterPaint.Printed(painter, capital, middle, Sizes.Waiting, Theme.Ink);
            return;
        }
        var square = Cells[letter.Cell];
        var ink = Color.Lerp(
            Color.Lerp(Theme.Ink, GameSaveManager.InkColor, letter.Settled),
            square.FromElsewhere ? Theme.Ink : Color.White,
            square.ErrorAlpha
        );
        if (letter.IsFixed)
            LetterPaint.Printed(painter, capital, middle, Sizes.Given, ink);
        else
            LetterPaint.Written(painter, capital, middle, Sizes.Written, ink);
    }

    private void PaintTile(Painter painter, SlidingLetter letter)
    {
        var (area, corner, left) = (
            SKRect.Create(letter.Middle.X - Tile.X / 2, letter.Middle.Y - Tile.Y / 2, Tile.X, Tile.Y),
            Corners.Tile,
            1 - letter.Settled
        );
        if (letter.IsMoving)
            painter.DrawShadow(SKRect.Create(area.Left, area.Top + HeldDrop, area.Width, area.Height), corner, HeldBlur, HeldShadow.Fade(HeldShadow.A * left));
        painter.Canvas.DrawRoundRect(area.Left, area.Top + TileDepth, area.Width, area.Height, corner, corner, painter.Fill(TileEdge.Fade(TileEdge.A * left)));
        painter.Canvas.DrawRoundRect(area, corner, corner, painter.Fill(Color.Lerp(TileColor, OfferedColor, letter.Lit).Fade(left)));
        if (letter.Lit > 0)
            painter.Canvas.DrawRoundRect(area, corner, corner, painter.Stroke(Theme.Chosen.Fade(letter.Lit * left), RimWidth));
    }
}
