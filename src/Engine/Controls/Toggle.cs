namespace Gridwise.Engine;

/// <summary>A switch that is on or off.</summary>
public class Toggle : Selectable, IPointerClick, ISubmit
{
    private bool on;
    private Node? mark;

    /// <summary>The object that is only shown while the toggle is on.</summary>
    public Node? Mark
    {
        get => mark;
        set
        {
            mark = value;
            if (mark is not null)
                mark.Active = on;
        }
    }

    /// <summary>Setting a new state raises <see cref="Changed"/>.</summary>
    public bool On
    {
        get => on;
        set
        {
            if (on == value)
                return;
            SetQuietly(value);
            Changed?.Invoke(on);
        }
    }

    /// <summary>Raised with the new state.</summary>
    public event Action<bool>? Changed;

    public void SetQuietly(bool value)
    {
        on = value;
        if (mark is not null)
            mark.Active = value;
    }

    /// <summary>Ignores the second click of a double click, which would only take back the first one.</summary>
    public virtual void OnPointerClick(PointerEvent pointer)
    {
        if (!pointer.IsRepeated)
            Flip();
    }

    public virtual void OnSubmit() => Flip();

    private void Flip()
    {
        if (CanReact)
            On = !on;
    }
}
