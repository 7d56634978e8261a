using System.Numerics;

namespace Gridwise.Engine;

/// <summary>The base of all controls: it knows its state and shows it by tinting a graphic and sinking it by its lower edge.</summary>
public class Selectable : Component, IPointerDown, IPointerUp, IPointerEnter, IPointerExit, IFocusChanged
{
    private bool interactable = true, chosen;
    private Tints tints = Tints.Default;
    private Graphic? target;
    private Color tint = Color.White, from, to = Color.White;
    private float faded = 1;

    /// <summary>The graphic that shows the state; the object's own first graphic by default.</summary>
    public Graphic? Target
    {
        get => target ??= Node?.Get<Graphic>();
        set
        {
            target = value;
            ShowState(true);
        }
    }

    /// <summary>When set, a tint's opacity goes to this group, so that the label fades with the ground.</summary>
    public CanvasGroup? FadedGroup { get; set; }

    public Tints Tints
    {
        get => tints;
        set
        {
            if (tints == value) return;
            tints = value;
            ShowState(false);
        }
    }

    /// <summary>Whether the control reacts. It goes on taking hits, so that nothing behind it is pressed.</summary>
    public bool Interactable
    {
        get => interactable;
        set
        {
            if (interactable == value) return;
            interactable = value;
            if (!value) Held = false;
            ShowState(false);
        }
    }

    /// <summary>Shown as the one that is chosen among others.</summary>
    public bool Chosen
    {
        get => chosen;
        set
        {
            if (chosen == value) return;
            chosen = value;
            ShowState(false);
        }
    }

    /// <summary>Whether Tab stops here.</summary>
    public bool TakesFocus { get; set; } = true;

    /// <summary>Whether Enter presses it while no other control has the keyboard: for the one that most players want next.</summary>
    public bool AnswersEnter { get; set; }

    /// <summary>True while a pointer holds it down.</summary>
    public bool Held { get; private set; }

    /// <summary>True while a pointer is above it.</summary>
    public bool Hovered { get; private set; }

    public bool Focused { get; private set; }

    /// <summary>True when it is alive, switched on, and no group above keeps it from reacting. Such a group doesn't change its look.</summary>
    public bool CanReact => Running && interactable && GroupsAllow();

    internal bool CanFocus => TakesFocus && CanReact && World.Pointers.IsReachable(Node);

    public ControlState State =>
        !interactable ? ControlState.Disabled :
        Held && Hovered ? ControlState.Pressed :
        chosen ? ControlState.Chosen :
        Hovered ? ControlState.Highlighted : ControlState.Normal;

    /// <summary>Raised when the control looks different, for what shows its state in a way of its own.</summary>
    public event Action<ControlState>? StateShown;

    public virtual void OnPointerDown(PointerEvent pointer)
    {
        if (!CanReact) return;
        Held = true;
        ShowState(true);
    }

    public virtual void OnPointerUp(PointerEvent pointer)
    {
        Held = false;
        ShowState(false);
    }

    public virtual void OnPointerEnter(PointerEvent pointer)
    {
        Hovered = true;
        ShowState(false);
    }

    public virtual void OnPointerExit(PointerEvent pointer)
    {
        Hovered = false;
        ShowState(false);
    }

    public virtual void OnKeyboardFocusChanged(bool focused) => Focused = focused;

    /// <summary>Shows the pressed look for a moment, as after a key.</summary>
    public void Flash()
    {
        Show(ControlState.Pressed, true);
        CallLater(EndFlash, Tints.FadeTime);
    }

    protected internal override void OnEnabled() => ShowState(true);

    protected internal override void OnDisabled()
    {
        Held = Hovered = false;
        ShowState(true);
    }

    /// <summary>Moves the tint on by one frame; false when it has arrived.</summary>
    internal bool Fade(float seconds)
    {
        faded = tints.FadeTime <= 0 ? 1 : Math.Min(1, faded + seconds / tints.FadeTime);
        if (faded > 0.999f) faded = 1;
        Tint(faded < 1 ? Color.Lerp(from, to, faded) : to);
        return faded < 1;
    }

    private void Tint(Color color)
    {
        tint = color;
        if (FadedGroup is { } group) group.Alpha = color.A;
        if (Target is { } graphic) graphic.Tint = FadedGroup is null ? color : color.Fade(1);
    }

    private void EndFlash() => ShowState(false);

    private bool GroupsAllow()
    {
        for (var node = Node; node is not null; node = node.Parent)
            if (node.Get<CanvasGroup>() is { Enabled: true, Interactable: false }) return false;
        return true;
    }

    private protected void ShowState(bool atOnce) => Show(State, atOnce);

    private void Show(ControlState state, bool atOnce)
    {
        if (Node is null) return;
        from = tint;
        to = tints.For(state);
        faded = atOnce || !Running || tints.FadeTime <= 0 ? 1 : 0;
        if (faded >= 1) Tint(to);
        else if (from != to) World.Fades.Add(this);
        if (Target is IRaised raised)
        {
            raised.Sunk = state is ControlState.Pressed or ControlState.Disabled ? raised.Edge : 0;
            Rect.Shift = state == ControlState.Pressed ? new Vector2(0, -raised.Edge) : default;
        }
        StateShown?.Invoke(state);
    }
}
