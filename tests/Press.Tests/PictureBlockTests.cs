using System.Drawing;
using Gridwise.Press.Kinds;
using Gridwise.Press.Kinds.PictureBlock;

namespace Gridwise.Press.Tests;

public sealed class PictureBlockTests
{
    /// <summary>Tries every way to fill the board, from nothing but the numbers and their positions.</summary>
    [Theory]
    [InlineData(8, 20)]
    [InlineData(10, 20)]
    [InlineData(15, 10)]
    [InlineData(20, 5)]
    public void The_numbers_have_one_solution(int side, int boards)
    {
        var kind = new PrintedPictureBlock();
        Parallel.For(0, boards, seed =>
        {
            var printed = kind.Print(kind.Sizes.Union(kind.FirstSizes).First(size => size.Side == side), PrintContext.ForOne(seed, demand: seed % 3 / 2.0));
            var data = (byte[])printed.Columns.ToDictionary()["Data"]!;
            var blocks = data[(3 + 3 * data[0])..].Chunk(8).ToArray();
            Assert.InRange(blocks.Count(static block => block[0] == 1), 0, blocks.Length / 2);
            Assert.Equal(side * side, blocks.Sum(static block => block[0]));
            Assert.Equal(
                1,
                Count([.. blocks.Select(block => Places(block, side).Where(place => blocks.Count(other => place.Contains(other[2], other[3])) == 1).ToArray())])
            );
        });
    }

    /// <summary>Counts the ways to choose one place for each number so that none overlap, and stops at two.</summary>
    private static int Count(List<Rectangle[]> places)
    {
        if (places.Count == 0)
            return 1;
        var fewest = places.MinBy(static choice => choice.Length)!;
        var rest = places.Where(choice => choice != fewest).ToList();
        var solutions = 0;
        foreach (var place in fewest)
        {
            solutions += Count(rest.ConvertAll(choice => Array.FindAll(choice, other => !place.IntersectsWith(other))));
            if (solutions > 1)
                break;
        }
        return solutions;
    }

    private static IEnumerable<Rectangle> Places(byte[] block, int side)
    {
        var (size, x, y) = (block[0], block[2], block[3]);
        var board = new Rectangle(0, 0, side, side);
        for (var width = 1; width <= size; width++)
        {
            if (size % width != 0)
                continue;
            for (var left = x - width + 1; left <= x; left++)
            for (var top = y - size / width + 1; top <= y; top++)
                if (new Rectangle(left, top, width, size / width) is var place && board.Contains(place))
                    yield return place;
        }
    }
}
