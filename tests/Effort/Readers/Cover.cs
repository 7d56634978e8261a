using Gridwise.Rules;

namespace Gridwise.Effort.Readers;

/// <summary>A board that has to be covered with pieces (an exact cover problem). Each piece belongs to a number, and has several possible positions.</summary>
/// <param name="squares">The number of squares.</param>
/// <param name="ways">The possible positions: the number to which each belongs, its squares, and whether it is correct.</param>
public sealed class Cover(int squares, IReadOnlyList<(int Number, int[] Squares, bool IsRight)> ways) : Riddle
{
    private readonly int[][] over =
    [
        .. Enumerable.Range(0, squares).Select(square => Enumerable.Range(0, ways.Count).Where(way => ways[way].Squares.Contains(square)).ToArray()),
    ];

    /// <summary>Finds squares that only one position covers, and numbers with only one position left.</summary>
    public override double Attentive() => Enumerable.Range(0, Tries).Average(Attentive);

    private double Attentive(int seed)
    {
        var (left, random, looks) = (new State(this), new SeededRandom(seed), 0.0);
        int[] firstSeen = [.. over.Select(_ => random.Next())];
        while (left.Open.Count > 0)
        {
            int[] telling = [.. left.Open.Where(square => over[square].Count(left.IsLeft) == 1)];
            if (telling.Length == 0)
            {
                looks += left.Open.Count + left.Deeper();
                continue;
            }
            looks += (left.Open.Count + 1.0) / (telling.Length + 1);
            left.Settle(Array.Find(over[telling.MinBy(square => firstSeen[square])], left.IsLeft));
        }
        return looks;
    }

    /// <summary>Checks one number after the other, and counts the positions that don't overlap finished pieces.</summary>
    public override double Patient()
    {
        var (left, looks) = (new State(this), 0.0);
        while (left.Open.Count > 0)
        {
            var open = Enumerable.Range(0, ways.Count).Where(left.IsFree).GroupBy(way => ways[way].Number).ToArray();
            looks += open.Sum(static number => Math.Log2(1 + number.Count()));
            int[] found = [.. open.Where(static number => number.Count() == 1).Select(static number => number.First()).Where(way => ways[way].IsRight)];
            foreach (var way in found)
                left.Settle(way);
            if (found.Length > 0)
                continue;
            // If that doesn't help, check the squares, too.
            looks += left.Open.Count;
            var square = left.Open.FirstOrDefault(square => over[square].Count(left.IsLeft) == 1, -1);
            if (square >= 0)
                left.Settle(Array.Find(over[square], left.IsLeft));
            else
                looks += left.Deeper();
        }
        return looks;
    }

    private sealed class State
    {
        private readonly Cover cover;
        private readonly bool[] gone;
        private readonly bool[] covered;

        public State(Cover cover)
        {
            this.cover = cover;
            (gone, covered) = (new bool[cover.Ways.Count], new bool[cover.over.Length]);
            Open = [.. Enumerable.Range(0, cover.over.Length).Where(square => cover.over[square].Length > 0)];
        }

        public HashSet<int> Open { get; }

        public bool IsLeft(int way) => !gone[way];

        /// <summary>Whether the position is still possible: all of its squares are free.</summary>
        public bool IsFree(int way) => !Array.Exists(cover.Ways[way].Squares, square => covered[square]);

        public void Settle(int way)
        {
            foreach (var square in cover.Ways[way].Squares)
            {
                Open.Remove(square);
                covered[square] = true;
                foreach (var other in cover.over[square])
                    gone[other] |= other != way;
            }
        }

        /// <summary>Finds the first position that would leave an adjacent square uncovered. If there is none, guesses.</summary>
        public double Deeper()
        {
            var looks = 0;
            foreach (var square in Open.OrderBy(square => cover.over[square].Count(IsLeft)).ToArray())
            {
                foreach (var way in cover.over[square])
                {
                    if (gone[way] || cover.Ways[way].IsRight)
                        continue;
                    looks++;
                    var crossed = cover.Ways[way].Squares.SelectMany(on => cover.over[on]).Where(IsLeft).ToHashSet();
                    if (
                        !crossed
                            .SelectMany(other => cover.Ways[other].Squares)
                            .Distinct()
                            .Any(near => !cover.Ways[way].Squares.Contains(near) && cover.over[near].All(other => gone[other] || crossed.Contains(other)))
                    )
                        continue;
                    gone[way] = true;
                    return looks;
                }
            }
            var guess = cover.over[Open.First()].First(way => cover.Ways[way].IsRight);
            Settle(guess);
            return 3 * Open.Count;
        }
    }

    private IReadOnlyList<(int Number, int[] Squares, bool IsRight)> Ways => ways;
}
