namespace Gridwise.Press.Kinds.WordSearch;

/// <summary>Traces words through a square of letters as a player could, step by step across or down.</summary>
public sealed class TraceSearch(char[] letters, int side)
{
    private readonly bool[] onWay = new bool[letters.Length], own = new bool[letters.Length];

    /// <summary>Whether a word can be traced over any cells but its own.</summary>
    public bool FindsElsewhere(string word, int[] cells)
    {
        foreach (var cell in cells) own[cell] = true;
        var finds = false;
        for (var cell = 0; cell < letters.Length && !finds; cell++) finds = letters[cell] == word[0] && Leads(cell, 0, true);
        foreach (var cell in cells) own[cell] = false;
        return finds;

        bool Leads(int cell, int at, bool isOwn)
        {
            if (letters[cell] != word[at] || onWay[cell]) return false;
            isOwn &= own[cell];
            if (at == word.Length - 1) return !isOwn;
            onWay[cell] = true;
            var leads = cell % side > 0 && Leads(cell - 1, at + 1, isOwn) || cell % side < side - 1 && Leads(cell + 1, at + 1, isOwn)
                || cell >= side && Leads(cell - side, at + 1, isOwn) || cell + side < letters.Length && Leads(cell + side, at + 1, isOwn);
            onWay[cell] = false;
            return leads;
        }
    }
}
