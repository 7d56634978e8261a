namespace Gridwise.Ui;

/// <summary>A button that also reports a long press: holding it for a while, or pressing it with the right button. A long press raises no click.</summary>
public sealed class ButtonEx : Button, IAnyButton
{
    private const float HoldTime = 0.5f;

    private bool heldLong;

    public event Action? LongPressed;

    public override void OnPointerDown(PointerEvent pointer)
    {
        if (!CanReact || pointer.Button == PointerButton.Middle)
            return;
        base.OnPointerDown(pointer);
        heldLong = false;
        if (pointer.Button == PointerButton.Right)
            PressLong();
        else
            CallLater(PressLong, HoldTime);
    }

    public override void OnPointerUp(PointerEvent pointer)
    {
        StopTimer(PressLong);
        base.OnPointerUp(pointer);
    }

    /// <summary>Sliding off the button cancels the long press.</summary>
    public override void OnPointerExit(PointerEvent pointer)
    {
        StopTimer(PressLong);
        base.OnPointerExit(pointer);
    }

    public override void OnPointerClick(PointerEvent pointer)
    {
        if (!heldLong && pointer.Button == PointerButton.Left)
            base.OnPointerClick(pointer);
    }

    /// <summary>Does what a long press does.</summary>
    public void PressLong()
    {
        heldLong = true;
        if (CanReact)
            LongPressed?.Invoke();
    }
}
