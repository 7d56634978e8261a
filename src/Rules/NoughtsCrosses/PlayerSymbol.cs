namespace Gridwise.Rules.NoughtsCrosses;

/// <summary>The byte for the player's entry in one cell. A save consists of these bytes, row by row.</summary>
public static class PlayerSymbol
{
    /// <summary>The symbols, stored in the bits of <see cref="Symbol"/>.</summary>
    public const byte O = 0;
    public const byte X = 1;
    public const byte Blank = 2;

    /// <summary>The bits that contain the symbol.</summary>
    public const byte Symbol = 15;

    /// <summary>Marks a cell that was solved by the paid helper, and is locked.</summary>
    public const byte HumanFixed = 64;

    /// <summary>Marks a cell that was revealed at the chosen difficulty. It looks like a given one.</summary>
    public const byte Fixed = 128;

    /// <summary>The symbol that is the solution of a cell.</summary>
    public static byte Solving(byte cell) => (cell & NoughtsContent.O) != 0 ? O : X;

    /// <summary>The player's board before the first move: blank, but 0 where a symbol is given.</summary>
    public static byte[] Start(ReadOnlySpan<byte> cells)
    {
        var player = new byte[cells.Length];
        for (var cell = 0; cell < player.Length; cell++)
            player[cell] = NoughtsContent.IsGiven(cells[cell]) ? (byte)0 : Blank;
        return player;
    }

    /// <summary>Reads a saved board. If the length or a symbol is invalid, nothing is read and the result is false.</summary>
    public static bool TryRead(ReadOnlySpan<byte> save, Span<byte> player)
    {
        if (save.Length != player.Length)
            return false;
        foreach (var saved in save)
        {
            if ((saved & Symbol) > Blank)
                return false;
        }
        save.CopyTo(player);
        return true;
    }
}
