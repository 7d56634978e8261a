using System.Collections;

namespace Gridwise.Engine;

/// <summary>A piece of behaviour on an object. Override the steps it needs; those it doesn't override cost nothing.</summary>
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

    /// <summary>The component's own switch, apart from whether its object is active.</summary>
    public bool Enabled
    {
        get => enabled;
        set
        {
            if (enabled == value) return;
            enabled = value;
            OnSwitched();
            if (Node?.World is { } world) world.LifeCycle.Refresh(world, this);
        }
    }

    /// <summary>True while the component is switched on and its object is active in a living tree.</summary>
    public bool Running => IsEnabledNow;

    internal bool IsCreated { get; set; }
    internal bool IsEnabledNow { get; set; }
    internal bool IsStarted { get; set; }
    internal bool IsEnding { get; set; }
    internal int StepIndex { get; set; } = -1;
    internal int LivingIndex { get; set; } = -1;
    internal List<Routine>? Routines { get; set; }
    internal bool HasTimers { get; set; }

    /// <summary>Once, when the object is first active in the world; all fields are set by then.</summary>
    protected internal virtual void OnCreated() { }

    /// <summary>Each time the component comes to life.</summary>
    protected internal virtual void OnEnabled() { }

    /// <summary>Once, before its first frame.</summary>
    protected internal virtual void OnStarted() { }

    /// <summary>Each frame while alive.</summary>
    protected internal virtual void OnFrame() { }

    /// <summary>Each time the component goes to sleep, and before it is destroyed.</summary>
    protected internal virtual void OnDisabled() { }

    /// <summary>Once, at the end, if it was ever created.</summary>
    protected internal virtual void OnDestroyed() { }

    protected internal virtual void OnFocusChanged(bool focused) { }

    protected internal virtual void OnPauseChanged(bool paused) { }

    /// <summary>The game ends; focus lost and pause were told before.</summary>
    protected internal virtual void OnQuit() { }

    /// <summary>The object's size has changed.</summary>
    protected internal virtual void OnResized() { }

    /// <summary>The component's own switch was turned, alive or not.</summary>
    private protected virtual void OnSwitched() { }

    /// <summary>Starts a routine; its first actions run before this returns. It stops with its object. An inactive object runs none.</summary>
    public Routine Run(IEnumerator steps) => World.Routines.Start(this, steps);

    public static void Stop(Routine? routine) => routine?.Stop();

    public void StopRoutines() => RoutineRunner.StopAll(this);

    /// <summary>Calls an operation again and again; a timer of this operation that runs already starts anew.</summary>
    public void StartTimer(Action operation, float first, float period) => World.Timers.Start(this, operation, first, period);

    /// <summary>Calls an operation once, later.</summary>
    public void CallLater(Action operation, float delay) => World.Timers.Start(this, operation, delay, 0);

    public void StopTimer(Action operation) => World.Timers.Stop(this, operation);

    public T? Get<T>() where T : class => Node.Get<T>();

    /// <summary>The object's component of this type, added if it has none.</summary>
    public T GetOrAdd<T>() where T : Component, new() => Node.Get<T>() ?? Node.Add<T>();

    /// <summary>Removes this component alone from its object.</summary>
    public void Destroy() => Node.Remove(this);

    public override string ToString() => Node is null ? GetType().Name : $"{GetType().Name} on {Node.Path}";
}
