namespace Gridwise.Player.Save;

/// <summary>Explains to the player why nothing can be written to the disk.</summary>
public static class DiskTrouble
{
    /// <summary>Error codes for a full disk or an exceeded quota.</summary>
    private static readonly int[] Full = [28, 69, 122, unchecked((int)0x80070027), unchecked((int)0x80070070)];

    public static bool IsFull(Exception trouble) => Full.Contains(trouble.HResult);

    public static string Title(Exception trouble) => StringTable.Get(IsFull(trouble) ? "trouble_full" : "trouble_refused");
}
