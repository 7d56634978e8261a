using Gridwise.Press.Composer;
using Gridwise.Press.Database;
using Gridwise.Press.Kinds;
using Gridwise.Press.Pictures;
using Gridwise.Press.Words;
using Gridwise.Rules;
using Microsoft.Data.Sqlite;

namespace Gridwise.Press.Tests;

public sealed class ComposerTests : IDisposable
{
    private static readonly PrintedKind[] kinds =
    [
        new PaperKind(PuzzleType.Sudoku, new(0, 4), new(1, 6), new(2, 9)),
        new PaperKind(PuzzleType.NoughtsCrosses, new(0, 5), new(1, 7), new(2, 9)),
        new PaperKind(PuzzleType.Futoshiki, new(0, 4), new(1, 5), new(2, 7)),
        new PaperKind(PuzzleType.PictureCross, new(1, 10), new(2, 15), new(3, 12)),
    ];

    private readonly string folder = Directory.CreateTempSubdirectory("press-").FullName;

    public void Dispose() => Directory.Delete(folder, recursive: true);

    [Fact]
    public void Pages_fill_both_grids_and_look_laid_out_by_hand()
    {
        var pages = Enumerable.Range(1, 12).SelectMany(month => MonthPlanner.Plan(2027, month, kinds).Pages).ToArray();
        Assert.Equal(365, pages.Length);
        foreach (var page in pages)
        {
            AssertFilled(page.Tiles, tile => tile.Position >> 8, tile => tile.LayoutSize >> 8, 4, 4);
            AssertFilled(page.Tiles, tile => tile.Position & 255, tile => tile.LayoutSize & 255, 3, 5);
            Assert.InRange(page.Slots.Count, 10, 12);
            Assert.Equal([0x1515], page.Tiles.Where(tile => tile.IsSnippet).Select(tile => tile.LayoutSize));
            Assert.Equal(kinds.Length, page.Slots.Select(slot => slot.Order.Kind).Distinct().Count());
            Assert.DoesNotContain(page.Slots, slot =>
                page.Slots.Any(other => other != slot && other.Tile.Usual.Touches(slot.Tile.Usual) && other.Order == slot.Order)
            );
        }
        var sundays = pages.Where(page => page.Date!.Value.DayOfWeek == DayOfWeek.Sunday).Average(page => page.Slots.Average(slot => slot.Order.Scale));
        var mondays = pages.Where(page => page.Date!.Value.DayOfWeek == DayOfWeek.Monday).Average(page => page.Slots.Average(slot => slot.Order.Scale));
        Assert.True(sundays > mondays * 1.15, $"Sundays {sundays:0.00}, Mondays {mondays:0.00}");
    }

    /// <summary>Otherwise, January 11 would have one in the crossword and in the word search beside it.</summary>
    [Fact]
    public void Puzzles_with_the_same_word_come_to_different_pages()
    {
        var month = MonthPlanner.Plan(2027, 1, PrintedKinds.InPrint);
        month = month with { Pages = [.. month.Pages.Select(static page => page with { Slots = [.. page.Slots.Where(HasWords)] })] };
        Assert.All(new PrintRun(month, 1, TestContext.Current.CancellationToken).Print(), static page =>
            Assert.DoesNotContain(page.SelectMany(PrintRun.WordsOf).CountBy(static word => word), static word => word.Value > 1)
        );

        static bool HasWords(PageSlot slot) => slot.Order.Kind.Facts.Category == PuzzleCategory.Word;
    }

    [Fact]
    public void Every_page_has_a_picture_even_if_none_is_near_the_top_of_the_deck()
    {
        Assert.All(MonthPlanner.Plan(2029, 7, PrintedKinds.InPrint).Pages, page =>
            Assert.Contains(page.Slots, slot => slot.Order.Kind.Facts.Category == PuzzleCategory.Picture)
        );
    }

