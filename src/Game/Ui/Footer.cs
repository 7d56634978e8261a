namespace Gridwise.Ui;

/// <summary>The bar at the foot of the pages.</summary>
public sealed class Footer : Component
{
    private static readonly WorldLocal<Footer?> Live = new();

    public static Footer? instance => Live.Value is { Destroyed: false } live ? live : null;

    protected override void OnCreated() => Live.Value = this;

    public void Show(bool visible) => Node.Active = visible;

    public void ShowActivePuzzle(bool special, PuzzleType type, int puzzleID, PuzzleDifficulty difficulty) { }

    public void RemoveActivePuzzle() { }
}
