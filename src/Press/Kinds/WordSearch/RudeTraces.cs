using Gridwise.Rules.Words;
using Gridwise.Rules.WordSearch;

namespace Gridwise.Press.Kinds.WordSearch;

/// <summary>Looks for rude words in a snake as a player's eye does: across and down with all bends, and along the diagonals.</summary>
public static class RudeTraces
{
    private static readonly Lazy<Node> start = new(() =>
    {
        var root = new Node();
        foreach (var word in RudeWords.All)
        {
            var node = root;
            foreach (var letter in word) node = node.Next[letter - 'A'] ??= new();
            node.IsWord = true;
        }
        return root;
    });

    /// <summary>Whether any can be read that no word of the list holds.</summary>
    public static bool AreIn(char[] letters, int side, IReadOnlyList<HiddenWord> words)
    {
        var way = new List<int>();
        for (var cell = 0; cell < letters.Length; cell++)
            if (Leads(cell, start.Value) || IsOnDiagonal(cell, 1, 1) || IsOnDiagonal(cell, -1, 1) || IsOnDiagonal(cell, 1, -1) || IsOnDiagonal(cell, -1, -1)) return true;
        return false;

        bool IsOnDiagonal(int cell, int x, int y)
        {
            var node = start.Value;
            for (var (column, row) = (cell % side, cell / side); column >= 0 && row >= 0 && column < side && row < side; column += x, row += y)
            {
                var letter = letters[row * side + column];
                if (!char.IsAsciiLetterUpper(letter) || node.Next[letter - 'A'] is not { } next) return false;
                if (next.IsWord) return true;
                node = next;
            }
            return false;
        }

        bool Leads(int cell, Node from)
        {
            if (!char.IsAsciiLetterUpper(letters[cell]) || from.Next[letters[cell] - 'A'] is not { } node || way.Contains(cell)) return false;
            way.Add(cell);
            var leads = node.IsWord && !words.Any(word => word.Holds(way))
                || cell % side > 0 && Leads(cell - 1, node) || cell % side < side - 1 && Leads(cell + 1, node)
                || cell >= side && Leads(cell - side, node) || cell + side < letters.Length && Leads(cell + side, node);
            way.RemoveAt(way.Count - 1);
            return leads;
        }
    }

    /// <summary>What the letters so far can go on to.</summary>
    private sealed class Node
    {
        public Node?[] Next { get; } = new Node?[26];

        public bool IsWord { get; set; }
    }
}