    [Fact]
    public void A_new_kind_comes_as_often_as_the_others_after_published_months_without_it()
    {
        const PuzzleType newest = PuzzleType.CrossOut;
        var desk = MonthPlanner.NewDesk(PrintedKinds.InPrint);
        foreach (var page in PublishedMonth.All.SelectMany(static month => month.Pages))
            desk.Pass(page.Where(static type => type != newest));
        var times = Enumerable
            .Range(0, 30)
            .SelectMany(_ => desk.Deal(0.5, static kind => kind.Sizes).Orders)
            .CountBy(static order => order.Kind.Type)
            .ToDictionary();
        Assert.InRange(times[newest], times[PuzzleType.Circuit] - 3, times[PuzzleType.Circuit] + 3);
    }

    [Fact]
    public void Every_month_brings_two_special_issues_that_nobody_has_seen()
    {
        var issues = SpecialPlanner
            .PlanFirst(kinds)
            .Concat(Enumerable.Range(0, 130).SelectMany(month => SpecialPlanner.PlanMonth(new DateOnly(2026, 10, 1).AddMonths(month), kinds)))
            .ToArray();
        Assert.Equal(issues.Length, issues.Select(issue => issue.Id).Distinct().Count());
        Assert.Equal(issues.Length, issues.Select(issue => issue.Run).Distinct().Count());
        Assert.All(issues.Skip(1), issue => Assert.Equal(issue.Name, $"#{Shelf.Find(issue.Id)!.Value.Place}{issue.Name[issue.Name.IndexOf('.')..]}"));
    }

    [Theory]
    [InlineData(2027, 8)]
    [InlineData(2025, -40)]
    public void A_reprint_gives_the_same_rows_and_every_slot_has_its_puzzle(int year, int run)
    {
        var (first, second) = (Print("first.db", year, 1), Print("second.db", year, 8));
        Assert.Equal(first, second);
        Assert.InRange(first.Count, 28 * 10, 28 * 12);
        Assert.All(first, slot => Assert.Equal(run, slot.Id >> 16));
        Assert.Equal(first.Count, first.Select(slot => slot.Id).Distinct().Count());
    }

    [Theory]
    [InlineData(2027, 3, 28, "Easter")]
    [InlineData(2027, 11, 25, "Thanksgiving")]
    [InlineData(2028, 12, 25, "Christmas")]
    public void What_is_kept_for_a_great_day_is_shown_then_alone(int year, int month, int day, string name)
    {
        string[] kept = [.. WordStock.GreatDays.Single(fields => fields[0] == name)[2..].Select(Saying.LettersOf)];
        var shown = MonthPlanner
            .Plan(year, month, PrintedKinds.InPrint)
            .Pages.Where(page => page.Slots.Any(slot => slot.Card is { } card && kept.Contains(Saying.LettersOf(card.Deck.TitleOf(card.Card)))));
        Assert.Equal([new(year, month, day)], shown.Select(page => page.Date!.Value));
    }

    [Fact]
    public void No_hidden_word_returns_within_a_year()
    {
        var months = Enumerable.Range(0, 13).Select(new DateOnly(2027, 9, 1).AddMonths).ToArray();
        var issues = months
            .Select(static month => MonthPlanner.Plan(month.Year, month.Month, PrintedKinds.InPrint))
            .Concat(months.SelectMany(static month => SpecialPlanner.PlanMonth(month, PrintedKinds.InPrint)));
        string[] words =
        [
            .. issues
                .SelectMany(static issue => issue.Pages)
                .SelectMany(static page => page.Slots)
                .Where(static slot => slot.Order.Kind.Type == PuzzleType.WordGuess)
                .Select(static slot => slot.Card!.Deck.TitleOf(slot.Card.Card)),
        ];
        Assert.InRange(words.Length, 150, 400);
        Assert.Equal(words.Length, words.Distinct().Count());
    }

