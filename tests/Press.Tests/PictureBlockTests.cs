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
        for (var seed = 0; seed < boards; seed++)
        {
            var printed = kind.Print(kind.Sizes.Union(kind.FirstSizes).First(size => size.Side == side), PrintContext.ForOne(seed, demand: seed % 3 / 2.0));
            var data = (byte[])printed.Columns.ToDictionary()["Data"]!;
            var blocks = data[(3 + 3 * data[0])..].Chunk(8).ToArray();
            Assert.InRange(blocks.Count(static block => block[0] == 1), 0, blocks.Length / 2);
            var taken = new bool[side, side];
            foreach (var block in blocks) taken[block[3], block[2]] = true;
            Assert.Equal(1, Count([.. blocks.Select(static block => (block[2], block[3], block[0]))], taken));
        }
    }

    private static int Count(List<(byte X, byte Y, byte Size)> numbers, bool[,] taken)
    {
        if (numbers.Count == 0) return taken.Cast<bool>().All(static cell => cell) ? 1 : 0;
        var tightest = numbers.Select(number => (Number: number, Places: Places(number, taken).ToArray())).MinBy(static choice => choice.Places.Length);
        var rest = numbers.Where(number => number != tightest.Number).ToList();
        var solutions = 0;
        foreach (var place in tightest.Places)
        {
            var after = (bool[,])taken.Clone();
            foreach (var (x, y) in place) after[y, x] = true;
            solutions += Count(rest, after);
            if (solutions > 1) break;
        }
        return solutions;
    }

    private static IEnumerable<(int X, int Y)[]> Places((byte X, byte Y, byte Size) number, bool[,] taken)
    {
        var side = taken.GetLength(0);
        for (var width = 1; width <= number.Size; width++)
        {
            if (number.Size % width != 0) continue;
            for (var left = number.X - width + 1; left <= number.X; left++)
            {
                for (var top = number.Y - number.Size / width + 1; top <= number.Y; top++)
                {
                    var cells = Enumerable.Range(0, number.Size).Select(cell => (X: left + cell % width, Y: top + cell / width)).ToArray();
                    if (cells.All(cell => cell.X >= 0 && cell.Y >= 0 && cell.X < side && cell.Y < side && (!taken[cell.Y, cell.X] || cell == (number.X, number.Y)))) yield return cells;
                }
            }
        }
    }
}
