namespace Gridwise.Rules.PicCross;

/// <summary>A run of filled cells and the clues it may belong to.</summary>
public sealed class PCmatch(int st)
{
    public int start = st;
    public int number;

    /// <summary>The length asked for by the clue it is pinned to, or 0.</summary>
    public int value;

    /// <summary>The clue it is pinned to, or -1.</summary>
    public int matched = -1;

    public bool terminated_start;
    public bool terminated_end;

    /// <summary>Pinned, and as long as its clue asks.</summary>
    public bool strike;

    public bool canLinkPrevious;
    public bool canLinkNext;
    public List<int> possibilities = [];

    internal int End => start + number;

    internal bool Pinned => possibilities.Count == 1;
}