    /// <summary>The press prints equal orders of a month together and sorts them by difficulty; a holiday's puzzle must stay on its page.</summary>
    [Theory]
    [InlineData(2027, 12, 25)]
    [InlineData(2028, 10, 31)]
    public void A_puzzle_for_a_great_day_stays_on_its_page(int year, int month, int day)
    {
        var plan = MonthPlanner.Plan(year, month, PrintedKinds.InPrint);
        var (page, slot) = (plan.Pages[day - 1].Id, plan.Pages[day - 1].Slots.First(static slot => slot.Order.Kind.Stock == PictureStock.Name));
        var pictures = plan with { Pages = [.. plan.Pages.Select(page => page with { Slots = [.. page.Slots.Where(other => other.Order == slot.Order)] })] };
        var path = Path.Combine(folder, "pictures.db");
        using (var writer = new ContentWriter(path))
        {
            writer.CreateAllTables();
            IssuePrinter.Print(pictures, writer, 1, TestContext.Current.CancellationToken);
            writer.Complete();
        }
        using var content = ContentDatabase.Open(path, readOnly: true);
        var table = slot.Order.Kind.Facts.Table;
        Assert.Equal(
            slot.Card!.Deck.TitleOf(slot.Card.Card),
            content.Ask($"SELECT Title FROM IssuePagePuzzle AS slot JOIN {table} ON {table}.PuzzleID = slot.PuzzleID WHERE IssuePageID = {page}")
        );
    }

    [Fact]
    public void Content_opens_with_its_key_alone()
    {
        var path = Path.Combine(folder, "content.db");
        using (var writer = new ContentWriter(path))
        {
            writer.CreateAllTables();
            writer.Add("RudeWords", "drat");
            writer.Complete(ContentDatabase.SmallestFile);
        }
        Assert.InRange(new FileInfo(path).Length, ContentDatabase.SmallestFile, 2 * ContentDatabase.SmallestFile);
        using (var content = ContentDatabase.Open(path, readOnly: true))
            Assert.Equal("drat", content.Ask("SELECT Word FROM RudeWords"));

        using var stranger = new SqliteConnection($"Data Source={path};Pooling=False");
        Assert.Throws<SqliteException>(() =>
        {
            stranger.Open();
            stranger.Ask("SELECT Word FROM RudeWords");
        });
        Assert.Equal([path], Directory.GetFiles(folder));
    }

    private List<(int Page, int Type, int Position, int Id, string Grid)> Print(string name, int year, int cores)
    {
        var path = Path.Combine(folder, name);
        using (var writer = new ContentWriter(path))
        {
            IssuePrinter.Print(MonthPlanner.Plan(year, 2, kinds[..3]), writer, cores, TestContext.Current.CancellationToken);
            writer.Complete();
        }
        using var content = ContentDatabase.Open(path, readOnly: true);
        using var command = content.Prepare(
            """
            SELECT IssuePageID, Type, Position, slot.PuzzleID, coalesce(Sudoku.Grid, NoughtX.Grid, Futoshiki.Grid) FROM IssuePagePuzzle AS slot
            LEFT JOIN Sudoku ON Type = 9 AND Sudoku.PuzzleID = slot.PuzzleID
            LEFT JOIN NoughtX ON Type = 13 AND NoughtX.PuzzleID = slot.PuzzleID
            LEFT JOIN Futoshiki ON Type = 14 AND Futoshiki.PuzzleID = slot.PuzzleID
            WHERE Type > 1
            """
        );
        using var reader = command.ExecuteReader();
        var slots = new List<(int, int, int, int, string)>();
        while (reader.Read())
            slots.Add((reader.GetInt32(0), reader.GetInt32(1), reader.GetInt32(2), reader.GetInt32(3), Convert.ToHexString(reader.GetFieldValue<byte[]>(4))));
        return slots;
    }

    private static void AssertFilled(IReadOnlyList<PageTile> tiles, Func<PageTile, int> cell, Func<PageTile, int> size, int columns, int rows)
    {
        var covered = new List<int>();
        foreach (var tile in tiles)
            for (var x = 0; x < size(tile) / 10; x++)
            for (var y = 0; y < size(tile) % 10; y++)
                covered.Add(cell(tile) + x * 10 + y);
        Assert.Equal(Enumerable.Range(1, columns).SelectMany(column => Enumerable.Range(1, rows).Select(row => column * 10 + row)), covered.Order());
    }
}
