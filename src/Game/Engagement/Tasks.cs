namespace Gridwise.Engagement;

/// <summary>The suggestions for what to play next.</summary>
public sealed partial class Tasks
{
    public bool RemotePuzzleCompleted(PuzzleType type, int id) => false;

    public string GetSaveData() => "";

    public void RestoreSaveData(string text) { }
}
