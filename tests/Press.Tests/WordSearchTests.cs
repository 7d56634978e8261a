/*
 * Prints word searches and word snakes through Boards, and reads their letters again with separate
 * searches. Readings finds a word in straight lines in eight directions, while Traces follows it
 * from neighbour to neighbour along any bends. The tests compare these results with the cells
 * listed in the solution, to show that each word has one place. They also use them to find
 * unwanted words, which IsHeld accepts only inside a listed word.
 */
using System.Text.Json.Nodes;
using Gridwise.Press.Kinds;
using Gridwise.Press.Kinds.WordSearch;
using Gridwise.Press.Words;
using Gridwise.Rules.Words;

namespace Gridwise.Press.Tests;

public sealed class WordSearchTests
{
    private static readonly (int X, int Y)[] Around = [.. from x in new[] { -1, 0, 1 } from y in new[] { -1, 0, 1 } where x != 0 || y != 0 select (x, y)];

    public static TheoryData<int> SearchSides => [.. new PrintedWordSearch().Sizes.Select(static size => size.Side)];

    public static TheoryData<int> SnakeSides => [.. new PrintedWordSnake().Sizes.Select(static size => size.Side)];

    [Theory, MemberData(nameof(SearchSides))]
    public void Every_word_stands_once_and_all_ways_are_in_use(int side)
    {
        var ways = new HashSet<(int, int)>();
        foreach (var (_, letters, words) in Boards(new PrintedWordSearch(), side, 30))
        {
            foreach (var (word, cells) in words)
            {
                // Exactly one reading is allowed, in the listed order of cells. A palindrome would
                // fail, since it also reads backwards.
                Assert.Equal([string.Join('-', cells)], Readings(letters, side, word).Select(static reading => string.Join('-', reading)));
                // The first two cells give the direction as a step in x and y, so a word needs at
                // least two letters. The set grows across all boards, and the eight directions
                // need not occur on a single one.
                ways.Add((cells[1] % side - cells[0] % side, cells[1] / side - cells[0] / side));
            }
            Assert.All(RudeWords.All.Append("NIG").SelectMany(rude => Readings(letters, side, rude), static (rude, cells) => (rude, cells)), found =>
                Assert.True(IsHeld(found.rude, found.cells, words), found.rude)
            );
            // Checks that the words cover enough of the board, but not all of it.
            Assert.InRange(words.SelectMany(static word => word.Cells).Distinct().Count(), side * side / 3, side * side * 2 / 3);
        }
        Assert.Equal(8, ways.Count);
    }

    [Theory, MemberData(nameof(SnakeSides))]
    public void A_snake_covers_the_board_and_each_word_has_one_way(int side)
    {
        foreach (var (title, letters, words) in Boards(new PrintedWordSnake(), side, 15))
        {
            // Joins the words in their listed order, so the steps checked below include the one
            // from the end of a word to the start of the next.
            int[] path = [.. words.SelectMany(static word => word.Cells)];
            // Sorting shows that each cell with a letter is used exactly once and that no cell
            // marked with a hyphen is used.
            Assert.Equal(Enumerable.Range(0, side * side).Where(cell => letters[cell] != '-'), path.Order());
            // The largest board is round.
            Assert.Equal(side < 15 ? side * side : 163, path.Length);
            Assert.All(path.Zip(path.Skip(1)), step => Assert.Equal(1, Steps(step.First, step.Second, side)));
            foreach (var (word, cells) in words)
            {
                Assert.Equal(word, string.Concat(cells.Select(cell => letters[cell])));
                // Another order of the same cells counts as the same word in the game.
                Assert.Single(Traces(letters, side, word).Select(static way => string.Join('-', way.Order())).Distinct());
            }
            // No rude word may be readable, straight or along the snake, unless it is part of a word to find.
            Assert.All(
                RudeWords.All.SelectMany(rude => Traces(letters, side, rude).Concat(Readings(letters, side, rude)), static (rude, cells) => (rude, cells)),
                found => Assert.True(IsHeld(found.rude, found.cells, words), $"{title}: {found.rude}")
            );
            // The player isn't told the words, so another word of the theme would mislead, unless it is part of one to find.
            var others = WordStock
                .Themes.Single(theme => theme.Title == title)
                .Words.Select(static word => word.Replace(" ", ""))
                .Where(word => word.Length > 3 && !words.Any(listed => listed.Word.Contains(word)));
            // Theme words of three letters or fewer are left out of this check, as are those
            // contained in a listed word.
            Assert.DoesNotContain(others, word => Traces(letters, side, word).Count > 0);
        }
    }

