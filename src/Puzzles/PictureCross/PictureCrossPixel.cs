using Gridwise.Rules.PictureCross;
using SkiaSharp;

namespace Gridwise.Puzzles.PictureCross;

/// <summary>A cell of the board: the player's mark, with its look and animations.</summary>
public sealed class PictureCrossPixel
{
    private const float FadeTime = 0.4f;
    private const float CrossOutTime = 0.2f;
    private const float ErrorInTime = 0.4f;
    private const float ErrorOutTime = 0.3f;
    private const float TurnTime = 0.5f;

    /// <summary>Fades start at this progress, so that a stroke is visible in its first frame.</summary>
    private const float FadeStart = 0.6f;

    /// <summary>The length of a cross's arm from its centre, relative to the cell.</summary>
    private const float CrossArm = 0.17f;

    /// <summary>The background of every second block on a one-colour board.</summary>
    public static readonly Color color_shaded = Color.Bytes(229, 234, 245);

    private static readonly Color color_white = Color.White;

    private Color from;
    private Color square = Color.White;
    private Glide fade = new(1);
    private Glide cross;
    private Glide error;
    private float turn = -1;
    private float turnDelay;

    public pixelstate State { get; private set; }

    /// <summary>The palette index of the filled colour, or ink.</summary>
    public byte FillColorIndex { get; private set; } = PictureCrossCell.Ink;

    public Color FillInkColor { get; private set; }

    /// <summary>The cell's colour in the finished picture, if known.</summary>
    public Color? completedColor { get; set; }

    /// <summary>Whether the cell is in a shaded block of a one-colour board.</summary>
    public bool Shaded { get; set; }

    /// <summary>Whether an animation is running, so that the cell is painted separately.</summary>
    public bool Moving => fade.Moving || cross.Moving || error.Moving || turn >= 0;

    public bool IsCrossed() => State == pixelstate.crossed;

    public bool IsFilled() => State == pixelstate.filled;

    public bool IsBlank() => State == pixelstate.blank;

    /// <summary>The visible colour of the cell. Null if there is only paper.</summary>
    public Color? Square =>
        State switch
        {
            pixelstate.filled => FillInkColor,
            pixelstate.colored => completedColor,
            _ => null,
        };

    private Color Ground => Shaded ? color_shaded : color_white;

    public void SetFillColor(byte index, Color color) => (FillColorIndex, FillInkColor) = (index, color);

    /// <summary>Crosses the cell, or clears any mark.</summary>
    public void Cross(bool setit) => Become(setit ? pixelstate.crossed : pixelstate.blank);

    /// <summary>Fills the cell, or clears any mark.</summary>
    public void Fill(bool setit) => Become(setit ? pixelstate.filled : pixelstate.blank);

    /// <summary>Shows a state without animation.</summary>
    public void Restore(pixelstate state)
    {
        State = state;
        square = Square ?? Ground;
        fade.Set(1);
        cross.Set(state == pixelstate.crossed ? 1 : 0);
        error.Set(0);
        turn = -1;
    }

    /// <summary>Shows the cell in the finished picture's colour.</summary>
    public void ColorIt()
    {
        if (completedColor is not null)
            Restore(pixelstate.colored);
    }

    /// <summary>Whether the cell is marked as wrong.</summary>
    public bool ShowsError => error.Goal > 0;

    /// <summary>Marks the cell as wrong until it changes.</summary>
    public void ShowError(float delay) => error.To(1, ErrorInTime, delay);

    public void HideError() => error.To(0, ErrorOutTime);

    /// <summary>Animates a marked cell to its colour in the finished picture.</summary>
    public void Pulse(float delay)
    {
        if (IsBlank())
            return;
        (from, square) = (Square ?? Ground, completedColor ?? Square ?? Ground);
        fade.Set(1);
        (turn, turnDelay) = (0, delay);
    }

    /// <summary>Advances by one frame. True if the look has changed.</summary>
    public bool Step(float seconds)
    {
        var changed = fade.Step(seconds) | cross.Step(seconds) | error.Step(seconds);
        if (turn < 0)
            return changed;
        if ((turnDelay -= seconds) > 0)
            return changed;
        turn += seconds / TurnTime;
        if (turn < 1)
            return true;
        turn = -1;
        if (completedColor is not null)
            State = pixelstate.colored;
        cross.Set(IsCrossed() ? 1 : 0);
        return true;
    }

