using Gridwise.AppFrame;
using Gridwise.Game.Tests.Pages;
using Gridwise.Player.Content;

namespace Gridwise.Game.Tests.Content;

public sealed class MonthFeedTests
{
    private const int MissedMonths = 12;

    [Fact]
    public void Who_comes_back_after_a_year_and_more_finds_todays_page_and_then_those_that_were_missed()
    {
        using var magazine = new Magazine(new DateTime(2028, 3, 14, 9, 0, 0));
        var driver = magazine.Driver;
        driver.Close();
        File.WriteAllText(
            Path.Combine(driver.Folder, "switches.json"),
            """{"Enabled":true,"Settings":{"Game_Welcome":false,"Game_Tutorial":false,"Game_NewDay":false}}"""
        );
        // An earlier session had started to print this month, and was interrupted.
        var printed = Directory.CreateDirectory(Path.Combine(driver.Folder, "printed")).FullName;
        File.WriteAllText(Path.Combine(printed, "202803.db"), "half a page");
        File.WriteAllText(Path.Combine(printed, "202803.db.1.draft"), "half a page");
        driver.Begin();
        driver.StepUntil(() => LoadGridwise.GamePlaying, 20, "the start of play");
        var months = new List<DateTime>();
        driver.StepUntil(() => HasNewMonths(1), 60, "today's page", isAtWork: IsPrinting);
        Assert.True(ManageIssues.instance!.FindToday(out _, out var page));
        Assert.Equal(13, page);
        for (var count = 2; count <= 2 + MissedMonths; count++)
            driver.StepUntil(() => HasNewMonths(count), 10, $"month {count} of those that were missed", isAtWork: IsPrinting);
        driver.AssertNoErrors();
        Assert.Empty(Directory.GetFiles(printed, "*.1.draft"));
        Assert.Equal(
            [new(2028, 3, 1), new(2028, 4, 1), .. Enumerable.Range(1, MissedMonths).Select(back => new DateTime(2028, 3, 1).AddMonths(-back))],
            months
        );

        // If the working copy is damaged, it is replaced, and everything printed here is merged again.
        driver.Close();
        File.WriteAllText(Path.Combine(driver.Folder, ContentFiles.WorkingName), "spoilt");
        driver.Begin();
        driver.StepUntil(() => LoadGridwise.GamePlaying, 20, "the start of play");
        Assert.Empty(months.Except(ManageIssues.instance!.Months.Select(month => month.Month)));
        Assert.NotNull(PuzzleDataManager.instance!.RepairNotice);
        // The months before those follow now.
        driver.StepUntil(
            () => ManageIssues.instance!.Months.Any(static month => month.Month == new DateTime(2026, 11, 1)),
            60,
            "the first month that was missed",
            isAtWork: IsPrinting
        );

        bool IsPrinting() => Directory.EnumerateFiles(printed, "*.draft").Any();

        bool HasNewMonths(int count)
        {
            months.AddRange(ManageIssues.instance!.Months.Select(month => month.Month).Where(month => month.Year > 2026).Except(months).ToList());
            return months.Count >= count;
        }
    }
}
