namespace Gridwise.Press.Kinds.WordSearch;

/// <summary>Traces words through a square of letters as a player could, by steps across and down.</summary>
public sealed class TraceSearch(char[] letters, int side)
{
    private readonly int[][] around = SnakePath.Around(side);
    private readonly bool[] onWay = new bool[letters.Length];
    private readonly bool[] own = new bool[letters.Length];

    /// <summary>Whether a word can be traced over any other cells than its own.</summary>
    public bool FindsElsewhere(string word, int[] cells)
    {
        foreach (var cell in cells)
            own[cell] = true;
        var finds = false;
        for (var cell = Next(0); cell >= 0 && !finds; cell = Next(cell + 1))
            finds = Leads(word, cell, 0, true);
        foreach (var cell in cells)
            own[cell] = false;
        return finds;

        int Next(int from) => letters.AsSpan(from).IndexOf(word[0]) is >= 0 and var further ? from + further : -1;
    }

    private bool Leads(string word, int cell, int at, bool isOwn)
    {
        isOwn &= own[cell];
        if (++at == word.Length)
            return !isOwn;
        onWay[cell] = true;
        var leads = false;
        foreach (var next in around[cell])
        {
            if (letters[next] != word[at] || onWay[next] || !Leads(word, next, at, isOwn))
                continue;
            leads = true;
            break;
        }
        onWay[cell] = false;
        return leads;
    }
}
