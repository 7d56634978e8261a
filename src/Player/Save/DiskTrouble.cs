namespace Gridwise.Player.Save;

/// <summary>Says in the player's words why nothing can be kept on the disk.</summary>
public static class DiskTrouble
{
    /// <summary>What systems answer when the disk, or the player's share of it, is full.</summary>
    private static readonly int[] Full = [28, 69, 122, unchecked((int)0x80070027), unchecked((int)0x80070070)];

    public static bool IsFull(Exception trouble) => Full.Contains(trouble.HResult);

    public static string Title(Exception trouble) => StringTable.Get(IsFull(trouble) ? "trouble_full" : "trouble_refused");
}
