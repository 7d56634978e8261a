using System.Numerics;
using System.Runtime.InteropServices;
using Gridwise.Rules;
using Gridwise.Rules.Words;

namespace Gridwise.Press.Words;

/// <summary>Fills a grid with crossing words, or counts the ways to do so.
/// It uses backtracking with constraint propagation: whenever a cell loses letters, the words of its runs are filtered, and the other way round.</summary>
public sealed class WordWeave
{
    /// <summary>All letters of the alphabet, as bits.</summary>
    public const uint AnyLetter = (1 << 26) - 1;

    /// <summary>The letters in the order in which they are placed, starting with the hardest.</summary>
    private const string ByRarity = "QZJXVWKFYBGPHMDCULNOTSRIAE";

    /// <summary>A score that outweighs everything else about a word.</summary>
    private const int Sure = 1 << 20;

    /// <summary>Up to this number of words, checking each one is faster than checking each letter.</summary>
    private const int Few = 64;

    /// <summary>The maximum number of attempts at filling a grid. After that, it is faster to try another grid.</summary>
    private const int MostTries = 30;

    private static readonly int[] OneOfEach = [.. Enumerable.Repeat(1, 26)];

    private readonly IReadOnlyList<WordRun> runs;
    private readonly int[][] cellsOf;
    private readonly WordIndex.Shelf[] shelves;
    private readonly int[] starts;
    private readonly int[] supports;
    private readonly (int Run, int Place)[][] through;
    private readonly int[]? costs;
    private readonly int most;
    private readonly Queue<int> changed = [];
    private readonly bool[] isWaiting;
    private State? empty;

    /// <param name="costs">The cost of each word in the index; 0 for the best.</param>
    /// <param name="most">The maximum cost. Words above it aren't used.</param>
    public WordWeave(WordIndex index, IReadOnlyList<WordRun> runs, int cells, int[]? costs = null, int most = int.MaxValue)
    {
        (this.runs, this.costs, this.most) = (runs, costs, most);
        cellsOf = new int[runs.Count][];
        shelves = new WordIndex.Shelf[runs.Count];
        starts = new int[runs.Count + 1];
        isWaiting = new bool[runs.Count];
        var places = new int[cells];
        for (var run = 0; run < runs.Count; run++)
        {
            cellsOf[run] = [.. runs[run].Cells];
            shelves[run] = index[cellsOf[run].Length];
            starts[run + 1] = starts[run] + shelves[run].Size;
            foreach (var cell in cellsOf[run])
                places[cell]++;
        }
        supports = new int[runs.Count * WordIndex.Longest * WordIndex.Alphabet];
        through = new (int, int)[cells][];
        for (var cell = 0; cell < cells; cell++)
            through[cell] = places[cell] == 0 ? [] : new (int, int)[places[cell]];
        for (var run = runs.Count - 1; run >= 0; run--)
        for (var place = cellsOf[run].Length - 1; place >= 0; place--)
            through[cellsOf[run][place]][--places[cellsOf[run][place]]] = (run, place);
    }

    /// <summary>Returns a different word for each run, as indexes into the word list; null if none was found within the maximum number of attempts.</summary>
    /// <param name="sought">Letters that should be somewhere in the grid, as bits.</param>
    public int[]? Fill(SeededRandom random, uint sought = 0)
    {
        var tries = MostTries;
        empty ??= Begin(_ => AnyLetter, wordsDiffer: true);
        if (empty is null)
            return null;
        var state = empty.Blank();
        Copy(empty, state);
        return Fill(state, random, sought, ref tries) is { } full ? [.. runs.Select((_, run) => shelves[run].Numbers[FirstWord(full, run)])] : null;
    }

    /// <summary>Counts the ways to fill the runs with words, up to the limit.</summary>
    /// <param name="letters">Returns the possible letters of each cell as bits: A is 1, B is 2, C is 4.</param>
    /// <param name="isCode">Whether all cells must have different letters, as in a codeword, where one cell stands for all with the same number.</param>
    public int Count(Func<int, uint> letters, int limit = 2, bool isCode = false)
    {
        var tries = int.MaxValue;
        return Begin(letters, isCode: isCode, supply: isCode ? OneOfEach : null) is { } state ? Count(state, limit, ref tries) : 0;
    }

    /// <summary>Finds up to two ways to fill the runs. Returns the letter of each cell; null if it takes too many attempts.</summary>
    /// <param name="letters">Returns the possible letters of each cell.</param>
    /// <param name="supply">The maximum number of cells for each letter of the alphabet.</param>
    public IReadOnlyList<uint[]>? FindTwo(Func<int, uint> letters, int[] supply, int tries)
    {
        var found = new List<uint[]>();
        if (Begin(letters, supply: supply) is { } state)
            Count(state, 2, ref tries, found);
        return tries < 0 ? null : found;
    }

