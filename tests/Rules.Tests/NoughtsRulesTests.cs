/*
 * Tests the storage, the revealed start and the simplest deduction of noughts and crosses on
 * square boards with holes. The solution and the player's board are separate arrays with their own
 * cell values, matched by index, and given symbols stand only in the solution.
 */
using Gridwise.Rules.NoughtsCrosses;

namespace Gridwise.Rules.Tests;

public sealed class NoughtsRulesTests
{
    [Theory]
    [InlineData(7, 25)]
    [InlineData(6, 18)]
    public void A_grid_is_stored_two_cells_a_byte_across_rows(int side, int length)
    {
        byte[] values =
        [
            NoughtsContent.X,
            NoughtsContent.Hole,
            NoughtsContent.O | NoughtsContent.Given,
            NoughtsContent.O,
            NoughtsContent.X | NoughtsContent.Given,
        ];
        // Five values repeat over the board, so neighbours differ and a swapped or shifted cell
        // shows up.
        byte[] cells = [.. Enumerable.Range(0, side * side).Select(cell => values[cell % values.Length])];
        var stored = NoughtsContent.Write(cells);
        Assert.Equal(length, stored.Length);
        // The first cell of a pair is shifted up by three bits and the second fills the low three.
        // Pairs run on over the end of a row: on a 7×7 board the fourth byte holds the last cell
        // of the first row and the first of the second. The 49th cell has a byte to itself, which
        // makes 25.
        Assert.Equal([1 << 3 | 0, 6 << 3 | 2, 5 << 3 | 1], stored[..3]);
        Assert.Equal(cells, NoughtsContent.Read(stored, side));
    }

    [Fact]
    public void A_damaged_save_changes_nothing()
    {
        byte[] player = [PlayerSymbol.X | PlayerSymbol.Fixed, PlayerSymbol.Blank, PlayerSymbol.O | PlayerSymbol.HumanFixed, 0];
        var read = new byte[4];
        Assert.True(PlayerSymbol.TryRead(player, read));
        Assert.Equal(player, read);
        // The bad value comes third, after two cells that can be read, so a reader that copies
        // while it checks would be caught.
        foreach (var damaged in new byte[][] { [], [1, 1, 1], [1, 1, 1, 1, 1], [1, 1, 7, 1] })
        {
            Assert.False(PlayerSymbol.TryRead(damaged, read));
            Assert.Equal(player, read);
        }
    }

    [Theory]
    [InlineData(PuzzleDifficulty.Easy, 6)]
    [InlineData(PuzzleDifficulty.Medium, 3)]
    [InlineData(PuzzleDifficulty.Hard, 0)]
    public void A_difficulty_fills_its_share_of_the_open_cells(PuzzleDifficulty difficulty, int filled)
    {
        // Ten cells are open, with 1 or 2. The four holes (0) and the two given symbols (5 and 6)
        // must not be counted or revealed.
        byte[] cells = [1, 2, 1, 0, 5, 2, 1, 2, 0, 6, 1, 2, 1, 1, 0, 0];
        byte[] Reveal()
        {
            var player = PlayerSymbol.Start(cells);
            NoughtsReveal.Apply(77, NoughtsReveal.Count(cells, difficulty), cells, player);
            return player;
        }

        var player = Reveal();
        // The same number must reveal the same cells each time.
        Assert.Equal(player, Reveal());
        var revealed = Enumerable.Range(0, cells.Length).Where(cell => (player[cell] & PlayerSymbol.Fixed) != 0).ToArray();
        Assert.Equal(filled, revealed.Length);
        Assert.All(revealed, cell => Assert.Equal(cells[cell] == NoughtsContent.X ? PlayerSymbol.X : PlayerSymbol.O, player[cell] & PlayerSymbol.Symbol));
    }

    /// <summary>Capital letters are given symbols, small letters the player's, and "#" is a hole.
    /// The test asks about the centre cell of a 5×5 board.</summary>
    [Theory]
    [InlineData("X.....X..................", 'O')]
    [InlineData("......o...........O......", 'X')]
    [InlineData("...........x.x...........", 'O')]
    [InlineData("..O....O.................", 'X')]
    [InlineData("..X....O.................", '.')]
    [InlineData("..#....#.................", '.')]
    [InlineData("..#....X.........X.......", 'O')]
    [InlineData("XX.......................", '.')]
    public void Two_equal_symbols_force_the_third(string board, char forced)
    {
        // The centre's solution is X on all these boards, yet some expect O, so the answer has to
        // come from the symbols in view and not from the solution.
        byte[] cells =
        [
            .. board.Select(seen =>
                (byte)(
                    seen switch
                    {
                        'X' => 5,
                        'O' => 6,
                        '#' => 0,
                        _ => 1,
                    }
                )
            ),
        ];
        byte[] player =
        [
            .. board.Select(seen =>
                (byte)(
                    seen switch
                    {
                        'x' => PlayerSymbol.X,
                        'o' => PlayerSymbol.O,
                        'X' or 'O' => 0,
                        _ => (int)PlayerSymbol.Blank,
                    }
                )
            ),
        ];
        // The result serves as an index: 0 for O, 1 for X and 2 if nothing is forced. Cell 12 is
        // the centre.
        Assert.Equal(forced, "OX."[NoughtsDeduction.Forced(cells, player, 5, 12)]);
    }
}
