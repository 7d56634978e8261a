namespace Gridwise.Ui.Pieces;

/// <summary>Calls a function when its scene starts.</summary>
public sealed class ShowAtStart : Component
{
    public Action Show { get; set; } = () => { };

    protected override void OnStarted() => Show();
}
