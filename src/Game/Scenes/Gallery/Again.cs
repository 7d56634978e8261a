namespace Gridwise.Scenes.Gallery;

/// <summary>Does one thing again and again; for the gallery.</summary>
public sealed class Again : Component
{
    private const float Pause = 2.4f;

    public Action Play { get; set; } = () => { };

    protected override void OnStarted() => StartTimer(() => Play(), 0.1f, Pause);
}
