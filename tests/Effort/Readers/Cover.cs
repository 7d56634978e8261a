using Gridwise.Rules;

namespace Gridwise.Effort.Readers;

/// <summary>A board whose squares are covered by pieces, each of which belongs to a number and could lie in several ways.</summary>
/// <param name="squares">How many there are.</param>
/// <param name="ways">The number that each way belongs to, its squares, and whether it is the right one.</param>
public sealed class Cover(int squares, IReadOnlyList<(int Number, int[] Squares, bool IsRight)> ways) : Riddle
{
    private readonly int[][] over = [.. Enumerable.Range(0, squares).Select(square => Enumerable.Range(0, ways.Count).Where(way => ways[way].Squares.Contains(square)).ToArray())];

    /// <summary>Sees squares that one way alone still reaches, and numbers that have one way left.</summary>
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

    /// <summary>Goes from number to number and counts the ways of each that nothing settled crosses.</summary>
    public override double Patient()
    {
        var (left, looks) = (new State(this), 0.0);
        while (left.Open.Count > 0)
        {
            var open = Enumerable.Range(0, ways.Count).Where(left.IsFree).GroupBy(way => ways[way].Number).ToArray();
            looks += open.Sum(static number => Math.Log2(1 + number.Count()));
            int[] found = [.. open.Where(static number => number.Count() == 1).Select(static number => number.First()).Where(way => ways[way].IsRight)];
            foreach (var way in found) left.Settle(way);
            if (found.Length > 0) continue;
            // Then he looks for squares, too.
            looks += left.Open.Count;
            var square = left.Open.FirstOrDefault(square => over[square].Count(left.IsLeft) == 1, -1);
            if (square >= 0) left.Settle(Array.Find(over[square], left.IsLeft));
            else looks += left.Deeper();
        }
        return looks;
    }

    private sealed class State
    {
        private readonly Cover cover;
        private readonly bool[] gone, covered;

        public State(Cover cover)
        {
            this.cover = cover;
            (gone, covered) = (new bool[cover.Ways.Count], new bool[cover.over.Length]);
            Open = [.. Enumerable.Range(0, cover.over.Length).Where(square => cover.over[square].Length > 0)];
        }

        public HashSet<int> Open { get; }

        public bool IsLeft(int way) => !gone[way];

        /// <summary>Whether it is open and crosses nothing that is settled.</summary>
        public bool IsFree(int way) => !Array.Exists(cover.Ways[way].Squares, square => covered[square]);

        public void Settle(int way)
        {
            foreach (var square in cover.Ways[way].Squares)
            {
                Open.Remove(square);
                covered[square] = true;
                foreach (var other in cover.over[square]) gone[other] |= other != way;
            }
        }

        /// <summary>The first way that would leave a square beside it without any, or else a guess.</summary>
        public double Deeper()
        {
            var looks = 0;
            foreach (var square in Open.OrderBy(square => cover.over[square].Count(IsLeft)).ToArray())
            {
                foreach (var way in cover.over[square])
                {
                    if (gone[way] || cover.Ways[way].IsRight) continue;
                    looks++;
                    var crossed = cover.Ways[way].Squares.SelectMany(on => cover.over[on]).Where(IsLeft).ToHashSet();
                    if (!crossed.SelectMany(other => cover.Ways[other].Squares).Distinct().Any(near => !cover.Ways[way].Squares.Contains(near) && cover.over[near].All(other => gone[other] || crossed.Contains(other)))) continue;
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
