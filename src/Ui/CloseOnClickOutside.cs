using System.Numerics;

namespace Gridwise.Ui;

/// <summary>Closes whatever is in front when the player clicks beside it, like Escape does.
/// Clicks right after it has opened are ignored, as they were meant for the screen below.</summary>
public sealed class CloseOnClickOutside : Component, IPointerDown, IPointerClick
{
    /// <summary>The seconds during which clicks are ignored.</summary>
    private const double Unseen = 0.5;

    private double since;
    private bool isMeant;

    // Set by the scene.
    public Func<bool> CanLeave { get; set; } = static () => true;
    public Action Leave { get; set; } = static () => { };

    /// <summary>Called when something has opened.</summary>
    public void Begin() => since = Clock.UnscaledNow;

    public void OnPointerDown(PointerEvent pointer) => isMeant = pointer.ClickCount == 1 && Clock.UnscaledNow - since >= Unseen && CanLeave();

    public void OnPointerClick(PointerEvent pointer)
    {
        if (isMeant && Vector2.Distance(pointer.PressPosition, pointer.Position) < pointer.DragThreshold)
            Leave();
    }

    protected override void OnEnabled() => Begin();
}
