using Gridwise.Rules.Armada;

namespace Gridwise.Puzzles.Armada;

/// <summary>A cell of the sea as it is seen. The board paints it.</summary>
public sealed class ArmadaCell : IGridCell
{
    private const float Comes = 0.15f, Goes = 0.2f, Flashes = 0.5f, SweepTime = 0.4f;

    private Glide water, boat, error, flash, sweep;

    /// <summary>The last part of a boat it had, which may be fading.</summary>
    public aCellState Piece { get; private set; }

    /// <summary>Printed, or shown by the difficulty.</summary>
    public bool Locked { get; private set; }

    /// <summary>A help page explains this cell.</summary>
    public bool Highlighted { get; init; }

    public float WaterAlpha => water.Value;

    public float BoatAlpha => boat.Value;

    public float ErrorAlpha => error.Value;

    /// <summary>How red it is, for a mark that can't stand here.</summary>
    public float RefusedAlpha => MathF.Sin(MathF.PI * flash.Value);

    /// <summary>How far the solved sea has come over it.</summary>
    public float Solved => sweep.Value;

    /// <summary>Shows a cell as the chart has it, at once.</summary>
    public void Refresh(aCellState state, bool locked, bool solved)
    {
        (water, boat, error, flash, sweep) = (default, default, default, default, new(solved ? 1 : 0));
        Locked = locked;
        UpdateVisual(state, false, 0);
    }

    /// <summary>Lets a mark come or go softly; a part of a boat that only changes its shape does so at once.</summary>
    public void UpdateVisual(aCellState state, bool animate, float delay)
    {
        var isBoat = state is not (aCellState.Blank or aCellState.Water);
        if (isBoat) Piece = state;
        Show(ref water, state == aCellState.Water);
        // Water comes in the place of a boat, not over it.
        if (state == aCellState.Water) boat.Set(0);
        Show(ref boat, isBoat);

        void Show(ref Glide glide, bool shown) => glide.To(shown ? 1 : 0, !animate ? 0 : shown ? Comes : Goes, delay);
    }

    public void FlashWrong()
    {
        flash.Set(0);
        flash.To(1, Flashes);
    }

    public void ShowError(float delay) => error.To(1, Comes, delay);

    public void HideError() => error.To(0, Goes);

    public void Wave(float delay) => sweep.To(1, SweepTime, delay);

    public bool Step(float frameTime) => water.Step(frameTime) | boat.Step(frameTime) | error.Step(frameTime) | flash.Step(frameTime) | sweep.Step(frameTime);
}
