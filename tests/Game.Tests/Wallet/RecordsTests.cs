using Gridwise.Engine.Testing;
using Gridwise.Game.Tests.Save;
using Gridwise.Player.Content;
using Gridwise.Player.Save;
using Gridwise.Player.Wallet;
using Gridwise.Rules;
using CustomTypes = Gridwise.Wallet.Achievement.CustomTypes;
using trans_type = Gridwise.Player.Wallet.Transactions.trans_type;

namespace Gridwise.Game.Tests.Wallet;

/// <summary>Tests the records of the player's progress: counts, levels, points, ledger entries and bonus cards.</summary>
public sealed class RecordsTests : IDisposable
{
    private readonly Driver driver = SavedGame.Start();

    private static Statistics Stats => GameSaveManager.Stats;

    private static Rewards Cards => GameSaveManager.rewards;

    public void Dispose() => driver.Dispose();

    [Theory]
    [InlineData(5032024, "2024-03-05")]
    [InlineData(32024, "2024-03-01")]
    [InlineData(31122029, "2029-12-31")]
    [InlineData(31022024, "0001-01-01")]
    [InlineData(0, "0001-01-01")]
    [InlineData(-5032024, "0001-01-01")]
    public void A_date_code_is_a_day_or_nothing(int code, string day) => Assert.Equal(day, $"{Statistics.ConvertCompressedDate(code):yyyy-MM-dd}");

    [Theory]
    [InlineData(PuzzleType.Codeword, 1, 0, 1)]
    [InlineData(PuzzleType.Sudoku, 2, 3, 8)]
    [InlineData(PuzzleType.Sudoku, 10, 300, 400)]
    [InlineData(PuzzleType.Armada, 11, 200, 250)]
    [InlineData(PuzzleType.Armada, 0, 0, 1)]
    public void A_level_lasts_from_count_to_count(PuzzleType type, int level, int from, int to)
    {
        Statistics.getAchievementPuzzleRange(type, level, out var min, out var max, out _);
        Assert.Equal((from, to), (min, max));
    }

    /// <summary>The game adds up all kinds when it starts, on each computer that has merged such a save.</summary>
    [Fact]
    public void Whoever_writes_any_number_into_his_statistics_can_still_play()
    {
        var cheat = Statistics.FromSaveData("""{"puzzlesCompleted":[2147483647,2147483647],"achievementLevel":[2147483647,2147483647]}""");
        Assert.True(cheat.PuzzlesCompleted > 0 && cheat.AchievementsWon > 0);
    }

    [Fact]
    public void Each_solved_puzzle_climbs_one_level_at_most_and_a_recount_all()
    {
        var awards = Enumerable
            .Range(0, 9)
            .Select(id =>
            {
                Stats.completedPuzzle(PuzzleType.Sudoku, id, out var award);
                return award;
            });
        Assert.Equal("1 1 2:0.0 2 2 2 2 3:0.0 3", string.Join(' ', awards));
        Assert.True(Stats.SetPuzzlesCompleted(PuzzleType.WordSlide, 30));
        Assert.Equal(6, Stats.getAchievementLevel(PuzzleType.WordSlide));
        Stats.SetPuzzlesCompleted(PuzzleType.Codeword, 4);
        Stats.SetPuzzlesCompleted(PuzzleType.WordSlide, 9);
        Assert.Equal((PuzzleType.WordSlide, 1), (Stats.FindNearestAchievement(out var nearest), nearest));
    }