    private State? Begin(Func<int, uint> letters, bool wordsDiffer = false, bool isCode = false, int[]? supply = null)
    {
        var state = new State(new ulong[starts[^1]], new uint[through.Length], new Extent[runs.Count], wordsDiffer, supply);
        for (var run = 0; run < runs.Count; run++)
        {
            var words = AllWords(state, run);
            shelves[run].Fill(words);
            state.Extents[run] = new(0, words.Length, 0);
            if (wordsDiffer)
                LeaveOut(words, run);
            // Only keep words whose repeated letters match the repeated cells of the run.
            if (isCode)
                Keep(words, shelves[run].Repeating(WordIndex.RepeatsOf<int>(cellsOf[run])));
            Await(run);
        }
        Array.Fill(state.Letters, AnyLetter);
        for (var cell = 0; cell < through.Length; cell++)
        {
            if (through[cell].Length == 0 || Narrow(state, cell, letters(cell)))
                continue;
            GiveUp();
            return null;
        }
        return Spread(state) ? state : null;
    }

    private State? Fill(State state, SeededRandom random, uint sought, ref int tries)
    {
        foreach (var letters in state.Letters)
        {
            if (BitOperations.IsPow2(letters))
                sought &= ~letters;
        }
        var (run, rarest) = FindPlaceFor(state, sought, random);
        if (run < 0)
            run = Tightest(state);
        if (run < 0)
            return state;
        var shelf = shelves[run];
        var next = state.Blank();
        while (tries-- > 0)
        {
            var (best, word) = (int.MaxValue, -1);
            var words = AllWords(state, run);
            for (var part = state.Extents[run].From; part < state.Extents[run].To; part++)
            {
                for (var left = words[part]; left != 0; left &= left - 1)
                {
                    var candidate = part * 64 + BitOperations.TrailingZeroCount(left);
                    var rank = (costs?[shelf.Numbers[candidate]] ?? 0) * 16 + random.Next(64) - 32 * BitOperations.PopCount(shelf.Letters[candidate] & sought);
                    if ((shelf.Letters[candidate] & rarest) != 0)
                        rank -= Sure;
                    if (rank < best)
                        (best, word) = (rank, candidate);
                }
            }
            if (word < 0)
                return null;
            Copy(state, next);
            if (Choose(next, run, word) && Fill(next, random, sought, ref tries) is { } full)
                return full;
            words[word / 64] &= ~(1UL << word);
            state.Extents[run].Count--;
        }
        return null;
    }

    /// <summary>Finds a run for the rarest of the wanted letters. -1 if there is none for any of them.</summary>
    private (int Run, uint Letter) FindPlaceFor(State state, uint sought, SeededRandom random)
    {
        foreach (var letter in ByRarity)
        {
            if ((sought >> letter - 'A' & 1) == 0)
                continue;
            var from = random.Next(runs.Count);
            for (var i = 0; i < runs.Count; i++)
            {
                var run = (from + i) % runs.Count;
                var extent = state.Extents[run];
                if (FindCommon(AllWords(state, run), shelves[run].With(letter - 'A'), extent.From, extent.To) >= 0)
                    return (run, 1u << letter - 'A');
            }
        }
        return (-1, 0);
    }

    private int Count(State state, int limit, ref int tries, List<uint[]>? found = null)
    {
        var run = Tightest(state);
        if (run < 0)
        {
            found?.Add([.. state.Letters]);
            return 1;
        }
        var count = 0;
        var words = AllWords(state, run);
        var next = state.Blank();
        for (var part = state.Extents[run].From; part < state.Extents[run].To; part++)
        {
            for (var left = words[part]; left != 0; left &= left - 1)
            {
                if (--tries < 0)
                    return limit;
                Copy(state, next);
                if (Choose(next, run, part * 64 + BitOperations.TrailingZeroCount(left)))
                    count += Count(next, limit - count, ref tries, found);
                if (count >= limit)
                    return count;
            }
        }
        return count;
    }

    private bool Choose(State state, int run, int word)
    {
        var words = AllWords(state, run);
        words[state.Extents[run].From..state.Extents[run].To].Clear();
        words[word / 64] = 1UL << word;
        Await(run);
        return Spread(state);
    }

