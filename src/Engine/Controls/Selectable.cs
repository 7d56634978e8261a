using System.Numerics;

namespace Gridwise.Engine;

/// <summary>The base class of all controls. It tracks the control's state, and shows it by a tint and by pushing in the lower edge.</summary>
public class Selectable : Component, IPointerDown, IPointerUp, IPointerEnter, IPointerExit, IFocusChanged
{
    private bool interactable = true;
    private bool chosen;
    private Tints tints = Tints.Default;
    private Graphic? target;
    private Color tint = Color.White;
    private Color from;
    private Color to = Color.White;
    private float faded = 1;

    /// <summary>The graphic that shows the state. By default, the first one of the same object.</summary>
    public Graphic? Target
    {
        get => target ??= Node?.Get<Graphic>();
        set
        {
            target = value;
            ShowState(true);
        }
    }

    /// <summary>If set, a tint's opacity is applied to this group, so that the label fades together with the background.</summary>
    public CanvasGroup? FadedGroup { get; set; }

    public Tints Tints
    {
        get => tints;
        set
        {
            if (tints == value)
                return;
            tints = value;
            ShowState(false);
        }
    }

    /// <summary>Whether the control reacts. If not, it still receives pointer events, so that nothing behind it is pressed.</summary>
    public bool Interactable
    {
        get => interactable;
        set
        {
            if (interactable == value)
                return;
            interactable = value;
            if (!value)
                Held = false;
            ShowState(false);
        }
    }

    /// <summary>Whether this is the selected one of several controls.</summary>
    public bool Chosen
    {
        get => chosen;
        set
        {
            if (chosen == value)
                return;
            chosen = value;
            ShowState(false);
        }
    }

    /// <summary>Whether Tab can move the focus here.</summary>
    public bool TakesFocus { get; set; } = true;

    /// <summary>Whether Enter presses this control while no other has the focus. Set it for the action that most players want next.</summary>
    public bool AnswersEnter { get; set; }

    /// <summary>Whether a pointer is pressing the control.</summary>
    public bool Held { get; private set; }

    /// <summary>Whether a pointer is over the control.</summary>
    public bool Hovered { get; private set; }

    public bool Focused { get; private set; }

    /// <summary>Whether the control is active and enabled, and no group above it blocks input. Blocking by a group doesn't change its look.</summary>
    public bool CanReact => Running && interactable && GroupsAllow();

    internal bool CanFocus => TakesFocus && CanReact && World.Pointers.IsReachable(Node);

    public ControlState State =>
        !interactable ? ControlState.Disabled
        : Held && Hovered ? ControlState.Pressed
        : chosen ? ControlState.Chosen
        : Hovered ? ControlState.Highlighted
        : ControlState.Normal;

    /// <summary>Raised when the control's look changes, for parts that show the state in their own way.</summary>
    public event Action<ControlState>? StateShown;

    public virtual void OnPointerDown(PointerEvent pointer)
    {
        if (!CanReact)
            return;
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

    /// <summary>Shows the pressed look for a moment, as when a key has pressed the control.</summary>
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

    /// <summary>Advances the change of tint by one frame. False when it has finished.</summary>
    internal bool Fade(float seconds)
    {
        faded = tints.FadeTime <= 0 ? 1 : Math.Min(1, faded + seconds / tints.FadeTime);
        if (faded > 0.999f)
            faded = 1;
        Tint(faded < 1 ? Color.Lerp(from, to, faded) : to);
        return faded < 1;
    }

    private void Tint(Color color)
    {
        tint = color;
        if (FadedGroup is { } group)
            group.Alpha = color.A;
        if (Target is { } graphic)
            graphic.Tint = FadedGroup is null ? color : color.Fade(1);
    }

    private void EndFlash() => ShowState(false);

    private bool GroupsAllow()
    {
        for (var node = Node; node is not null; node = node.Parent)
            if (node.Get<CanvasGroup>() is { Enabled: true, Interactable: false })
                return false;
        return true;
    }

    private protected void ShowState(bool atOnce) => Show(State, atOnce);

    private void Show(ControlState state, bool atOnce)
    {
        if (Node is null)
            return;
        from = tint;
        to = tints.For(state);
        faded = atOnce || !Running || tints.FadeTime <= 0 ? 1 : 0;
        if (faded >= 1)
            Tint(to);
        else if (from != to)
            World.Fades.Add(this);
        if (Target is IRaised raised)
        {
            raised.Sunk = state is ControlState.Pressed or ControlState.Disabled ? raised.Edge : 0;
            Rect.Shift = state == ControlState.Pressed ? new Vector2(0, -raised.Edge) : default;
        }
        StateShown?.Invoke(state);
    }
}
