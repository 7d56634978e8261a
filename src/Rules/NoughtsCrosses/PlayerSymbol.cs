namespace Gridwise.Rules.NoughtsCrosses;

/// <summary>The byte that holds what the player has in one cell of noughts and crosses; a save is these bytes row by row.</summary>
public static class PlayerSymbol
{
    /// <summary>The symbols, found under <see cref="Symbol"/>.</summary>
    public const byte O = 0, X = 1, Blank = 2;

    /// <summary>The bits that hold the symbol.</summary>
    public const byte Symbol = 15;

    /// <summary>Placed by the paid helper and locked.</summary>
    public const byte HumanFixed = 64;

    /// <summary>Filled in by the chosen difficulty; shown as printed.</summary>
    public const byte Fixed = 128;

    /// <summary>The symbol that solves a cell.</summary>
    public static byte Solving(byte cell) => (cell & NoughtsContent.O) != 0 ? O : X;

    /// <summary>The player's bytes before the first move: blank, and 0 where a symbol is printed.</summary>
    public static byte[] Start(ReadOnlySpan<byte> cells)
    {
        var player = new byte[cells.Length];
        for (var cell = 0; cell < player.Length; cell++) player[cell] = NoughtsContent.IsGiven(cells[cell]) ? (byte)0 : Blank;
        return player;
    }

    /// <summary>Reads a save. One of another length or with an unknown symbol is damaged: then nothing is read and the answer is false.</summary>
    public static bool TryRead(ReadOnlySpan<byte> save, Span<byte> player)
    {
        if (save.Length != player.Length) return false;
        foreach (var saved in save)
        {
            if ((saved & Symbol) > Blank) return false;
        }
        save.CopyTo(player);
        return true;
    }
}
