namespace Gridwise.Engine;

/// <summary>The base of services, screens and popups: it knows whether it has started.</summary>
public abstract class BaseComponent : Component
{
    /// <summary>True once the start step has run.</summary>
    public bool StartDone { get; set; }

    protected internal override void OnCreated() => StartDone = false;

    protected internal override void OnStarted() => StartDone = true;
}
