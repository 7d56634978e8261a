using Gridwise.Rules.Words;
using Gridwise.Rules.WordSearch;

namespace Gridwise.Press.Kinds.WordSearch;

/// <summary>Looks for rude words that a player may notice in a word snake: across and down with any bends, and along the diagonals.</summary>
public sealed class RudeTraces(char[] letters, int side)
{
    private static readonly (int X, int Y)[] diagonals = [(1, 1), (1, -1), (-1, 1), (-1, -1)];

    private static readonly Lazy<Node> start = new(Lay);

    private readonly int[][] around = SnakePath.Around(side);
    private readonly int[] way = new int[2 * RudeWords.All[^1].Length + 1];
    private int first;
    private int last;

    /// <summary>Whether a rude word passes through one of these cells, except for those that are part of a word on the list.</summary>
    public bool AreAt(int[] cells, IReadOnlyList<HiddenWord> words)
    {
        foreach (var cell in cells)
        {
            if (start.Value.On(letters[cell]) is not { } node)
                continue;
            first = last = way.Length / 2;
            way[first] = cell;
            if (Leads(node, words))
                return true;
            foreach (var (x, y) in diagonals)
                if (IsOnDiagonal(node, cell, cell, x, y))
                    return true;
        }
        return false;
    }

    private bool Leads(Node node, IReadOnlyList<HiddenWord> words)
    {
        if (node.IsWord && !words.Any(word => word.Holds(new ArraySegment<int>(way, first, last - first + 1))))
            return true;
        if (node.HasBack)
        {
            foreach (var cell in around[way[first]])
            {
                if (node.Back(letters[cell]) is not { } next || IsOnWay(cell))
                    continue;
                way[--first] = cell;
                if (Leads(next, words))
                    return true;
                first++;
            }
        }
        if (node.HasOn)
        {
            foreach (var cell in around[way[last]])
            {
                if (node.On(letters[cell]) is not { } next || IsOnWay(cell))
                    continue;
                way[++last] = cell;
                if (Leads(next, words))
                    return true;
                last--;
            }
        }
        return false;
    }

    private bool IsOnWay(int cell) => way.AsSpan(first, last - first + 1).Contains(cell);

    private bool IsOnDiagonal(Node node, int from, int to, int x, int y) =>
        node.IsWord
        || node.HasBack && Step(from, -x, -y) is >= 0 and var before && node.Back(letters[before]) is { } longer && IsOnDiagonal(longer, before, to, x, y)
        || node.HasOn && Step(to, x, y) is >= 0 and var behind && node.On(letters[behind]) is { } next && IsOnDiagonal(next, from, behind, x, y);

    /// <summary>The cell at this offset, or -1 if it is outside the board.</summary>
    private int Step(int cell, int x, int y) =>
        cell % side + x is var column && column >= 0 && column < side && cell / side + y is var row && row >= 0 && row < side ? row * side + column : -1;

    /// <summary>Builds a search tree with an entry for each letter of each word: from there the search goes back to the first letter,
    /// and then on to the last.</summary>
    private static Node Lay()
    {
        var root = new Node();
        foreach (var word in RudeWords.AmongLetters)
        {
            for (var met = 0; met < word.Length; met++)
            {
                var node = root.LayOn(word[met]);
                for (var place = met - 1; place >= 0; place--)
                    node = node.LayBack(word[place]);
                for (var place = met + 1; place < word.Length; place++)
                    node = node.LayOn(word[place]);
                node.IsWord = true;
            }
        }
        return root;
    }

    /// <summary>A node of the search tree, with the letters that can come next in both directions.</summary>
    private sealed class Node
    {
        private Node?[]? back,
            on;

        public bool IsWord { get; set; }

        public bool HasBack => back is not null;

        public bool HasOn => on is not null;

        public Node? Back(char letter) => In(back, letter);

        public Node? On(char letter) => In(on, letter);

        public Node LayBack(char letter) => (back ??= new Node?[26])[letter - 'A'] ??= new();

        public Node LayOn(char letter) => (on ??= new Node?[26])[letter - 'A'] ??= new();

        private static Node? In(Node?[]? nodes, char letter) => nodes is not null && (uint)(letter - 'A') < (uint)nodes.Length ? nodes[letter - 'A'] : null;
    }
}
