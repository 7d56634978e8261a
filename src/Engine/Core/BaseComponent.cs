namespace Gridwise.Engine;

/// <summary>The base class of services, screens and popups. It records whether the component has started.</summary>
public abstract class BaseComponent : Component
{
    /// <summary>Whether <see cref="OnStarted"/> has run.</summary>
    public bool StartDone { get; set; }

    protected internal override void OnCreated() => StartDone = false;

    protected internal override void OnStarted() => StartDone = true;
}
