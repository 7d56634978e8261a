namespace Gridwise.Scenes.Gallery;

/// <summary>Runs one thing as soon as its scene lives; for the gallery.</summary>
public sealed class ShowAtStart : Component
{
    public Action Show { get; set; } = () => { };

    protected override void OnStarted() => Show();
}
