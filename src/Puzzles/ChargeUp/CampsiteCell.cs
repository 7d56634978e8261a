using Gridwise.Rules.ChargeUp;

namespace Gridwise.Puzzles.ChargeUp;

/// <summary>The visible state of a cell, with its animations. The board paints it.</summary>
public sealed class CampsiteCell : IGridCell
{
    private const float Comes = 0.15f;
    private const float Goes = 0.2f;
    private const float ChargeTime = 0.35f;

    private Glide floor;
    private Glide car;
    private Glide error;
    private Glide charge;

    public CellType cellstate { get; private set; }

    /// <summary>The side with the plug.</summary>
    public Connected chargerDirection { get; private set; }

    /// <summary>Which of the four pictures of cars is used.</summary>
    public int carType { get; private set; }

    /// <summary>Whether a help page highlights this cell.</summary>
    public bool Highlighted { get; init; }

    public float FloorAlpha => floor.Value;

    public float CarAlpha => car.Value;

    public float ErrorAlpha => error.Value;

    /// <summary>The charge of the battery in the animation after solving, from 0 to 1.</summary>
    public float Charge => charge.Value;

    /// <summary>Sets the cell's position. Nearby cells use the same picture.</summary>
    public void Link(int x, int y) => carType = (y / 2 + x / 2) % 4;

    /// <summary>Shows a cell's state without animation.</summary>
    public void Refresh(CellType state, Connected direction, bool charged)
    {
        (cellstate, chargerDirection) = (state, direction);
        floor.Set(state == CellType.Blank ? 0 : 1);
        car.Set(state == CellType.Car ? 1 : 0);
        error.Set(0);
        charge.Set(charged ? 1 : 0);
    }

    /// <summary>Fades a mark in or out.</summary>
    public void UpdateVisual(CellType state, float delay)
    {
        HideError();
        var hadCar = cellstate == CellType.Car;
        cellstate = state;
        if (state == CellType.Floor)
            car.Set(0);
        if (state == CellType.Car)
            floor.Set(1);
        if (state == CellType.Blank)
        {
            if (hadCar)
                floor.Set(0);
            car.To(0, Goes, delay);
            floor.To(0, Goes, delay);
        }
        else
            (state == CellType.Car ? ref car : ref floor).To(1, Comes, delay);
    }

    public void RefreshConnection(Connected direction) => chargerDirection = direction;

    public bool ShowsError => error.Goal > 0;

    public void ShowError(float delay) => error.To(1, Comes, delay);

    public void HideError() => error.To(0, Goes);

    /// <summary>Starts the charging animation.</summary>
    public void Wave(float delay) => charge.To(1, ChargeTime, delay);

    public bool Step(float frameTime) => floor.Step(frameTime) | car.Step(frameTime) | error.Step(frameTime) | charge.Step(frameTime);
}
