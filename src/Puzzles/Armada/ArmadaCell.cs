using Gridwise.Rules.Armada;

namespace Gridwise.Puzzles.Armada;

/// <summary>The visible state of a cell, with its animations. The board paints it.</summary>
public sealed class ArmadaCell : IGridCell
{
    private const float Comes = 0.15f;
    private const float Goes = 0.2f;
    private const float Reddens = 0.35f;
    private const float Pales = 0.15f;
    private const float SweepTime = 0.4f;

    private Glide water;
    private Glide boat;
    private Glide error;
    private Glide flash;
    private Glide sweep;

    /// <summary>The last boat part that was shown, which may be fading out.</summary>
    public aCellState Piece { get; private set; }

    /// <summary>Whether the cell is given or revealed, so that the player can't change it.</summary>
    public bool Locked { get; private set; }

    /// <summary>Whether a help page highlights this cell.</summary>
    public bool Highlighted { get; init; }

    public float WaterAlpha => water.Value;

    public float BoatAlpha => boat.Value;

    public float ErrorAlpha => error.Value;

    /// <summary>How strongly the cell flashes red, after the player has tried an impossible mark.</summary>
    public float RefusedAlpha => flash.Value;

    /// <summary>The progress of the animation of the solved sea, from 0 to 1.</summary>
    public float Solved => sweep.Value;

    /// <summary>Shows a cell's state without animation.</summary>
    public void Refresh(aCellState state, bool locked, bool solved)
    {
        water = default;
        boat = default;
        error = default;
        flash = default;
        sweep = new(solved ? 1 : 0);
        Locked = locked;
        UpdateVisual(state, false, 0);
    }

    /// <summary>Fades a mark in or out. If a boat part only changes its shape, that happens at once.</summary>
    public void UpdateVisual(aCellState state, bool animate, float delay)
    {
        var isBoat = state is not (aCellState.Blank or aCellState.Water);
        if (isBoat)
            Piece = state;
        Show(ref water, state == aCellState.Water);
        // Hide the boat at once, as otherwise the water would appear over it.
        if (state == aCellState.Water)
            boat.Set(0);
        Show(ref boat, isBoat);

        void Show(ref Glide glide, bool shown) =>
            glide.To(
                shown ? 1 : 0,
                !animate ? 0
                    : shown ? Comes
                    : Goes,
                delay
            );
    }

    public void FlashWrong()
    {
        flash.Set(0);
        flash.To(1, Reddens);
    }

    public bool ShowsError => error.Goal > 0;

    public void ShowError(float delay) => error.To(1, Comes, delay);

    public void HideError() => error.To(0, Goes);

    public void Wave(float delay) => sweep.To(1, SweepTime, delay);

    public bool Step(float frameTime)
    {
        if (flash is { Goal: 1, Moving: false })
            flash.To(0, Pales);
        return water.Step(frameTime) | boat.Step(frameTime) | error.Step(frameTime) | flash.Step(frameTime) | sweep.Step(frameTime);
    }
}
