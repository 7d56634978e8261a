using System.IO.Compression;
using System.Text;

namespace Gridwise.Rules.Words;

/// <summary>The dictionary: English words of 2 to 15 letters in capitals, including inflected forms. It is loaded when first used.</summary>
public static class Lexicon
{
    public const int Longest = 15;
    private static Lazy<Shelves> shelves = OnDemand();

    /// <summary>Frees the memory until the dictionary is used again.</summary>
    public static void Unload() => shelves = OnDemand();

    /// <summary>Whether a word is in the dictionary with this rank or a more common one.</summary>
    public static bool Contains(ReadOnlySpan<char> word, WordRank upTo = WordRank.Rare) => RankOf(word) <= upTo;

    /// <summary>The rank of a word. Null if it isn't in the dictionary.</summary>
    public static WordRank? RankOf(ReadOnlySpan<char> word) =>
        shelves.Value.Ranks.GetAlternateLookup<ReadOnlySpan<char>>().TryGetValue(word, out var rank) ? rank : null;

    /// <summary>All words of this length in alphabetical order.</summary>
    public static IEnumerable<string> OfLength(int length, WordRank upTo = WordRank.Rare) =>
        length is < 0 or > Longest ? []
        : upTo == WordRank.Rare ? shelves.Value.ByLength[length]
        : shelves.Value.ByLength[length].Where(word => shelves.Value.Ranks[word] <= upTo);

    /// <summary>Converts words to the dictionary's file format.
    /// For each word, there is a capital for the number of letters that it shares with the previous word (A for 0, B for 1), then the remaining letters,
    /// and a digit for its rank, except for the first rank.</summary>
    public static void Pack(IEnumerable<KeyValuePair<string, WordRank>> words, Stream file)
    {
        using var writer = new StreamWriter(new BrotliStream(file, CompressionLevel.SmallestSize), Encoding.ASCII);
        var last = "";
        foreach (var (word, rank) in words.OrderBy(word => word.Key, StringComparer.Ordinal))
        {
            var shared = word.AsSpan().CommonPrefixLength(last);
            writer.Write((char)('A' + shared));
            writer.Write(word[shared..].ToLowerInvariant());
            if (rank != WordRank.Everyday)
                writer.Write((int)rank);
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
        for (var length = 0; length <= Longest; length++)
            byLength[length] = [];
        Span<char> letters = stackalloc char[Longest];
        for (var place = 0; place < packed.Length; )
        {
            var length = packed[place++] - 'A';
            while (place < packed.Length && char.IsAsciiLetterLower(packed[place]))
                letters[length++] = char.ToUpperInvariant(packed[place++]);
            var rank = place < packed.Length && char.IsAsciiDigit(packed[place]) ? (WordRank)(packed[place++] - '0') : WordRank.Everyday;
            var word = new string(letters[..length]);
            ranks.Add(word, rank);
            byLength[length].Add(word);
        }
        return new(ranks, byLength);
    }

    private sealed record Shelves(Dictionary<string, WordRank> Ranks, List<string>[] ByLength);
}