    /// <summary>Whether a listed word contains the rude one at these cells, as GRASS does.</summary>
    private static bool IsHeld(string rude, int[] cells, (string Word, int[] Cells)[] words) =>
        words.Any(word =>
            Enumerable
                .Range(0, word.Word.Length)
                .Any(at =>
                    string.CompareOrdinal(word.Word, at, rude, 0, rude.Length) == 0
                    && word.Cells.Skip(at).Take(rude.Length).Order().SequenceEqual(cells.Order())
                )
        );

    /// <summary>
    /// Extends all partial ways by one letter per round, to side neighbours that the way hasn't
    /// used yet. If the letters ABA stand in a row and no other A touches the B, the word ABA gives
    /// two ways, one from each end. They cover the same cells, so they count as one after sorting.
    /// </summary>
    private static List<int[]> Traces(string letters, int side, string word)
    {
        List<int[]> ways = [.. Enumerable.Range(0, letters.Length).Where(cell => letters[cell] == word[0]).Select(static cell => new[] { cell })];
        for (var place = 1; place < word.Length; place++)
            ways =
            [
                .. from way in ways
                from next in Enumerable.Range(0, letters.Length)
                where letters[next] == word[place] && Steps(way[^1], next, side) == 1 && !way.Contains(next)
                select (int[])[.. way, next],
            ];
        return ways;
    }

    /// <summary>
    /// The boards are printed while the sequence is read, so reading it twice would print them
    /// twice. Spaces are removed from the words to match the letters on the board, and cells such
    /// as 3-4-5 become numbers.
    /// </summary>
    private static IEnumerable<(string Title, string Letters, (string Word, int[] Cells)[] Words)> Boards(PrintedKind kind, int side, int count) =>
        Enumerable
            .Range(0, count)
            .Select(seed =>
            {
                var board = kind.Print(kind.Sizes.First(size => size.Side == side), PrintContext.ForOne(seed, seed % 3 / 2.0)).Describe();
                var words = ((JsonObject)board["solution"]!).Select(static word =>
                    (word.Key.Replace(" ", ""), ((string)word.Value!).Split('-').Select(int.Parse).ToArray())
                );
                return ((string)board["title"]!, (string)board["letters"]!, words.ToArray());
            });

    /// <summary>
    /// A line that starts on the board and ends on it can't leave it in between, so only the last
    /// cell is checked. This must come before the letters are read. Working with x and y stops a
    /// word from running into the next row: on side 5, one step right of cell 4 is x = 5, which is
    /// rejected, although index 5 exists.
    /// </summary>
    private static IEnumerable<int[]> Readings(string letters, int side, string word) =>
        from cell in Enumerable.Range(0, letters.Length)
        from way in Around
        let cells = Enumerable.Range(0, word.Length).Select(place => (X: cell % side + place * way.X, Y: cell / side + place * way.Y)).ToArray()
        where
            cells[^1].X >= 0
            && cells[^1].Y >= 0
            && cells[^1].X < side
            && cells[^1].Y < side
            && cells.Select(place => letters[place.Y * side + place.X]).SequenceEqual(word)
        select cells.Select(place => place.Y * side + place.X).ToArray();

    /// <summary>
    /// Adds the distances in columns and rows, so 1 means neighbours that share a side, and
    /// diagonal ones give 2. On side 5, cells 4 and 5 are 4 + 1 = 5 steps apart.
    /// </summary>
    private static int Steps(int cell, int other, int side) => Math.Abs(cell % side - other % side) + Math.Abs(cell / side - other / side);
}
