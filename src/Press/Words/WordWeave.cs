using System.Numerics;
using Gridwise.Rules;
using Gridwise.Rules.Words;

namespace Gridwise.Press.Words;

/// <summary>Fills the runs of a grid with words that cross, or counts in how many ways that can be done.</summary>
public sealed class WordWeave
{
    /// <summary>Every letter of the alphabet, as a set.</summary>
    public const uint AnyLetter = (1 << 26) - 1;

    /// <summary>The alphabet from the letter that is hardest to find a place for.</summary>
    private const string ByRarity = "QZJXVWKFYBGPHMDCULNOTSRIAE";

    /// <summary>Outweighs all else that speaks for a word.</summary>
    private const int Sure = 1 << 20;

    /// <summary>Up to so many words it is faster to look at each than to ask for each letter.</summary>
    private const int Few = 64;

    /// <summary>A filling that takes longer is given up: another grid is found sooner.</summary>
    private const int MostTries = 30;

    private static readonly int[] OneOfEach = [.. Enumerable.Repeat(1, 26)];

    private readonly IReadOnlyList<WordRun> runs;
    private readonly WordIndex.Shelf[] shelves;
    private readonly int[] starts;
    private readonly (int Run, int Place)[][] through;
    private readonly int[]? costs;
    private readonly int most;
    private State? empty;

    /// <param name="costs">For each of the index's words, how little it is wanted in a filling: 0 for the best.</param>
    /// <param name="most">Words that cost more are left out.</param>
    public WordWeave(WordIndex index, IReadOnlyList<WordRun> runs, int cells, int[]? costs = null, int most = int.MaxValue)
    {
        (this.runs, this.costs, this.most) = (runs, costs, most);
        shelves = [.. runs.Select(run => index[run.Cells.Count])];
        starts = new int[runs.Count + 1];
        for (var run = 0; run < runs.Count; run++) starts[run + 1] = starts[run] + shelves[run].Size;
        through = new (int, int)[cells][];
        var crossings = runs.SelectMany((run, number) => run.Cells.Select((cell, place) => (cell, number, place))).ToLookup(entry => entry.cell, entry => (entry.number, entry.place));
        for (var cell = 0; cell < cells; cell++) through[cell] = [.. crossings[cell]];
    }

    /// <summary>A word for each run, all different, as places among the index's words; null when none was found in a reasonable time.</summary>
    /// <param name="sought">Letters that the grid should have somewhere, as a set.</param>
    public int[]? Fill(SeededRandom random, uint sought = 0)
    {
        var tries = MostTries;
        empty ??= Begin(_ => AnyLetter, wordsDiffer: true);
        return empty is not null && Fill(empty.Copy(), random, sought, ref tries) is { } full ? [.. runs.Select((_, run) => shelves[run].Numbers[Members(full, run)[0]])] : null;
    }

    /// <summary>In how many ways words fit the runs, counted no further than the limit.</summary>
    /// <param name="letters">The letters each cell can have, as a set: A is 1, B is 2, C is 4.</param>
    /// <param name="isCode">No two cells have the same letter, as when each stands for all cells of one number.</param>
    public int Count(Func<int, uint> letters, int limit = 2, bool isCode = false)
    {
        var tries = int.MaxValue;
        return Begin(letters, isCode: isCode, supply: isCode ? OneOfEach : null) is { } state ? Count(state, limit, ref tries) : 0;
    }

    /// <summary>Finds up to two ways in which words fit the runs, as the letter of each cell; null when that takes too many tries.</summary>
    /// <param name="letters">The letters each cell can have.</param>
    /// <param name="supply">How many cells can have each letter of the alphabet.</param>
    public IReadOnlyList<uint[]>? FindTwo(Func<int, uint> letters, int[] supply, int tries)
    {
        var found = new List<uint[]>();
        if (Begin(letters, supply: supply) is { } state) Count(state, 2, ref tries, found);
        return tries < 0 ? null : found;
    }

    private State? Begin(Func<int, uint> letters, bool wordsDiffer = false, bool isCode = false, int[]? supply = null)
    {
        var state = new State(new ulong[starts[^1]], new uint[through.Length], wordsDiffer, supply);
        for (var run = 0; run < runs.Count; run++)
        {
            shelves[run].Fill(Words(state, run));
            if (wordsDiffer) LeaveOut(state, run);
            if (isCode) KeepAlike(state, run);
        }
        Array.Fill(state.Letters, AnyLetter);
        for (var cell = 0; cell < through.Length; cell++)
        {
            if (through[cell].Length > 0 && !Narrow(state, cell, letters(cell))) return null;
        }
        for (var run = 0; run < runs.Count; run++)
        {
            if (!Spread(state, run)) return null;
        }
        return state;
    }

