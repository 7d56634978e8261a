using System.Numerics;

namespace Gridwise.Ui;

/// <summary>Lies around what has come up: a click there does what Escape does. It has to be meant, so a hand that was busy at that moment closes nothing.</summary>
public sealed class ClickBeside : Component, IPointerDown, IPointerClick
{
    /// <summary>In seconds: before that, a click was for what lies below.</summary>
    private const double Unseen = 0.5;

    private double since;
    private bool isMeant;

    // Set by the scene.
    public Func<bool> CanLeave { get; set; } = static () => true;
    public Action Leave { get; set; } = static () => { };

    /// <summary>Something has come up.</summary>
    public void Begin() => since = Clock.UnscaledNow;

    public void OnPointerDown(PointerEvent pointer) => isMeant = pointer.ClickCount == 1 && Clock.UnscaledNow - since >= Unseen && CanLeave();

    public void OnPointerClick(PointerEvent pointer)
    {
        if (isMeant && Vector2.Distance(pointer.PressPosition, pointer.Position) < pointer.DragThreshold) Leave();
    }

    protected override void OnEnabled() => Begin();
}
