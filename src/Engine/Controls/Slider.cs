using System.Numerics;

namespace Gridwise.Engine;

/// <summary>Chooses a value by dragging a handle along a track. The object's rectangle is the track.</summary>
public class Slider : Selectable, IPotentialDrag, IDrag, IKeyDown
{
    private float value, min, max = 1;
    private Node? fill, handle;
    private bool vertical;

    public float Min { get => min; set { min = value; SetQuietly(this.value); } }

    public float Max { get => max; set { max = value; SetQuietly(this.value); } }

    /// <summary>Setting it tells the listeners if it is new.</summary>
    public float Value
    {
        get => value;
        set
        {
            var old = this.value;
            SetQuietly(value);
            if (this.value != old) Changed?.Invoke(this.value);
        }
    }

    /// <summary>The value's place between the ends, 0 to 1.</summary>
    public float Share
    {
        get => max > min ? (value - min) / (max - min) : 0;
        set => Value = min + (max - min) * value;
    }

    public bool WholeNumbers { get; set; }

    public bool Vertical { get => vertical; set { vertical = value; Arrange(); } }

    /// <summary>Stretched from the track's start to the value.</summary>
    public Node? Fill { get => fill; set { fill = value; Arrange(); } }

    /// <summary>Hung on the track at the value.</summary>
    public Node? Handle { get => handle; set { handle = value; Arrange(); } }

    /// <summary>Raised with the new value.</summary>
    public event Action<float>? Changed;

    /// <summary>Raised when the player lets go of it.</summary>
    public event Action? Released;

    public void SetQuietly(float wanted)
    {
        value = Math.Clamp(WholeNumbers ? MathF.Round(wanted) : wanted, min, Math.Max(min, max));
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
        var step = WholeNumbers ? 1 : (max - min) / 20;
        if (key.Key is Key.Left or Key.Down) Value -= step;
        else if (key.Key is Key.Right or Key.Up) Value += step;
        else key.Passed = true;
    }

    private void Follow(PointerEvent pointer)
    {
        if (!CanReact) return;
        var place = (Rect.FromCanvas(pointer.Position) - Rect.LocalMin) / Rect.Size;
        Share = Math.Clamp(vertical ? place.Y : place.X, 0, 1);
    }

    private void Arrange()
    {
        var share = Share;
        if (fill is not null) fill.Rect.AnchorMax = vertical ? new Vector2(1, share) : new Vector2(share, 1);
        if (handle is null) return;
        var middle = new Vector2(0.5f);
        handle.Rect.AnchorMin = handle.Rect.AnchorMax = vertical ? middle with { Y = share } : middle with { X = share };
    }
}
