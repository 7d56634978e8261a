using System.Collections;

namespace Gridwise.Engine;

/// <summary>A piece of behaviour that is attached to an object. Override only the steps it needs; the others cost nothing.</summary>
public abstract class Component
{
    private bool enabled = true;

    /// <summary>The object this component belongs to.</summary>
    public Node Node { get; internal set; } = null!;

    public RectTransform Rect => Node.Rect;

    public string Name => Node.Name;

    public static World World => World.Current;

    public static Clock Clock => World.Current.Clock;

    /// <summary>True once the component or its object has been destroyed.</summary>
    public bool Destroyed { get; internal set; }

    /// <summary>Whether the component itself is switched on. Its object may still be inactive.</summary>
    public bool Enabled
    {
        get => enabled;
        set
        {
            if (enabled == value)
                return;
            enabled = value;
            OnSwitched();
            if (Node?.World is { } world)
                world.LifeCycle.Refresh(world, this);
        }
    }

    /// <summary>Whether the component is switched on and its object is active in the world.</summary>
    public bool Running => IsEnabledNow;

    internal bool IsCreated { get; set; }
    internal bool IsEnabledNow { get; set; }
    internal bool IsStarted { get; set; }
    internal bool IsEnding { get; set; }
    internal int StepIndex { get; set; } = -1;
    internal int LivingIndex { get; set; } = -1;
    internal List<Routine>? Routines { get; set; }
    internal bool HasTimers { get; set; }

    /// <summary>Called once, when the object is first active in the world. All fields are set by then.</summary>
    protected internal virtual void OnCreated() { }

    /// <summary>Called each time the component becomes active.</summary>
    protected internal virtual void OnEnabled() { }

    /// <summary>Called once, before the component's first frame.</summary>
    protected internal virtual void OnStarted() { }

    /// <summary>Called in each frame while the component is active.</summary>
    protected internal virtual void OnFrame() { }

    /// <summary>Called each time the component becomes inactive, and before it is destroyed.</summary>
    protected internal virtual void OnDisabled() { }

    /// <summary>Called once when the component is destroyed, if <see cref="OnCreated"/> was called.</summary>
    protected internal virtual void OnDestroyed() { }

    protected internal virtual void OnFocusChanged(bool focused) { }

    protected internal virtual void OnPauseChanged(bool paused) { }

    /// <summary>Called when the game ends, after the focus loss and the pause.</summary>
    protected internal virtual void OnQuit() { }

    /// <summary>Called when the object's size has changed.</summary>
    protected internal virtual void OnResized() { }

    /// <summary>Called when <see cref="Enabled"/> has changed, even if the object is inactive.</summary>
    private protected virtual void OnSwitched() { }

    /// <summary>Starts a routine, and runs it up to its first wait before this returns. It stops when its object is destroyed or made inactive.
    /// An inactive object runs no routine.</summary>
    public Routine Run(IEnumerator steps) => World.Routines.Start(this, steps);

    public static void Stop(Routine? routine) => routine?.Stop();

    public void StopRoutines() => RoutineRunner.StopAll(this);

    /// <summary>Calls an operation periodically. If a timer for this operation is already running, it starts again.</summary>
    public void StartTimer(Action operation, float first, float period) => World.Timers.Start(this, operation, first, period);

    /// <summary>Calls an operation once after a delay.</summary>
    public void CallLater(Action operation, float delay) => World.Timers.Start(this, operation, delay, 0);

    public void StopTimer(Action operation) => World.Timers.Stop(this, operation);

    public T? Get<T>()
        where T : class => Node.Get<T>();

    /// <summary>The object's component of this type. If there is none, it is added.</summary>
    public T GetOrAdd<T>()
        where T : Component, new() => Node.Get<T>() ?? Node.Add<T>();

    /// <summary>Removes only this component from its object.</summary>
    public void Destroy() => Node.Remove(this);

    public override string ToString() => Node is null ? GetType().Name : $"{GetType().Name} on {Node.Path}";
}
