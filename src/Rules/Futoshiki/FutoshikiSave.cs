using System.Buffers.Binary;

namespace Gridwise.Rules.Futoshiki;

/// <summary>Reads and writes the saved state: a byte per cell, row by row, followed by the bits of the cells that were solved for coins.</summary>
public static class FutoshikiSave
{
    /// <summary>Marks a cell whose digits are pencil marks. Digit 1 is the lowest bit.</summary>
    public const byte Pencil = 128;

    /// <summary>The bits of all digits.</summary>
    public const byte AnyDigit = 127;

    public static byte[] Write(ReadOnlySpan<byte> player, ulong solved)
    {
        var save = new byte[player.Length + sizeof(ulong)];
        player.CopyTo(save);
        BinaryPrimitives.WriteUInt64LittleEndian(save.AsSpan(player.Length), solved);
        return save;
    }

    /// <summary>Reads a saved state. Older saves don't have the solved cells, which then don't change.
    /// If the length or a digit is invalid, nothing is read and the result is false.</summary>
    public static bool TryRead(ReadOnlySpan<byte> save, int side, Span<byte> player, ref ulong solved)
    {
        if (save.Length != player.Length && save.Length != player.Length + sizeof(ulong))
            return false;
        foreach (var cell in save[..player.Length])
            if ((cell & AnyDigit) >> side != 0)
                return false;
        save[..player.Length].CopyTo(player);
        if (save.Length > player.Length)
            solved = BinaryPrimitives.ReadUInt64LittleEndian(save[player.Length..]);
        return true;
    }
}