    /// <summary>Removes all other letters from a cell, and the words with these letters from the cell's runs. These runs are queued for checking.</summary>
    private bool Narrow(State state, int cell, uint letters)
    {
        var gone = state.Letters[cell] & ~letters;
        if (gone == 0)
            return true;
        if ((state.Letters[cell] &= letters) == 0)
            return false;
        if (state.Supply is not null && BitOperations.IsPow2(state.Letters[cell]) && !TakeFromSupply(state, state.Letters[cell]))
            return false;
        foreach (var (run, place) in through[cell])
        {
            if (Keep(state, run, place, state.Letters[cell], gone))
                Await(run);
        }
        return true;
    }

    private void Await(int run)
    {
        if (isWaiting[run])
            return;
        isWaiting[run] = true;
        changed.Enqueue(run);
    }

    /// <summary>Keeps only the words with one of these letters at a position. True if that has removed any.</summary>
    private bool Keep(State state, int run, int place, uint letters, uint gone)
    {
        // Use the shorter of the two lists of letters.
        var byRest = BitOperations.PopCount(letters) < BitOperations.PopCount(gone);
        var (shelf, count) = (shelves[run], 0);
        Span<int> rows = stackalloc int[WordIndex.Alphabet];
        for (var left = byRest ? letters : gone; left != 0; left &= left - 1)
            rows[count++] = shelf.RowOf(place, BitOperations.TrailingZeroCount(left));
        rows = rows[..count];
        ref var words = ref MemoryMarshal.GetReference(AllWords(state, run));
        ref var sets = ref MemoryMarshal.GetReference(shelf.Sets);
        var turn = byRest ? Vector<ulong>.Zero : Vector<ulong>.AllBitsSet;
        var gones = Vector<ulong>.Zero;
        for (var part = state.Extents[run].From; part < state.Extents[run].To; part += Vector<ulong>.Count)
        {
            var before = Vector.LoadUnsafe(ref words, (nuint)part);
            if (before == Vector<ulong>.Zero)
                continue;
            var found = Vector<ulong>.Zero;
            foreach (var row in rows)
                found |= Vector.LoadUnsafe(ref sets, (nuint)(row + part));
            var kept = before & (found ^ turn);
            gones |= before ^ kept;
            kept.StoreUnsafe(ref words, (nuint)part);
        }
        return gones != Vector<ulong>.Zero;
    }

    private static void Keep(Span<ulong> words, ReadOnlySpan<ulong> kept)
    {
        for (var part = 0; part < words.Length; part++)
            words[part] &= kept[part];
    }

    /// <summary>Propagates all changes. False if a run has no words left.</summary>
    private bool Spread(State state)
    {
        while (changed.TryDequeue(out var run))
        {
            isWaiting[run] = false;
            if (!Spread(state, run))
                return GiveUp();
        }
        return true;
    }

    private bool GiveUp()
    {
        while (changed.TryDequeue(out var run))
            isWaiting[run] = false;
        return false;
    }

    /// <summary>Removes letters from a run's cells if none of its words has them there.</summary>
    private bool Spread(State state, int run)
    {
        ref var extent = ref state.Extents[run];
        var words = AllWords(state, run);
        extent.Measure(words);
        if (extent.Count == 0)
            return false;
        var (cells, shelf) = (cellsOf[run], shelves[run]);
        Span<uint> letters = stackalloc uint[cells.Length];
        if (extent.Count <= Few)
        {
            letters.Clear();
            var all = shelf.LettersAt;
            for (var part = extent.From; part < extent.To; part++)
            {
                for (var left = words[part]; left != 0; left &= left - 1)
                {
                    var word = all.AsSpan((part * 64 + BitOperations.TrailingZeroCount(left)) * letters.Length, letters.Length);
                    for (var place = 0; place < letters.Length; place++)
                        letters[place] |= word[place];
                }
            }
        }
        else
        {
            for (var place = 0; place < letters.Length; place++)
            {
                letters[place] = state.Letters[cells[place]];
                for (var left = letters[place]; left != 0; left &= left - 1)
                {
                    // First check the word that had this letter the last time, as it is usually still possible.
                    var letter = BitOperations.TrailingZeroCount(left);
                    ref var support = ref supports[(run * WordIndex.Longest + place) * WordIndex.Alphabet + letter];
                    var row = shelf.RowOf(place, letter);
                    if (support >= extent.From && support < extent.To && (words[support] & shelf.Sets[row + support]) != 0)
                        continue;
                    var found = FindCommon(words, shelf.Sets.Slice(row, shelf.Size), extent.From, extent.To);
                    if (found < 0)
                        letters[place] &= ~(1u << letter);
                    else
                        support = found;
                }
            }
        }
        for (var place = 0; place < letters.Length; place++)
        {
            if (!Narrow(state, cells[place], letters[place]))
                return false;
        }
        if (extent.Count == 1 && state.WordsDiffer)
            Spend(state, run);
        return true;
    }