    [Fact]
    public void Days_make_weeks_and_months_and_a_year_of_months()
    {
        var content = PuzzleDataManager.instance!;
        Stats.ComputeXP();
        var firstDay = new DateTime(2025, 1, 1);
        for (var month = firstDay; month.Year == 2025; month = month.AddMonths(1))
        {
            var issue = new Issue();
            issue.Setup(month.Year * 100 + month.Month, "", "", Statistics.GetCompressedDate(month), 1);
            for (var day = month; day.Month == month.Month; day = day.AddDays(1))
                issue.Add(new PageDefinition(issue.dbID * 100 + day.Day, Statistics.GetCompressedDate(day), day.Day));
            content.Issues.Add(issue);
        }
        var pages = content.Issues.SelectMany(issue => issue.Pages).ToList();
        new Random(1).Shuffle(System.Runtime.InteropServices.CollectionsMarshal.AsSpan(pages));
        var months = 0;
        foreach (var page in pages)
        {
            Assert.True(Stats.completedPage(page.dbID, page.Date, page.PageNumber, out var pageAward, out var issueAward, true));
            Assert.NotNull(pageAward);
            if (issueAward is not null)
                months++;
            Assert.False(Stats.completedPage(page.dbID, page.Date, page.PageNumber, out _, out _, true));
        }
        Assert.Equal((12, 365, 51, 12, 1), (months, Stats.XP_Days, Stats.XP_Weeks, Stats.XP_Months, Stats.XP_MonthsX12));
        Assert.Equal(10, Stats.getAchievementLevelCustom(CustomTypes.Issues));
        // The points for 365 days, 51 weeks, 12 months and a year. Calculating them again gives the same.
        Assert.Equal(3650 + 5100 + 2400 + 1000, Stats.XP);
        // That is also true on the evening of the last Sunday.
        driver.World.Clock.Date = new DateTime(2025, 12, 28, 22, 0, 0);
        Assert.Equal(Stats.XP, Stats.ComputeXP());

        // The days around New Year are in a week that belongs to two years.
        var week = new DateTime(2024, 12, 30);
        Assert.False(Stats.HasWeekBeenCompleted(week, out _));
        Stats.Recompute_StorePageComplete(30122024);
        Stats.Recompute_StorePageComplete(31122024);
        Assert.True(Stats.HasWeekBeenCompleted(week.AddDays(6), out var number));
        Assert.Equal(1, number);
        Assert.Equal(3670 + 5200 + 2400 + 1000, Stats.ComputeXP());
    }

    [Fact]
    public void A_special_issue_is_complete_with_its_last_page()
    {
        var issue = new Issue();
        issue.Setup(7, "7. Orchard", "", 0, 1);
        foreach (var number in new[] { 1, 3 })
            issue.Add(new PageDefinition(number, 0, number));
        PuzzleDataManager.instance!.Issues.Add(issue);
        Stats.completedPage(1, 0, 1, out _, out var first, true);
        Stats.completedPage(3, 0, 3, out var page, out var last, true);
        Assert.Null(first);
        Assert.Equal((CustomTypes.SpecialPage, 3, true), (page!.CustomType, page.Level, page.IsNew));
        Assert.Equal((CustomTypes.SpecialIssues, 2, true), (last!.CustomType, last.Level, last.IsNew));
        Assert.True(Stats.IsPageComplete(1879055195) && Stats.IsIssueComplete(7));
        Stats.removeCompletedPage(3, 0, 3);
        Assert.False(Stats.IsPageComplete(1879055195));
    }

    [Fact]
    public void A_wrong_clock_costs_no_free_token_for_long()
    {
        Assert.Equal(Statistics.Never, Stats.SecondsSince_LastFreeToken());
        driver.World.Clock.Date += TimeSpan.FromDays(3650);
        Stats.ReceivedFreeToken();
        Stats.ShownDailyReward();
        driver.World.Clock.Date -= TimeSpan.FromDays(3650);
        Assert.Equal((0, Statistics.Never), (Stats.SecondsSince_LastFreeToken(), Stats.DaysSince_LastDailyReward()));
        driver.World.Clock.Date += TimeSpan.FromSeconds(299);
        Assert.Equal(299, Stats.SecondsSince_LastFreeToken());
        driver.World.Clock.Date += TimeSpan.FromHours(2);
        Assert.Equal(1500, Stats.SecondsSince_LastFreeToken());
    }

    [Fact]
    public void Another_computers_wrong_clock_pays_no_day_twice_and_costs_neither_streak_nor_token()
    {
        var (other, today) = (new Statistics(), driver.World.Clock.Date);
        for (var day = 0; day < 70; day++)
        {
            driver.World.Clock.Date = new DateTime(2031, 1, 1).AddDays(day);
            other.ShownDailyReward();
            other.ReceivedFreeToken();
        }
        driver.World.Clock.Date = today;
        Stats.ShownDailyReward();
        Stats.ConsecutiveDailyRewards = 4;
        Stats.ReceivedFreeToken();
        driver.World.Clock.Date += TimeSpan.FromSeconds(100);
        Stats.Merge(other);
        Assert.Equal((0, 4, 100), (Stats.DaysSince_LastDailyReward(), Stats.ConsecutiveDailyRewards, Stats.SecondsSince_LastFreeToken()));
    }

