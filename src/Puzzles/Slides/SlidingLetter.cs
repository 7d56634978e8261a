using System.Numerics;

namespace Gridwise.Puzzles.Slides;

/// <summary>A letter between the place where it waits and a square. The board paints it.</summary>
public sealed class SlidingLetter : IBoardPart
{
    private const float FlightTime = 0.3f, SettleTime = 0.2f;

    private Vector2 from, to;
    private Glide way = new(1), settled, lit;

    /// <summary>Its middle, as it is seen now.</summary>
    public Vector2 Middle => Vector2.Lerp(from, to, way.Value);

    /// <summary>The square it belongs to, also while it is still on its way there; -1 at its place.</summary>
    public int Cell { get; private set; } = -1;

    public bool IsFixed { get; private set; }

    /// <summary>In the player's hand, or on its way.</summary>
    public bool IsMoving { get; private set; }

    /// <summary>How far it has become a part of its square: 0 a tile, 1 a letter on paper.</summary>
    public float Settled => settled.Value;

    /// <summary>How strongly it is offered for the chosen square.</summary>
    public float Lit => lit.Value;

    public bool IsLit => lit.Goal > 0;

    /// <summary>Shows it where it belongs, or lets it fly there.</summary>
    public void Show(int cell, Vector2 place, bool isFixed, bool animate)
    {
        if (animate && Cell == cell && to == place && !isHeld) return;
        (from, to) = (Middle, place);
        (Cell, IsFixed, isHeld) = (cell, isFixed, false);
        way.Set(0);
        way.To(1, animate ? FlightTime : 0);
        IsMoving = animate;
        if (!animate) settled.Set(cell >= 0 ? 1 : 0);
        else if (cell < 0) settled.To(0, SettleTime);
    }

    /// <summary>Takes it along with the player's hand.</summary>
    public void Hold(Vector2 place)
    {
        (from, to, isHeld, IsMoving) = (place, place, true, true);
        way.Set(1);
        settled.To(0, SettleTime);
    }

    public void Light(bool on, float delay) => lit.To(on ? 1 : 0, SettleTime, on ? delay : 0);

    public bool Step(float frameTime)
    {
        var changed = way.Step(frameTime);
        if (IsMoving && !isHeld && !way.Moving)
        {
            IsMoving = false;
            changed = true;
            if (Cell >= 0) settled.To(1, SettleTime);
        }
        return changed | settled.Step(frameTime) | lit.Step(frameTime);
    }

    private bool isHeld;
}
