namespace Gridwise.Ads;

/// <summary>See <see cref="AF"/>.</summary>
public static class AppsFlyerAssistant
{
    public static void RecordPuzzleComplete(PuzzleType puzzleType) { }
}