    private State? Fill(State state, SeededRandom random, uint sought, ref int tries)
    {
        foreach (var letters in state.Letters)
        {
            if (BitOperations.IsPow2(letters)) sought &= ~letters;
        }
        var (run, rarest) = FindPlaceFor(state, sought, random);
        if (run < 0) run = Tightest(state);
        if (run < 0) return state;
        while (tries-- > 0)
        {
            var (best, word) = (int.MaxValue, -1);
            foreach (var candidate in Members(state, run))
            {
                var rank = (costs?[shelves[run].Numbers[candidate]] ?? 0) * 16 + random.Next(64) - 32 * BitOperations.PopCount(shelves[run].Letters[candidate] & sought);
                if ((shelves[run].Letters[candidate] & rarest) != 0) rank -= Sure;
                if (rank < best) (best, word) = (rank, candidate);
            }
            if (word < 0) return null;
            var next = state.Copy();
            if (Choose(next, run, word) && Fill(next, random, sought, ref tries) is { } full) return full;
            Words(state, run)[word / 64] &= ~(1UL << word);
        }
        return null;
    }

    /// <summary>The rarest of the letters sought for which there is a run; -1 when there is none for any.</summary>
    private (int Run, uint Letter) FindPlaceFor(State state, uint sought, SeededRandom random)
    {
        foreach (var letter in ByRarity)
        {
            if ((sought >> letter - 'A' & 1) == 0) continue;
            var from = random.Next(runs.Count);
            for (var i = 0; i < runs.Count; i++)
            {
                var run = (from + i) % runs.Count;
                if (Meet(Words(state, run), shelves[run].With(letter - 'A'))) return (run, 1u << letter - 'A');
            }
        }
        return (-1, 0);
    }

    private int Count(State state, int limit, ref int tries, List<uint[]>? found = null)
    {
        var run = Tightest(state);
        if (run < 0)
        {
            found?.Add(state.Letters);
            return 1;
        }
        var count = 0;
        foreach (var word in Members(state, run))
        {
            if (--tries < 0) return limit;
            var next = state.Copy();
            if (Choose(next, run, word)) count += Count(next, limit - count, ref tries, found);
            if (count >= limit) break;
        }
        return count;
    }

    private bool Choose(State state, int run, int word)
    {
        var words = Words(state, run);
        words.Clear();
        words[word / 64] = 1UL << word;
        return Spread(state, run);
    }

    /// <summary>Leaves a cell these letters only, and each run through it the words that have one of them there.</summary>
    private bool Narrow(State state, int cell, uint letters)
    {
        var gone = state.Letters[cell] & ~letters;
        if (gone == 0) return true;
        if ((state.Letters[cell] &= letters) == 0) return false;
        if (state.Supply is not null && BitOperations.IsPow2(state.Letters[cell]) && !TakeFromSupply(state, state.Letters[cell])) return false;
        foreach (var (run, place) in through[cell])
        {
            if (Keep(Words(state, run), shelves[run], place, letters, gone) && !Spread(state, run)) return false;
        }
        return true;
    }

    /// <summary>Leaves those words that have one of these letters at a place, none of those that are gone; true when that changes anything.</summary>
    private static bool Keep(Span<ulong> words, WordIndex.Shelf shelf, int place, uint letters, uint gone)
    {
        // The shorter of the two lists is gone through.
        var byRest = BitOperations.PopCount(letters) < BitOperations.PopCount(gone);
        Span<ulong> found = stackalloc ulong[words.Length];
        found.Clear();
        for (var left = byRest ? letters : gone; left != 0; left &= left - 1)
        {
            var having = shelf.Having(place, BitOperations.TrailingZeroCount(left));
            for (var part = 0; part < found.Length; part++) found[part] |= having[part];
        }
        var changed = 0UL;
        for (var part = 0; part < words.Length; part++)
        {
            var kept = byRest ? words[part] & found[part] : words[part] & ~found[part];
            changed |= words[part] ^ kept;
            words[part] = kept;
        }
        return changed != 0;
    }

