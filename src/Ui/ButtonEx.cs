namespace Gridwise.Ui;

/// <summary>A button that also knows a long press: held for a while, or pressed with the right button. No click follows one.</summary>
public sealed class ButtonEx : Button, IAnyButton
{
    private const float HoldTime = 0.5f;

    private bool heldLong;

    public event Action? LongPressed;

    public override void OnPointerDown(PointerEvent pointer)
    {
        if (!CanReact || pointer.Button == PointerButton.Middle) return;
        base.OnPointerDown(pointer);
        heldLong = false;
        if (pointer.Button == PointerButton.Right) PressLong();
        else CallLater(PressLong, HoldTime);
    }

    public override void OnPointerUp(PointerEvent pointer)
    {
        StopTimer(PressLong);
        base.OnPointerUp(pointer);
    }

    /// <summary>Who slides off the button doesn't mean it any more.</summary>
    public override void OnPointerExit(PointerEvent pointer)
    {
        StopTimer(PressLong);
        base.OnPointerExit(pointer);
    }

    public override void OnPointerClick(PointerEvent pointer)
    {
        if (!heldLong && pointer.Button == PointerButton.Left) base.OnPointerClick(pointer);
    }

    /// <summary>Acts as if it had been held.</summary>
    public void PressLong()
    {
        heldLong = true;
        if (CanReact) LongPressed?.Invoke();
    }
}
