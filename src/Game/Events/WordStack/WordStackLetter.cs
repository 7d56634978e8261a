using System.Numerics;

namespace Gridwise.Events.WordStack;

/// <summary>A block on the board. It slides when the stack closes its gaps, and flies to its word once that is found.</summary>
public sealed class WordStackLetter(char letter, int column, int row)
{
    private const float Swell = 0.25f;
    private const float SwellTime = 0.2f;
    private const float HoldTime = 0.1f;
    private const float ShrinkTime = 0.1f;
    private const float FlightTime = 0.6f;
    private const float SlideTime = 0.25f;
    private const float ColourTime = 0.3f;

    private Glide x;
    private Glide y;
    private Glide hue = new(1);
    private Color from = LetterBlock.Default;
    private Color to = LetterBlock.Default;
    private Vector2 slot;
    private float slotSide;
    private float flown = float.NaN;

    public char Letter => letter;

    /// <summary>Its cell in the stack; -1 after it has left.</summary>
    public int Column { get; set; } = column;
    public int Row { get; set; } = row;

    /// <summary>Whether a hint has marked it as the first letter of a word.</summary>
    public bool FirstLetter { get; set; }

    /// <summary>The number of the word in which it was found, and its position there.</summary>
    public (int Word, int Place) Found { get; set; }

    public bool InStack => Column >= 0;

    public bool Moving => x.Moving || y.Moving || hue.Moving || !float.IsNaN(flown);

    public Vector2 Place => new(x.Value, y.Value);

    public void SetPosition(Vector2 place)
    {
        x.Set(place.X);
        y.Set(place.Y);
    }

    public void Relocate(Vector2 place, float delay)
    {
        x.To(place.X, SlideTime, delay);
        y.To(place.Y, SlideTime, delay);
    }

    public void Hilight(bool chosen)
    {
        var colour =
            chosen ? LetterBlock.Hilight
            : FirstLetter || !InStack ? LetterBlock.Correct
            : LetterBlock.Default;
        if (colour == to)
            return;
        (from, to) = (Color.Lerp(from, to, hue.Value), colour);
        hue.Set(0);
        hue.To(1, ColourTime);
    }

    /// <summary>Moves the block from the stack to its place in the word.</summary>
    public void Reveal(float delay, Vector2 place, float side)
    {
        Column = -1;
        Row = -1;
        flown = -delay;
        slot = place;
        slotSide = side;
        (from, to) = (LetterBlock.Correct, LetterBlock.Correct);
    }

    /// <summary>Puts the block in its word at once, without an animation.</summary>
    public void SetAsFound(Vector2 place, float side)
    {
        Reveal(0, place, side);
        SetPosition(place);
        flown = float.NaN;
    }

    /// <summary>Advances the animations by one frame. True if the block has to be repainted.</summary>
    public bool Step(float frameTime)
    {
        var changed = x.Step(frameTime) | y.Step(frameTime) | hue.Step(frameTime);
        if (float.IsNaN(flown))
            return changed;
        flown += frameTime;
        if (flown < SwellTime + HoldTime + ShrinkTime + FlightTime)
            return true;
        SetPosition(slot);
        flown = float.NaN;
        return true;
    }

    /// <param name="side">The size of a block in the stack.</param>
    public void Paint(Painter painter, float side)
    {
        var (place, size) = (Place, InStack ? side : slotSide);
        if (!float.IsNaN(flown))
        {
            var swell =
                flown < SwellTime + HoldTime
                    ? Curve.Ease(Math.Clamp(flown / SwellTime, 0, 1))
                    : 1 - Curve.Ease(Math.Clamp((flown - SwellTime - HoldTime) / ShrinkTime, 0, 1));
            var flight = Curve.Ease(Math.Clamp((flown - SwellTime - HoldTime - ShrinkTime) / FlightTime, 0, 1));
            (place, size) = (Vector2.Lerp(place, slot, flight), (side + (slotSide - side) * flight) * (1 + Swell * swell));
        }
        LetterBlock.Paint(painter, place, size, Color.Lerp(from, to, hue.Value).Fade(char.IsAsciiLetterUpper(letter) ? 1 : 0.45f), letter);
    }
}
