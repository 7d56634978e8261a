namespace Gridwise.Scenes.Gallery;

/// <summary>Repeats an action, for the gallery.</summary>
public sealed class Repeater : Component
{
    private const float Pause = 2.4f;

    public Action Play { get; set; } = () => { };

    protected override void OnStarted() => StartTimer(() => Play(), 0.1f, Pause);
}