    /// <summary>If all cells that may have a letter are known, removes it from all others. False if there are too many of them.</summary>
    private bool TakeFromSupply(State state, uint letter)
    {
        var left = state.Supply![BitOperations.TrailingZeroCount(letter)];
        foreach (var letters in state.Letters)
        {
            if (letters == letter)
                left--;
        }
        if (left != 0)
            return left > 0;
        for (var other = 0; other < through.Length; other++)
        {
            if (state.Letters[other] != letter && !Narrow(state, other, ~letter & AnyLetter))
                return false;
        }
        return true;
    }

    private void LeaveOut(Span<ulong> words, int run)
    {
        if (costs is null || most == int.MaxValue)
            return;
        var numbers = shelves[run].Numbers;
        for (var word = 0; word < numbers.Length; word++)
        {
            if (costs[numbers[word]] > most)
                words[word / 64] &= ~(1UL << word);
        }
    }

    /// <summary>Removes the word of a run with only one left from all other runs.</summary>
    private void Spend(State state, int run)
    {
        var word = FirstWord(state, run);
        for (var other = 0; other < shelves.Length; other++)
        {
            if (other == run || shelves[other] != shelves[run])
                continue;
            ref var part = ref AllWords(state, other)[word / 64];
            if (word / 64 < state.Extents[other].From || word / 64 >= state.Extents[other].To || (part & 1UL << word) == 0)
                continue;
            part &= ~(1UL << word);
            Await(other);
        }
    }

    /// <summary>The run with the fewest words, if more than one; -1 if all runs have a single word. Starting with it keeps the search short.</summary>
    private static int Tightest(State state)
    {
        var (fewest, best) = (int.MaxValue, -1);
        for (var run = 0; run < state.Extents.Length; run++)
        {
            var count = state.Extents[run].Count;
            if (count > 1 && count < fewest)
                (fewest, best) = (count, run);
        }
        return best;
    }

    private void Copy(State from, State to)
    {
        from.Letters.CopyTo(to.Letters, 0);
        from.Extents.CopyTo(to.Extents, 0);
        for (var run = 0; run < starts.Length - 1; run++)
        {
            var (first, count) = (starts[run] + from.Extents[run].From, from.Extents[run].To - from.Extents[run].From);
            from.Words.AsSpan(first, count).CopyTo(to.Words.AsSpan(first, count));
        }
    }

    /// <summary>The set of a run's words. Only the values within its extent are valid.</summary>
    private Span<ulong> AllWords(State state, int run) => state.Words.AsSpan(starts[run], shelves[run].Size);

    private int FirstWord(State state, int run)
    {
        var words = AllWords(state, run);
        var part = state.Extents[run].From;
        while (words[part] == 0)
            part++;
        return part * 64 + BitOperations.TrailingZeroCount(words[part]);
    }

    /// <summary>The first position at which two sets have a word in common; -1 if there is none.</summary>
    private static int FindCommon(ReadOnlySpan<ulong> words, ReadOnlySpan<ulong> others, int from, int to)
    {
        ref var one = ref MemoryMarshal.GetReference(words);
        ref var two = ref MemoryMarshal.GetReference(others);
        for (var part = from; part < to; part += Vector<ulong>.Count)
        {
            if ((Vector.LoadUnsafe(ref one, (nuint)part) & Vector.LoadUnsafe(ref two, (nuint)part)) == Vector<ulong>.Zero)
                continue;
            while ((words[part] & others[part]) == 0)
                part++;
            return part;
        }
        return -1;
    }

    /// <summary>The part of its set in which a run has words, in whole vectors, and their number.</summary>
    private record struct Extent(int From, int To, int Count)
    {
        public void Measure(ReadOnlySpan<ulong> words)
        {
            var (first, last, count) = (-1, 0, 0);
            for (var part = From; part < To; part++)
            {
                if (words[part] == 0)
                    continue;
                if (first < 0)
                    first = part;
                last = part;
                count += BitOperations.PopCount(words[part]);
            }
            this = first < 0 ? default : new(first / Vector<ulong>.Count * Vector<ulong>.Count, (last / Vector<ulong>.Count + 1) * Vector<ulong>.Count, count);
        }
    }

    /// <summary>The state of the search: the possible words of each run, and the possible letters of each cell.</summary>
    private sealed record State(ulong[] Words, uint[] Letters, Extent[] Extents, bool WordsDiffer, int[]? Supply)
    {
        /// <summary>Creates an empty state of the same size.</summary>
        public State Blank() => this with { Words = new ulong[Words.Length], Letters = new uint[Letters.Length], Extents = new Extent[Extents.Length] };
    }
}
