namespace Gridwise.Save;

/// <summary>Asks which of two saves to keep when their purses can't be brought together.</summary>
public sealed class CloudDataFailedAutoMerge : Component
{
    private static readonly WorldLocal<CloudDataFailedAutoMerge?> Live = new();

    public static CloudDataFailedAutoMerge? instance => Live.Value is { Destroyed: false } live ? live : null;

    protected override void OnCreated() => Live.Value = this;

    public bool IsVisible => false;

    public void Show(GameSaveManager saves) { }
}
