using System.Numerics;

namespace Gridwise.Engine;

/// <summary>Chooses a value from 0 to 1 by dragging a handle along a track. The object's rectangle is the track.</summary>
public class Slider : Selectable, IPotentialDrag, IDrag, IKeyDown
{
    private const float KeyStep = 0.05f;

    private float value;
    private Node? fill;
    private Node? handle;

    /// <summary>The value from 0 to 1. Setting a new one raises <see cref="Changed"/>.</summary>
    public float Value
    {
        get => value;
        set
        {
            var old = this.value;
            SetQuietly(value);
            if (this.value != old)
                Changed?.Invoke(this.value);
        }
    }

    /// <summary>The object that fills the track from its start to the value.</summary>
    public Node? Fill
    {
        get => fill;
        set
        {
            fill = value;
            Arrange();
        }
    }

    /// <summary>The object that is placed on the track at the value.</summary>
    public Node? Handle
    {
        get => handle;
        set
        {
            handle = value;
            Arrange();
        }
    }

    /// <summary>Raised with the new value.</summary>
    public event Action<float>? Changed;

    /// <summary>Raised when the player releases the handle, and after each step by key.</summary>
    public event Action? Released;

    public void SetQuietly(float wanted)
    {
        value = Math.Clamp(wanted, 0, 1);
        Arrange();
    }

    public override void OnPointerDown(PointerEvent pointer)
    {
        base.OnPointerDown(pointer);
        Follow(pointer);
    }

    public override void OnPointerUp(PointerEvent pointer)
    {
        base.OnPointerUp(pointer);
        Released?.Invoke();
    }

    public void OnPotentialDrag(PointerEvent pointer) => pointer.DragThreshold = 0;

    public void OnDrag(PointerEvent pointer) => Follow(pointer);

    public void OnKeyDown(KeyEvent key)
    {
        var step =
            key.Key is Key.Left or Key.Down ? -KeyStep
            : key.Key is Key.Right or Key.Up ? KeyStep
            : 0;
        key.Passed = step == 0;
        if (key.Passed)
            return;
        Value += step;
        Released?.Invoke();
    }

    private void Follow(PointerEvent pointer)
    {
        if (CanReact)
            Value = (Rect.FromCanvas(pointer.Position).X - Rect.LocalMin.X) / Rect.Width;
    }

    private void Arrange()
    {
        if (fill is not null)
            fill.Rect.AnchorMax = new Vector2(value, 1);
        if (handle is not null)
            handle.Rect.AnchorMin = handle.Rect.AnchorMax = new Vector2(value, 0.5f);
    }
}
