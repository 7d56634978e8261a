namespace Gridwise.Ui.Pieces;

/// <summary>Runs one thing as soon as its scene lives.</summary>
public sealed class ShowAtStart : Component
{
    public Action Show { get; set; } = () => { };

    protected override void OnStarted() => Show();
}
