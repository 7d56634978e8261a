/*
 * Prints 20 boards for each side and demand, and solves each with one rule that looks at a single
 * number at a time. The solver reads only the printed numbers and the given squares, while the
 * picture bit (16) serves to check each number and the final result. Sweeps over the grid repeat
 * until one of them decides nothing new, and then the decided squares are compared with the
 * picture.
 */
using Gridwise.Press.Kinds;
using Gridwise.Press.Kinds.PictureSweep;

namespace Gridwise.Press.Tests;

public sealed class PictureSweepTests
{
    [Theory]
    [InlineData(8, 0)]
    [InlineData(10, 1)]
    [InlineData(15, 0.5)]
    [InlineData(20, 1)]
    public void One_number_after_another_leads_to_the_picture(int side, double demand)
    {
        var kind = new PrintedPictureSweep();
        for (var seed = 0; seed < 20; seed++)
        {
            var printed = kind.Print(kind.Sizes.Union(kind.FirstSizes).First(size => size.Side == side), PrintContext.ForOne(seed, demand));
            var grid = (byte[])printed.Columns.ToDictionary()["Grid"]!;
            // Null means undecided. The loop uses only the printed numbers and the given squares.
            var known = grid.Select(static cell => (cell & 0x80) != 0 ? true : (bool?)null).ToArray();
            for (var any = true; any; )
            {
                any = false;
                for (var cell = 0; cell < grid.Length; cell++)
                {
                    if ((grid[cell] & 15) is not (> 0 and var number))
                        continue;
                    var around = Enumerable
                        .Range(0, grid.Length)
                        .Where(near => Math.Abs(near / side - cell / side) < 2 && Math.Abs(near % side - cell % side) < 2)
                        .ToArray();
                    Assert.Equal(around.Count(near => (grid[near] & 16) != 0), number);
                    var open = around.Where(near => known[near] is null).ToArray();
                    var filled = around.Count(near => known[near] == true);
                    // A number helps if all its picture squares are found, so the open ones are
                    // empty, or if it needs every open one. With number 5, 3 filled and 2 open, 3
                    // + 2 = 5, so both become filled.
                    if (open.Length == 0 || filled != number && filled + open.Length != number)
                        continue;
                    foreach (var near in open)
                        known[near] = filled != number;
                    any = true;
                }
            }
            // Undecided squares count as empty here, so a picture square that no number settles
            // fails the test.
            Assert.Equal(grid.Select(static cell => (cell & 16) != 0), known.Select(static state => state == true));
            // Only squares far from the picture are out of reach of every number.
            Assert.All(Enumerable.Range(0, grid.Length).Where(cell => known[cell] is null), cell =>
                Assert.DoesNotContain(Enumerable.Range(0, grid.Length), near =>
                    (grid[near] & 16) != 0 && Math.Abs(near / side - cell / side) < 3 && Math.Abs(near % side - cell % side) < 3
                )
            );
        }
    }
}
