using System.Collections.Concurrent;
using System.Numerics;

namespace Gridwise.Press.Words;

/// <summary>An index of words by the letters at each position. It stores sets of words as bits.</summary>
public sealed class WordIndex
{
    internal const int Alphabet = 26;
    internal const int Longest = 15;
    private readonly Lazy<Shelf>[] shelves;

    /// <param name="words">The words in capitals, without duplicates.</param>
    public WordIndex(IEnumerable<string> words)
    {
        Words = [.. words];
        var byLength = Enumerable.Range(0, Words.Count).ToLookup(number => Words[number].Length);
        shelves = [.. Enumerable.Range(0, Longest + 1).Select(length => new Lazy<Shelf>(() => new(Words, [.. byLength[length]], length)))];
    }

    public IReadOnlyList<string> Words { get; }

    /// <summary>All words of one length.</summary>
    public IReadOnlyList<string> OfLength(int length) => this[length].Words;

    /// <summary>Finds the words that differ from a word in at most this many positions.</summary>
    /// <param name="others">The letters that are allowed instead at each position.</param>
    public IEnumerable<string> Near(string word, string others, int most)
    {
        var shelf = this[word.Length];
        // For each number of differences, the words with that many in the positions checked so far.
        var sets = new ulong[most + 1][];
        for (var count = 0; count <= most; count++)
            sets[count] = new ulong[shelf.Size];
        shelf.Fill(sets[0]);
        for (var place = 0; place < word.Length; place++)
        {
            var same = shelf.Having(place, word[place] - 'A');
            var other = char.IsAsciiLetterUpper(others[place]) ? shelf.Having(place, others[place] - 'A') : default;
            for (var part = 0; part < shelf.Size; part++)
            {
                var differs = ~same[part] & (other.IsEmpty ? ulong.MaxValue : other[part]);
                for (var count = most; count > 0; count--)
                    sets[count][part] = sets[count][part] & same[part] | sets[count - 1][part] & differs;
                sets[0][part] &= same[part];
            }
        }
        for (var part = 0; part < shelf.Size; part++)
        {
            var near = 0UL;
            foreach (var set in sets)
                near |= set[part];
            for (; near != 0; near &= near - 1)
                yield return shelf.Words[part * 64 + BitOperations.TrailingZeroCount(near)];
        }
    }

    internal Shelf this[int length] => shelves[length].Value;

    /// <summary>A number for the pattern of repeated letters. It is the same for TOOT and NOON.</summary>
    internal static ulong RepeatsOf<T>(ReadOnlySpan<T> word)
        where T : IEquatable<T>
    {
        var repeats = 0UL;
        foreach (var letter in word)
            repeats = repeats << 4 | (uint)word.IndexOf(letter);
        return repeats;
    }

    /// <summary>The words of one length, with a bit set for each combination of position and letter.</summary>
    internal sealed class Shelf
    {
        private readonly ulong[] having;
        private readonly ulong[] with;
        private readonly ConcurrentDictionary<ulong, ulong[]> repeating = [];

        public Shelf(IReadOnlyList<string> words, int[] numbers, int length)
        {
            Numbers = numbers;
            Words = [.. numbers.Select(number => words[number])];
            LettersAt = new uint[numbers.Length * length];
            Letters = new uint[numbers.Length];
            Repeats = new ulong[numbers.Length];
            Size = (numbers.Length + 64 * Vector<ulong>.Count - 1) / (64 * Vector<ulong>.Count) * Vector<ulong>.Count;
            having = new ulong[length * Alphabet * Size];
            with = new ulong[Alphabet * Size];
            for (var word = 0; word < numbers.Length; word++)
            {
                Repeats[word] = RepeatsOf(Words[word].AsSpan());
                for (var place = 0; place < length; place++)
                {
                    var letter = Words[word][place] - 'A';
                    Letters[word] |= LettersAt[word * length + place] = 1u << letter;
                    having[(place * Alphabet + letter) * Size + word / 64] |= 1UL << word;
                    with[letter * Size + word / 64] |= 1UL << word;
                }
            }
        }

        public string[] Words { get; }

        /// <summary>The letters of all words, one after the other, each as a bit: A is 1, B is 2, C is 4.</summary>
        public uint[] LettersAt { get; }

        /// <summary>The pattern of repeated letters in each word.</summary>
        private ulong[] Repeats { get; }

        /// <summary>The letters in each word, as bits.</summary>
        public uint[] Letters { get; }

        /// <summary>The index of each word among all words.</summary>
        public int[] Numbers { get; }

        /// <summary>The number of 64-bit values in a set of these words, rounded up to whole vectors.</summary>
        public int Size { get; }

        /// <summary>The words that contain a letter.</summary>
        public ReadOnlySpan<ulong> With(int letter) => with.AsSpan(letter * Size, Size);

        public ReadOnlySpan<ulong> Having(int place, int letter) => having.AsSpan(RowOf(place, letter), Size);

        /// <summary>The sets for all combinations of position and letter in one array. <see cref="RowOf"/> returns the start of each.</summary>
        public ReadOnlySpan<ulong> Sets => having;

        public int RowOf(int place, int letter) => (place * Alphabet + letter) * Size;

        public void Fill(Span<ulong> set)
        {
            set.Clear();
            set[..(Words.Length / 64)].Fill(ulong.MaxValue);
            if (Words.Length % 64 > 0)
                set[Words.Length / 64] = (1UL << Words.Length) - 1;
        }

        /// <summary>The words with a certain pattern of repeated letters.</summary>
        public ReadOnlySpan<ulong> Repeating(ulong repeats) =>
            repeating.GetOrAdd(
                repeats,
                static (wanted, shelf) =>
                {
                    var set = new ulong[shelf.Size];
                    for (var word = 0; word < shelf.Repeats.Length; word++)
                        if (shelf.Repeats[word] == wanted)
                            set[word / 64] |= 1UL << word;
                    return set;
                },
                this
            );
    }
}
