namespace Gridwise.Press.Words;

/// <summary>Words laid out so that all with a given letter at a given place are found at once.</summary>
public sealed class WordIndex
{
    private const int Alphabet = 26, Longest = 15;
    private readonly Lazy<Shelf>[] shelves;

    /// <param name="words">In capitals, each once.</param>
    public WordIndex(IEnumerable<string> words)
    {
        Words = [.. words];
        var byLength = Enumerable.Range(0, Words.Count).ToLookup(number => Words[number].Length);
        shelves = [.. Enumerable.Range(0, Longest + 1).Select(length => new Lazy<Shelf>(() => new(Words, [.. byLength[length]], length)))];
    }

    public IReadOnlyList<string> Words { get; }

    /// <summary>All words of one length.</summary>
    public IReadOnlyList<string> OfLength(int length) => this[length].Words;

    internal Shelf this[int length] => shelves[length].Value;

    /// <summary>The same number for words like TOOT and NOON, whose letters repeat at the same places.</summary>
    internal static ulong RepeatsOf<T>(ReadOnlySpan<T> word) where T : IEquatable<T>
    {
        var repeats = 0UL;
        foreach (var letter in word) repeats = repeats << 4 | (uint)word.IndexOf(letter);
        return repeats;
    }

    /// <summary>The words of one length, and for each place and letter the set of those that have it there.</summary>
    internal sealed class Shelf
    {
        private readonly ulong[] having, with;

        public Shelf(IReadOnlyList<string> words, int[] numbers, int length)
        {
            Numbers = numbers;
            Words = [.. numbers.Select(number => words[number])];
            LettersAt = new uint[numbers.Length * length];
            Letters = new uint[numbers.Length];
            Repeats = new ulong[numbers.Length];
            Size = (numbers.Length + 63) / 64;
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

        /// <summary>The letters of all words, one after the other, each as a set of one: A is 1, B is 2, C is 4.</summary>
        public uint[] LettersAt { get; }

        /// <summary>Where each word repeats its letters.</summary>
        public ulong[] Repeats { get; }

        /// <summary>The letters of each, as a set.</summary>
        public uint[] Letters { get; }

        /// <summary>Their places among all words of the index.</summary>
        public int[] Numbers { get; }

        /// <summary>How many numbers a set of these words takes.</summary>
        public int Size { get; }

        /// <summary>Those that have a letter anywhere.</summary>
        public ReadOnlySpan<ulong> With(int letter) => with.AsSpan(letter * Size, Size);

        public ReadOnlySpan<ulong> Having(int place, int letter) => having.AsSpan((place * Alphabet + letter) * Size, Size);

        public void Fill(Span<ulong> set)
        {
            set.Fill(ulong.MaxValue);
            if (Words.Length % 64 > 0) set[^1] = (1UL << Words.Length) - 1;
        }
    }
}