    [Fact]
    public void A_new_computer_costs_neither_the_reward_of_its_first_day_nor_the_streak()
    {
        var (home, school) = (new Statistics(), new Statistics());
        home.ShownDailyReward();
        home.ConsecutiveDailyRewards = 3;
        driver.World.Clock.Date += TimeSpan.FromDays(1);
        school.ShownDailyReward();
        Stats.ShownDailyReward();
        Stats.Merge(home);
        home.Merge(school);
        Assert.All([Stats, home], static merged => Assert.Equal((1, 3), (merged.DaysSince_LastDailyReward(), merged.ConsecutiveDailyRewards)));
    }

    [Fact]
    public void Days_on_two_computers_are_days_in_a_row_even_if_a_save_comes_late()
    {
        var (laptop, desktop) = (new Statistics(), new Statistics());
        foreach (var played in new[] { laptop, laptop, desktop, laptop })
        {
            driver.World.Clock.Date += TimeSpan.FromDays(1);
            played.ShownDailyReward();
            played.ConsecutiveDailyRewards = 1;
        }
        desktop.Merge(laptop);
        laptop.Merge(desktop);
        Assert.Equal((3, 3), (laptop.ConsecutiveDailyRewards, desktop.ConsecutiveDailyRewards));
    }

    [Fact]
    public void A_second_computer_goes_on_with_the_streak_on_its_first_day()
    {
        var other = new Statistics();
        other.ShownDailyReward();
        other.ConsecutiveDailyRewards = 3;
        Stats.ShownDailyReward();
        Stats.Merge(other);
        Assert.Equal(3, Stats.ConsecutiveDailyRewards);
    }

    [Theory]
    [InlineData("sH;h3;p9;i57;n1;c20", trans_type.Used_Helper, -20, 0, "sH;h3;p9;i57;n1;", "Used Helper: Sudoku:57:1, sCoins:20, CheckForErrors")]
    [InlineData("sU;p9;i57;t15;s0", trans_type.Unlocked_Puzzle, 0, -15, "sU;p9;i57;", "Puzzle Unlocked: Sudoku:57, sTokens:15")]
    [InlineData(
        "rR;p5;i12;n1;x3;c10",
        trans_type.Reward_Puzzle_InGame,
        10,
        0,
        "rR;p5;i12;n1;",
        "InPuzzle reward: Crossword_Diamond:12:1, rCoins:10, rTokens:0"
    )]
    [InlineData("rD;m60.2024;t5;c100;s0", trans_type.Daily_Reward, 100, 5, "rD;m60.2024;", "DailyReward: Thu 29-Feb-24, rCoins:100, rTokens:5")]
    [InlineData(
        "pI;dfree.tokens;i08DC398289C9C000;t5;c0;more",
        trans_type.Purchase,
        0,
        5,
        "pI;dfree.tokens;i08DC398289C9C000;",
        "Purchased: free.tokens, rCoins:0, rTokens:5"
    )]
    [InlineData("sG;dCOIN.250;m638", trans_type.Used_BonusCard, 250, 0, "sG;dCOIN.250;m638", "Used Bonus Card: COIN.250")]
    [InlineData("rB;n3;dCOIN.250", trans_type.Reward_BonusCard, 0, 0, "rB;n3;", "Rewarded a Bonus Card: AwardID:3, Card:COIN.250")]
    [InlineData("rL;m1500;n4;t3;c20", trans_type.Reward_LoyaltyCard, 20, 3, "rL;m1500;", "Loyalty Reward: Fri 09-Feb-24, rCoins:20, rTokens:3, rPoints:4")]
    [InlineData("rL;m1500;c20", trans_type.Unknown, 0, 0, "rL;m1500;c20", "Unknown")]
    [InlineData("rP;p9;i57;d9022024;t0;c50", trans_type.Unknown, 0, 0, "rP;p9;i57;d9022024;t0;c50", "Unknown")]
    [InlineData("rX;p9;i57;t2;cmany", trans_type.Unknown, 0, 0, "rX;p9;i57;t2;cmany", "Unknown")]
    [InlineData("sU;;i57;t15;s0", trans_type.Unknown, 0, 0, "sU;;i57;t15;s0", "Unknown")]
    [InlineData("rS;dFB;m61.2024;c25", trans_type.Unknown, 25, 0, "rS;dFB;m61.2024;", "Unknown:rS;dFB;m61.2024;c25")]
    public void A_line_is_read_whole_or_not_at_all(string line, trans_type type, int coins, int tokens, string identity, string words)
    {
        var read = new Transactions.transaction_to_process(line);
        Assert.Equal((type, coins, tokens, identity, words), (read.type, read.coins, read.tokens, read.searchString, read.ToString()));
    }

