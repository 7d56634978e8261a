using System.Buffers.Binary;
using Gridwise.Press.Kinds;
using Gridwise.Press.Kinds.PicturePath;
using Gridwise.Rules;
using Gridwise.Rules.PicturePath;

namespace Gridwise.Press.Tests;

public sealed class PicturePathTests
{
    /// <summary>Tries every way to fill the board with paths, from nothing but the numbers, their positions and their colours.</summary>
    [Theory]
    [InlineData(5, 15)]
    [InlineData(8, 10)]
    [InlineData(10, 6)]
    public void The_numbers_have_one_solution_at_each_difficulty(int side, int boards)
    {
        var kind = new PrintedPicturePath();
        for (var seed = 0; seed < boards; seed++)
        {
            var printed = kind.Print(kind.Sizes.Union(kind.FirstSizes).First(size => size.Side == side), PrintContext.ForOne(seed, demand: seed % 3 / 2.0));
            var stored = (byte[])printed.Columns.ToDictionary()["Puzzle"]!;
            var cells = stored[(5 + 3 * stored[3])..].Chunk(10).ToArray();
            Assert.Equal(side * side, cells.Length);
            foreach (var (word, number) in (ReadOnlySpan<(int, int)>)[(0, 3), (4, 8), (6, 9)])
            {
                var numbers = Array.ConvertAll(cells, cell => (int)cell[number]);
                Assert.Equal(
                    numbers.Count(static length => length == 1),
                    cells.GroupBy(cell => BinaryPrimitives.ReadUInt16LittleEndian(cell.AsSpan(word)) & 0xFFF).Count(static path => path.Count() == 1)
                );
                Assert.Equal(1, Count(numbers, Array.ConvertAll(cells, static cell => cell[2]), new bool[cells.Length], side));
            }
        }
    }

    /// <summary>Easy and Medium cost coins. If they use the same paths as the next level, they have to reveal more of them.</summary>
    [Fact]
    public void Each_easier_level_reveals_more()
    {
        var kind = new PrintedPicturePath();
        for (var seed = 0; seed < 60; seed++)
        {
            var stored = (byte[])kind.Print(kind.Sizes[0], PrintContext.ForOne(seed, demand: seed % 3 / 2.0)).Columns.ToDictionary()["Puzzle"]!;
            var cells = stored[(5 + 3 * stored[3])..].Chunk(10).ToArray();
            var (easy, medium, hard) = (Left(3, PuzzleDifficulty.Easy), Left(8, PuzzleDifficulty.Medium), Left(9, PuzzleDifficulty.Hard));
            Assert.False(easy.SequenceEqual(medium) || medium.SequenceEqual(hard), $"Two levels of board {seed} are the same.");

            IEnumerable<int> Left(int number, PuzzleDifficulty level) => cells.Select(cell => cell[number] > PathReveal.Longest(level) ? (int)cell[number] : 0);
        }
    }

    /// <summary>If all remaining numbers were equal, they would tell the player only the colours.</summary>
    [Theory]
    [InlineData(10)]
    [InlineData(15)]
    [InlineData(20)]
    public void Numbers_of_several_sizes_are_left_at_Easy(int side)
    {
        var kind = new PrintedPicturePath();
        for (var seed = 0; seed < 60; seed++)
        {
            var text = (string)kind.Print(kind.Sizes.First(size => size.Side == side), PrintContext.ForOne(seed)).Describe()["solutionAtEasy"]!;
            var left = text.Split(' ')
                .Select(static path => path.Split('-').Length)
                .Where(static length => length > PathReveal.Longest(PuzzleDifficulty.Easy))
                .ToArray();
            Assert.True(left.CountBy(static length => length).Max(static number => number.Value) < 0.8 * left.Length, string.Join(' ', left));
            Assert.True(left.Sum() > 0.3 * side * side, $"{left.Sum()} squares are left");
        }
    }

    /// <summary>Counts the solutions: tries all paths of the number that has the fewest.</summary>
    private static int Count(int[] numbers, byte[] colors, bool[] taken, int side)
    {
        var tightest = (Ways: (List<int[]>?)null, Cell: -1);
        for (var cell = 0; cell < numbers.Length; cell++)
        {
            if (taken[cell] || numbers[cell] < 2)
                continue;
            var ways = new List<int[]>();
            Walk([cell], ways);
            if (tightest.Ways is null || ways.Count < tightest.Ways.Count)
                tightest = (ways, cell);
        }
        if (tightest.Ways is null)
            return taken.Select((covered, cell) => covered || numbers[cell] == 1).All(static covered => covered) ? 1 : 0;
        var solutions = 0;
        foreach (var way in tightest.Ways)
        {
            var after = (bool[])taken.Clone();
            foreach (var cell in way)
                after[cell] = true;
            solutions += Count(numbers, colors, after, side);
            if (solutions > 1)
                break;
        }
        return solutions;

        void Walk(List<int> way, List<int[]> ways)
        {
            var (start, head) = (way[0], way[^1]);
            if (way.Count == numbers[start])
            {
                if (numbers[head] == numbers[start] && colors[head] == colors[start])
                    ways.Add([.. way]);
                return;
            }
            if (way.Count > 1 && numbers[head] > 0)
                return;
            foreach (var next in (ReadOnlySpan<int>)[head % side > 0 ? head - 1 : -1, head % side < side - 1 ? head + 1 : -1, head - side, head + side])
            {
                if (next < 0 || next >= numbers.Length || taken[next] || way.Contains(next))
                    continue;
                way.Add(next);
                Walk(way, ways);
                way.RemoveAt(way.Count - 1);
            }
        }
    }
}
