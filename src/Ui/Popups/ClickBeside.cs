using System.Numerics;

namespace Gridwise.Ui.Popups;

/// <summary>Lies around a popup: a click there does what Escape does. It has to be meant, so a hand that was busy as the popup came closes nothing.</summary>
public sealed class ClickBeside : Component, IPointerDown, IPointerClick
{
    private bool isMeant;

    public PopupController Popups { get; set; } = null!;

    public void OnPointerDown(PointerEvent pointer) => isMeant = pointer.ClickCount == 1 && Popups.CanBeLeft;

    public void OnPointerClick(PointerEvent pointer)
    {
        if (isMeant && Vector2.Distance(pointer.PressPosition, pointer.Position) < pointer.DragThreshold) Popups.GetActive()?.GoBack();
    }
}
