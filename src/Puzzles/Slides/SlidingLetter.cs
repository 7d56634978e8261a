using System.Numerics;

namespace Gridwise.Puzzles.Slides;

/// <summary>The visible state of a letter that moves between its place outside the grid and a cell. The board paints it.</summary>
public sealed class SlidingLetter : IBoardPart
{
    /// <summary>The seconds in which a letter moves by itself.</summary>
    public const float FlightTime = 0.3f;

    private const float SettleTime = 0.2f;

    private Vector2 from;
    private Vector2 to;
    private Glide way = new(1);
    private Glide settled;
    private Glide lit;

    /// <summary>The current position of its centre.</summary>
    public Vector2 Middle => Vector2.Lerp(from, to, way.Value);

    /// <summary>The cell that the letter is in or moving to; -1 if it is outside the grid.</summary>
    public int Cell { get; private set; } = -1;

    public bool IsFixed { get; private set; }

    /// <summary>Whether the letter is being dragged, or moving by itself.</summary>
    public bool IsMoving { get; private set; }

    /// <summary>How far it has changed from a tile outside (0) to a letter in the grid (1).</summary>
    public float Settled => settled.Value;

    /// <summary>The opacity of the highlight that offers it for the selected cell.</summary>
    public float Lit => lit.Value;

    public bool IsLit => lit.Goal > 0;

    /// <summary>Moves the letter to its place, optionally with an animation.</summary>
    public void Show(int cell, Vector2 place, bool isFixed, bool animate)
    {
        if (animate && Cell == cell && to == place && !isHeld)
            return;
        // A letter that is dropped into a cell is already there, and has its final look as soon as it lies straight.
        var isDropped = isHeld && cell >= 0;
        (from, to) = (Middle, place);
        (Cell, IsFixed, isHeld) = (cell, isFixed, false);
        way.Set(0);
        way.To(
            1,
            !animate ? 0
                : isDropped ? SettleTime
                : FlightTime
        );
        IsMoving = animate;
        if (!animate)
            settled.Set(cell >= 0 ? 1 : 0);
        else if (cell < 0 || isDropped)
            settled.To(isDropped ? 1 : 0, SettleTime);
    }

    /// <summary>Moves the letter together with the pointer.</summary>
    public void Hold(Vector2 place)
    {
        from = place;
        to = place;
        isHeld = true;
        IsMoving = true;
        way.Set(1);
        settled.To(0, SettleTime);
    }

    /// <summary>Highlights the letter gradually, or removes the highlight at once.</summary>
    public void Light(bool on, float delay) => lit.To(on ? 1 : 0, on ? SettleTime : 0, on ? delay : 0);

    public bool Step(float frameTime)
    {
        var changed = way.Step(frameTime);
        if (IsMoving && !isHeld && !way.Moving)
        {
            IsMoving = false;
            changed = true;
            if (Cell >= 0)
                settled.To(1, SettleTime);
        }
        return changed | settled.Step(frameTime) | lit.Step(frameTime);
    }

    private bool isHeld;
}