    /// <summary>Adds the cross of a cell without animation to a path, with which all crosses are painted at once.</summary>
    public static void AddCross(SKPathBuilder path, float x, float y, float side)
    {
        var (middleX, middleY, arm) = (x + side / 2, y + side / 2, side * CrossArm);
        path.MoveTo(middleX - arm, middleY - arm);
        path.LineTo(middleX + arm, middleY + arm);
        path.MoveTo(middleX + arm, middleY - arm);
        path.LineTo(middleX - arm, middleY + arm);
    }

    /// <summary>Paints an animated cell.</summary>
    public void PaintMoving(Painter painter, float x, float y, float side, Color pen, float penWidth)
    {
        var canvas = painter.Canvas;
        if (turn >= 0)
        {
            PaintTurning(painter, x, y, side, pen, penWidth);
            return;
        }
        var shown = fade.Moving ? Color.Lerp(from, square, fade.Value) : square;
        if (shown != Ground)
            canvas.DrawRect(x, y, side + 0.5f, side + 0.5f, painter.Fill(shown));
        if (cross.Value > 0)
            PaintCross(painter, x, y, side, pen.Fade(pen.A * cross.Value), penWidth);
    }

    /// <summary>Paints the error mark, which is dark on light colours and light on dark ones.</summary>
    public void PaintError(Painter painter, float x, float y, float side)
    {
        if (error.Value <= 0)
            return;
        var under = Square ?? Ground;
        var dark = IsBlank() || IsCrossed() || 0.299f * under.R + 0.587f * under.G + 0.114f * under.B > 0.25f;
        var canvas = painter.Canvas;
        var (middleX, middleY, radius) = (x + side / 2, y + side / 2, side * 0.34f * error.Value);
        canvas.DrawCircle(middleX, middleY, radius, painter.Fill(dark ? Theme.Wrong : Color.White));
        canvas.DrawCircle(middleX, middleY, radius, painter.Stroke(dark ? Color.White : Theme.Wrong, radius * 0.16f));
        var sign = dark ? Color.White : Theme.Wrong;
        var stem = painter.Stroke(sign, radius * 0.26f);
        stem.StrokeCap = SKStrokeCap.Round;
        canvas.DrawLine(middleX, middleY - radius * 0.5f, middleX, middleY + radius * 0.08f, stem);
        canvas.DrawCircle(middleX, middleY + radius * 0.48f, radius * 0.15f, painter.Fill(sign));
    }

    private void Become(pixelstate state)
    {
        HideError();
        if (State == state)
            return;
        from = fade.Moving ? Color.Lerp(from, square, fade.Value) : square;
        State = state;
        square = Square ?? Ground;
        fade.Set(from == square ? 1 : FadeStart);
        fade.To(1, FadeTime);
        if (IsCrossed())
        {
            cross.Set(Math.Max(cross.Value, FadeStart));
            cross.To(1, FadeTime);
        }
        else
            cross.To(0, CrossOutTime);
    }

    private void PaintTurning(Painter painter, float x, float y, float side, Color pen, float penWidth)
    {
        var eased = Curve.Ease(turn);
        var canvas = painter.Canvas;
        canvas.Save();
        canvas.Translate(x + side / 2, y + side / 2);
        if (IsCrossed())
        {
            // The cross rotates and swells. Halfway, the coloured square replaces it, and does the rest.
            canvas.RotateDegrees(-360 * eased);
            canvas.Scale(1 + 0.25f * MathF.Sin(MathF.PI * eased));
            if (completedColor is null)
                PaintCross(painter, -side / 2, -side / 2, side, pen, penWidth);
            else if (turn < 0.5f)
                PaintCross(painter, -side / 2, -side / 2, side, Color.Lerp(pen, square.Fade(pen.A), turn), penWidth);
            else
                canvas.DrawRect(-side / 2, -side / 2, side + 0.5f, side + 0.5f, painter.Fill(Color.Lerp(from, square, turn)));
        }
        else
        {
            canvas.RotateDegrees(-180 * eased);
            canvas.Scale(1 - MathF.Sin(MathF.PI * eased));
            var shown = turn < 0.5f ? from : Color.Lerp(from, square, turn);
            canvas.DrawRect(-side / 2, -side / 2, side + 0.5f, side + 0.5f, painter.Fill(shown));
        }
        canvas.Restore();
    }

    private static void PaintCross(Painter painter, float x, float y, float side, Color pen, float penWidth)
    {
        using var path = new SKPathBuilder();
        AddCross(path, x, y, side);
        var stroke = painter.Stroke(pen, penWidth);
        stroke.StrokeCap = SKStrokeCap.Round;
        painter.Canvas.DrawPath(path, stroke);
    }
}
