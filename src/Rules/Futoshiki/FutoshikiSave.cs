using System.Buffers.Binary;

namespace Gridwise.Rules.Futoshiki;

/// <summary>The saved state of a Futoshiki: a byte for each cell, row by row, then the set of cells that were solved for coins.</summary>
public static class FutoshikiSave
{
    /// <summary>The digits of a cell's byte are pencil marks. Digit 1 is the lowest bit.</summary>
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

    /// <summary>Reads a save; one without the set leaves it as it is. A save of another length or with digits that the board doesn't have is damaged: then nothing is read and the answer is false.</summary>
    public static bool TryRead(ReadOnlySpan<byte> save, int side, Span<byte> player, ref ulong solved)
    {
        if (save.Length != player.Length && save.Length != player.Length + sizeof(ulong)) return false;
        foreach (var cell in save[..player.Length])
            if ((cell & AnyDigit) >> side != 0) return false;
        save[..player.Length].CopyTo(player);
        if (save.Length > player.Length) solved = BinaryPrimitives.ReadUInt64LittleEndian(save[player.Length..]);
        return true;
    }
}
