namespace Gridwise.Press.Words;

/// <summary>Words laid out so that all with a given letter at a given place are found at once.</summary>
public sealed class WordIndex
{
    private const int Letters = 26, Longest = 15;
    private readonly Shelf[] shelves = new Shelf[Longest + 1];

    /// <param name="words">In capitals; what stands twice is taken once.</param>
    public WordIndex(IEnumerable<string> words)
    {
        var byLength = words.Distinct().ToLookup(word => word.Length);
        for (var length = 0; length <= Longest; length++) shelves[length] = new([.. byLength[length]], length);
    }

    /// <summary>All words of one length, by number.</summary>
    public IReadOnlyList<string> OfLength(int length) => shelves[length].Words;

    internal Shelf this[int length] => shelves[length];

    /// <summary>The words of one length, and for each place and letter the set of those that have it there.</summary>
    internal sealed class Shelf
    {
        private readonly ulong[] having;

        public Shelf(string[] words, int length)
        {
            Words = words;
            Size = (words.Length + 63) / 64;
            having = new ulong[length * Letters * Size];
            for (var word = 0; word < words.Length; word++)
            {
                for (var place = 0; place < length; place++) having[(place * Letters + words[word][place] - 'A') * Size + word / 64] |= 1UL << word;
            }
        }

        public string[] Words { get; }

        /// <summary>How many numbers a set of these words takes.</summary>
        public int Size { get; }

        public ReadOnlySpan<ulong> Having(int place, int letter) => having.AsSpan((place * Letters + letter) * Size, Size);

        public void Fill(Span<ulong> set)
        {
            set.Fill(ulong.MaxValue);
            if (Words.Length % 64 > 0) set[^1] = (1UL << Words.Length) - 1;
        }
    }
}