    /// <summary>Takes from a run's cells the letters that none of its words has there any more.</summary>
    private bool Spread(State state, int run)
    {
        var count = Size(state, run);
        if (count == 0) return false;
        var cells = runs[run].Cells;
        Span<uint> letters = stackalloc uint[cells.Count];
        if (count <= Few)
        {
            letters.Clear();
            var words = Words(state, run);
            var all = shelves[run].LettersAt;
            for (var part = 0; part < words.Length; part++)
            {
                for (var left = words[part]; left != 0; left &= left - 1)
                {
                    var word = (part * 64 + BitOperations.TrailingZeroCount(left)) * letters.Length;
                    for (var place = 0; place < letters.Length; place++) letters[place] |= all[word + place];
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
                    if (!Meet(Words(state, run), shelves[run].Having(place, BitOperations.TrailingZeroCount(left)))) letters[place] &= ~(left & (0 - left));
                }
            }
        }
        for (var place = 0; place < letters.Length; place++)
        {
            if (!Narrow(state, cells[place], letters[place])) return false;
        }
        return count > 1 || !state.WordsDiffer || Spend(state, run);
    }

    /// <summary>Once as many cells have a letter for sure as can have it, no other keeps it.</summary>
    private bool TakeFromSupply(State state, uint letter)
    {
        var left = state.Supply![BitOperations.TrailingZeroCount(letter)];
        foreach (var letters in state.Letters)
        {
            if (letters == letter) left--;
        }
        if (left != 0) return left > 0;
        for (var other = 0; other < through.Length; other++)
        {
            if (state.Letters[other] != letter && !Narrow(state, other, ~letter & AnyLetter)) return false;
        }
        return true;
    }

    private void LeaveOut(State state, int run)
    {
        if (costs is null || most == int.MaxValue) return;
        var numbers = shelves[run].Numbers;
        var words = Words(state, run);
        for (var word = 0; word < numbers.Length; word++)
        {
            if (costs[numbers[word]] > most) words[word / 64] &= ~(1UL << word);
        }
    }

    /// <summary>Leaves a run the words that repeat a letter just where it repeats a cell.</summary>
    private void KeepAlike(State state, int run)
    {
        var asked = WordIndex.RepeatsOf<int>(runs[run].Cells.ToArray());
        var repeats = shelves[run].Repeats;
        var words = Words(state, run);
        for (var word = 0; word < repeats.Length; word++)
        {
            if (repeats[word] != asked) words[word / 64] &= ~(1UL << word);
        }
    }

    /// <summary>Takes a run's only word from all others.</summary>
    private bool Spend(State state, int run)
    {
        var words = Words(state, run);
        var last = words.IndexOfAnyExcept(0UL);
        var word = last * 64 + BitOperations.TrailingZeroCount(words[last]);
        for (var other = 0; other < runs.Count; other++)
        {
            if (other == run || shelves[other] != shelves[run]) continue;
            ref var part = ref Words(state, other)[word / 64];
            if ((part & 1UL << word) == 0) continue;
            part &= ~(1UL << word);
            if (!Spread(state, other)) return false;
        }
        return true;
    }

    /// <summary>The run with the fewest words left to choose from; -1 once all have theirs.</summary>
    private int Tightest(State state)
    {
        var (fewest, best) = (int.MaxValue, -1);
        for (var run = 0; run < runs.Count; run++)
        {
            var count = Size(state, run);
            if (count > 1 && count < fewest) (fewest, best) = (count, run);
        }
        return best;
    }

    private Span<ulong> Words(State state, int run) => state.Words.AsSpan(starts[run], shelves[run].Size);

    private int Size(State state, int run)
    {
        var count = 0;
        foreach (var part in Words(state, run)) count += BitOperations.PopCount(part);
        return count;
    }

    private List<int> Members(State state, int run)
    {
        var members = new List<int>();
        var words = Words(state, run);
        for (var part = 0; part < words.Length; part++)
        {
            for (var left = words[part]; left != 0; left &= left - 1) members.Add(part * 64 + BitOperations.TrailingZeroCount(left));
        }
        return members;
    }

    private static bool Meet(ReadOnlySpan<ulong> words, ReadOnlySpan<ulong> having)
    {
        var part = 0;
        for (; part <= words.Length - Vector<ulong>.Count; part += Vector<ulong>.Count)
        {
            if ((new Vector<ulong>(words[part..]) & new Vector<ulong>(having[part..])) != Vector<ulong>.Zero) return true;
        }
        for (; part < words.Length; part++)
        {
            if ((words[part] & having[part]) != 0) return true;
        }
        return false;
    }

    /// <summary>The words each run can still have, and the letters each cell can.</summary>
    private sealed record State(ulong[] Words, uint[] Letters, bool WordsDiffer, int[]? Supply)
    {
        public State Copy() => this with { Words = [.. Words], Letters = [.. Letters] };
    }
}
