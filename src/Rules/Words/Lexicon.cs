using System.IO.Compression;
using System.Text;

namespace Gridwise.Rules.Words;

/// <summary>English words of 2 to 15 letters, inflections included, in capitals. Read at the first question.</summary>
public static class Lexicon
{
    public const int Longest = 15;
    private static Lazy<Shelves> shelves = OnDemand();

    /// <summary>Lets go of the words until the next question.</summary>
    public static void PutAway() => shelves = OnDemand();

    /// <summary>True for a word that is known at least as well as this rank says.</summary>
    public static bool Contains(ReadOnlySpan<char> word, WordRank upTo = WordRank.Rare) => RankOf(word) <= upTo;

    /// <summary>Null for what isn't a word.</summary>
    public static WordRank? RankOf(ReadOnlySpan<char> word) =>
        shelves.Value.Ranks.GetAlternateLookup<ReadOnlySpan<char>>().TryGetValue(word, out var rank) ? rank : null;

    /// <summary>All words of a length, in the order of the alphabet.</summary>
    public static IEnumerable<string> OfLength(int length, WordRank upTo = WordRank.Rare) =>
        length is < 0 or > Longest ? [] : upTo == WordRank.Rare ? shelves.Value.ByLength[length] : shelves.Value.ByLength[length].Where(word => shelves.Value.Ranks[word] <= upTo);

    /// <summary>Packs words for <see cref="Lexicon"/>: a capital says how many letters a word shares with the one before it (A none, B one), the rest of it follows, and a digit for its rank unless that is the first.</summary>
    public static void Pack(IEnumerable<KeyValuePair<string, WordRank>> words, Stream file)
    {
        using var writer = new StreamWriter(new BrotliStream(file, CompressionLevel.SmallestSize), Encoding.ASCII);
        var last = "";
        foreach (var (word, rank) in words.OrderBy(word => word.Key, StringComparer.Ordinal))
        {
            var shared = word.AsSpan().CommonPrefixLength(last);
            writer.Write((char)('A' + shared));
            writer.Write(word[shared..].ToLowerInvariant());
            if (rank != WordRank.Everyday) writer.Write((int)rank);
            last = word;
        }
    }

    private static Lazy<Shelves> OnDemand() => new(static () => Read(Resources.Open("words/dictionary.br")));

    private static Shelves Read(Stream file)
    {
        using var reader = new StreamReader(new BrotliStream(file, CompressionMode.Decompress), Encoding.ASCII);
        var packed = reader.ReadToEnd();
        var ranks = new Dictionary<string, WordRank>(120_000, StringComparer.Ordinal);
        var byLength = new List<string>[Longest + 1];
        for (var length = 0; length <= Longest; length++) byLength[length] = [];
        Span<char> letters = stackalloc char[Longest];
        for (var place = 0; place < packed.Length;)
        {
            var length = packed[place++] - 'A';
            while (place < packed.Length && char.IsAsciiLetterLower(packed[place])) letters[length++] = char.ToUpperInvariant(packed[place++]);
            var rank = place < packed.Length && char.IsAsciiDigit(packed[place]) ? (WordRank)(packed[place++] - '0') : WordRank.Everyday;
            var word = new string(letters[..length]);
            ranks.Add(word, rank);
            byLength[length].Add(word);
        }
        return new(ranks, byLength);
    }

    private sealed record Shelves(Dictionary<string, WordRank> Ranks, List<string>[] ByLength);
}
