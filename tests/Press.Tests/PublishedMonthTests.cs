/*
 * Prints each kept month again into a temporary database, and looks up every puzzle that the kept
 * pages refer to. The rows of the kept pages supply the puzzle type and the ID, and the type
 * selects the table to search.
 */
using Gridwise.Press.Composer;
using Gridwise.Press.Database;

namespace Gridwise.Press.Tests;

public class PublishedMonthTests
{
    /// <summary>Later changes to the press must not change the pages that players have already begun.</summary>
    [Fact]
    public void A_month_that_is_out_comes_with_every_puzzle_of_its_pages()
    {
        var folder = Directory.CreateTempSubdirectory("press-").FullName;
        try
        {
            Assert.Equal([new(2026, 10, 1), new(2026, 11, 1), new(2026, 12, 1)], PublishedMonth.All.Select(static kept => kept.Month));
            foreach (var kept in PublishedMonth.All)
            {
                var path = Path.Combine(folder, "month.db");
                MonthPrinter.Print(kept.Month.Year, kept.Month.Month, path, 2, TestContext.Current.CancellationToken);
                using var printed = ContentDatabase.Open(path, readOnly: true);
                var slots = kept.Rows("IssuePagePuzzle").Where(static slot => slot[1] is > 1L).ToArray();
                // The bounds are 10 puzzles a day in a month of 28 days and 12 a day in one of 31,
                // so 280 to 372.
                Assert.InRange(slots.Length, 28 * 10, 31 * 12);
                Assert.All(slots, slot =>
                    Assert.Equal(1L, printed.Ask($"SELECT COUNT(*) FROM {Rules.Kinds.Of((Rules.PuzzleType)(long)slot[1]!).Table} WHERE PuzzleID=?", slot[^1]))
                );
            }
        }
        finally
        {
            Directory.Delete(folder, recursive: true);
        }
    }
}
