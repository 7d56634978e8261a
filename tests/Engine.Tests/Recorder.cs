namespace Gridwise.Engine.Tests;

/// <summary>Records each of its callbacks with the name of its object.</summary>
public sealed class Recorder : Component
{
    public required List<string> Notes { get; init; }

    /// <summary>Called during each callback with the callback's name.</summary>
    public Action<string>? During { get; init; }

    /// <summary>Whether to record the callbacks of each frame, too.</summary>
    public bool Frames { get; init; } = true;

    protected internal override void OnCreated() => Note("created");

    protected internal override void OnEnabled() => Note("enabled");

    protected internal override void OnStarted() => Note("started");

    protected internal override void OnDisabled() => Note("disabled");

    protected internal override void OnDestroyed() => Note("destroyed");

    protected internal override void OnFocusChanged(bool focused) => Note(focused ? "focus" : "focus lost");

    protected internal override void OnPauseChanged(bool paused) => Note(paused ? "pause" : "resume");

    protected internal override void OnQuit() => Note("quit");

    protected internal override void OnFrame()
    {
        if (Frames)
            Note("frame");
    }

    private void Note(string step)
    {
        Notes.Add($"{Name} {step}");
        During?.Invoke(step);
    }
}