    [Fact]
    public void A_document_tells_the_level_and_loses_only_what_is_damaged()
    {
        Stats.ComputeXP();
        for (var id = 0; id < 268; id++)
            Stats.completedPuzzle(PuzzleType.Sudoku, id, out _);
        var (data, points, told) = (Stats.GetFSSaveData_Stats(), Stats.GetFSSaveData_XP(Stats.GetXP_SaveData()), new List<string>());
        Assert.Equal(2, (int)points["Level"]!);
        // Reading must give the values that were written, as they would be sent again otherwise.
        Assert.Equal(Stats.GetXP_SaveData(), Statistics.GotFSSaveData_XP(points, told.Add));
        Assert.Equal(Stats.GetSaveData(), Statistics.GotFSSaveData_Stats(data, told.Add).GetSaveData());
        Assert.Empty(told);
        data["Total Welcome"] = "none";
        Assert.Equal(268, Statistics.GotFSSaveData_Stats(data, told.Add).PuzzlesCompleted);
        Assert.Single(told);
    }

    [Fact]
    public void A_computer_that_knows_no_other_keeps_its_ledger_and_books_a_level_once()
    {
        Assert.True(Transactions.Awarded_Achievement(50, 0, PuzzleType.Sudoku, 12));
        Assert.True(Transactions.Awarded_Achievement(50, 0, PuzzleType.Sudoku, 1));
        Assert.False(Transactions.Awarded_Achievement(50, 0, PuzzleType.Sudoku, 1));
        for (var day = 0; day < 30; day++)
        {
            for (var times = 0; times < 2; times++)
                Transactions.Spent_HelperUsed(Transactions.Helper.Help, 5, PuzzleType.Sudoku, 57);
            driver.World.Clock.Date += TimeSpan.FromDays(1);
            driver.StepSeconds(1);
        }
        var lines = Transactions.local_transaction_list;
        Assert.Equal(31, lines.Count(line => line.StartsWith("nD;", StringComparison.Ordinal)));
        Assert.Equal(60, lines.Count(line => line.StartsWith("sH;", StringComparison.Ordinal)));
        Assert.Equal(lines.Count, lines.Distinct().Count());
    }

    /// <summary>The clock was years ahead when the card was used. It is corrected while the boost is active, or while the game is closed.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_boost_of_a_wrong_clock_runs_no_longer_than_its_card_says(bool closed)
    {
        driver.World.Clock.Date = new DateTime(2031, 1, 1);
        Cards.ActiveGiftcardReward("DR.15");
        driver.World.Clock.Date += TimeSpan.FromMinutes(10);
        driver.StepSeconds(1);
        if (closed)
            driver.Close();
        if (closed)
            driver.Begin(new DateTime(2026, 10, 14));
        else
            driver.World.Clock.Date = new DateTime(2026, 10, 14);
        driver.StepSeconds(1);
        Assert.InRange(Cards.MinutesLeft(BonusCard.DoubleRewards), 4.9f, 5);
        driver.World.Clock.Date += TimeSpan.FromMinutes(5);
        driver.StepSeconds(1);
        Assert.False(Cards.isActive_DoubleRewards);
    }

    [Fact]
    public void A_boost_runs_for_its_minutes_also_while_the_game_is_closed()
    {
        Cards.StoreGiftcardReward("FH.15");
        Assert.True(Cards.ActiveGiftcardReward("FH.15"));
        Assert.True(Cards.ActiveGiftcardReward("DR.30"));
        Assert.False(Cards.ActiveGiftcardReward("DR.long"));
        Assert.Equal((20, 0), Prices());
        driver.World.Clock.Date += TimeSpan.FromMinutes(14.5);
        Assert.InRange(Cards.MinutesLeft(BonusCard.FreeHelpers), 0.49f, 0.51f);
        driver.Close();
        driver.Begin();
        Assert.Equal((20, 0), Prices());
        Assert.Equal((0, 2), (Cards.TotalAwardedGiftCards, Cards.TotalActiveGiftCards));
        driver.StepSeconds(32);
        Assert.Equal((20, 7), Prices());
        driver.World.Clock.Date += TimeSpan.FromMinutes(15);
        driver.StepSeconds(1);
        Cards.ActiveGiftcardReward("HH.30");
        Assert.Equal((10, 3), Prices());

        static (int Reward, int Help) Prices()
        {
            var (tokens, coins, help) = (0, 10, 7);
            Cards.AdjustReward(ref tokens, ref coins);
            Cards.AdjustHelperCost(ref help);
            return (coins, help);
        }
    }
}
