namespace Gridwise.Rules.PictureCross;

/// <summary>A run of filled cells of one colour and the clues it may belong to.</summary>
public sealed class PCmatch(int st, int color)
{
    public int start = st;
    public int number;

    /// <summary>The length of the linked clue, or 0.</summary>
    public int value;

    public int color = color;

    /// <summary>The index of the linked clue, or -1.</summary>
    public int matched = -1;

    public bool terminated_start;
    public bool terminated_end;

    /// <summary>Whether the run is linked to a clue and has its full length.</summary>
    public bool strike;

    public List<int> possibilities = [];

    internal int End => start + number;

    internal bool InInk => color == PictureCrossCell.Ink;

    internal bool Pinned => possibilities.Count == 1;
}
