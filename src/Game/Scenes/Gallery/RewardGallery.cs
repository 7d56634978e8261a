using System.Collections;
using Gridwise.Puzzles.Sudoku;

namespace Gridwise.Scenes.Gallery;

/// <summary>Shows the currency panel, the reward for a solved puzzle and the player's level, each on its own.</summary>
public static class RewardGallery
{
    private const int SampleID = 17;
    private const int SolvedBefore = 14;
    private const int OthersBefore = 240;

    public static void Register()
    {
        AddWallet("Wallet.Tokens", wallet =>
        {
            GameSaveManager.spend_Tokens(GameSaveManager.Tokens - 3);
            wallet.ShowFreeTokensTimer(227);
            wallet.ShowTokens();
        });
        AddWallet("Wallet.Coins", static wallet => wallet.ShowCoins());
        AddWallet("Wallet.Flight", static wallet => GameSaveManager.add_Coins(250, wallet.Node.Parent));
        AddReward("Reward", static (_, _, _) => { });
        AddReward("Reward.Page", static (_, page, _) =>
        {
            GameSaveManager.rewards.ActiveGiftcardReward("DR.30");
            FinishOthers(page);
        });
        AddReward("Reward.Month", FinishOthers);
        AddReward("Reward.Issue", FinishOthers, special: true);
        AddReward("Reward.Again", static (_, _, puzzle) => puzzle.Awarded = true);
        AddSuggestion("Reward.Suggestion", 9, null);
        AddSuggestion("Reward.Prize", 15, "DR.30");
        SceneList.Add("Level.Badges", ShowBadges);
        AddProgress("Level.Strip", static _ => { });
        AddProgress("Level.Opened", static progress => progress.ClickedStrip());
        AddProgress("Level.Statistics", static progress =>
        {
            progress.SetToEnd();
            progress.verticalScroller.CallLater(() => progress.verticalScroller.NormalisedY = 0, 0.2f);
        });
        AddProgress("Level.Next", static progress =>
        {
            progress.ClickedStrip();
            progress.achievements[0].Clicked();
        });
    }

    /// <summary>Shows the badges of all levels, and below them the medals for completed special issues.</summary>
    private static Node ShowBadges()
    {
        const float step = 300;
        var scene = Node.Filling("Badges");
        PageGround.Build(scene, Color.Bytes(47, 71, 116));
        for (var level = 1; level <= LevelBadge.Highest + 5; level++)
        {
            var badge = Node.At("Badge", scene, 60 + (level - 1) % 5 * step, 60 + (level - 1) / 5 * step, 200, 200).Add<LevelBadge>();
            (badge.Level, badge.Sign) = (level, "sudoku");
        }
        foreach (var (rank, (_, metal)) in HUBCompletedSpecialsStack.Awards.Index())
        {
            var medal = Node.At("Medal", scene, 110 + rank % 5 * step, 1000 + rank / 5 * 160, 92, 92);
            medal.Add<Rosette>().Metal = metal;
            Lay.Glyph(medal, "trophy", 22, 22, 48, metal.Ink);
        }
        return scene;
    }

    private static void AddProgress(string name, Action<PlayerProgress> show) => SceneList.Add(name, () =>
        {
            var scene = Node.Filling(name);
            PageGround.Build(scene, Theme.DeepBlue);
            var home = Node.Filling("Home", scene);
            HeaderScene.Build(home, Header.BarMode.HUB);
            var page = Node.Filling("Page", scene);
            page.Rect.Fill(top: 400);
            var progress = ProgressScene.Build(Node.Filling("Progress layer", scene), home, page);
            scene.Add<ShowAtStart>(start => start.Show = () => start.Run(Open()));
            return scene;

            IEnumerator Open()
            {
                World.Current.LoadScene("Puzzle Data");
                PuzzleDataManager.instance!.LoadData();
                yield return null;
                var statistics = GameSaveManager.Stats;
                statistics.ComputeXP();
                for (var solved = 0; solved < 268; solved++)
                    statistics.completedPuzzle(solved % 5 == 0 ? PuzzleType.PictureCross : PuzzleType.Sudoku, solved, out _);
                progress.UpdateXP(false);
                progress.OpenMini();
                show(progress);
            }
        });

    private static void AddSuggestion(string name, int done, string? prize) => SceneList.Add(name, () =>
        {
            var scene = Node.Filling(name);
            PageGround.Build(scene, Theme.DeepBlue);
            var panel = SuggestionCompletedScene.Build(scene);
            var task = new Tasks.Task { puzzleType = PuzzleType.Sudoku, message = "Start today's Daily Page!\nComplete today's Sudoku (1/11)" };
            var next = new Tasks.Task
            {
                puzzleType = PuzzleType.PictureCross,
                message = "Try something new!\nComplete this Picture Cross - we've made helpers free to get you started.",
            };
            scene.Add<ShowAtStart>(start =>
                start.Show = () =>
                {
                    foreach (var card in new[] { "TOKEN.30", "FH.15", prize })
                        if (card is not null)
                            GameSaveManager.rewards.StoreGiftcardReward(card);
                    panel.Show(new FinishedTask(task, done, prize), prize is null ? next : null);
                }
            );
            return scene;
        });

    private static void AddWallet(string name, Action<CurrencyPanel> show) => SceneList.Add(name, () =>
        {
            var scene = Node.Filling(name);
            PageGround.Build(scene, Theme.Page);
            HeaderScene.Build(scene, Header.BarMode.HUB);
            var wallet = WalletScene.Build(Node.Filling("Wallet layer", scene));
            WalletScene.BuildFlights(scene);
            scene.Add<ShowAtStart>(start =>
                start.Show = () =>
                {
                    World.Current.LoadScene("Puzzle Data");
                    start.CallLater(() => show(wallet), 0.1f);
                }
            );
            return scene;
        });

    /// <summary>Solves all other puzzles of the page.</summary>
    private static void FinishOthers(PageDefinition page)
    {
        foreach (var puzzle in page.Puzzles)
            PuzzleDataManager.instance!.ForceCompleted(puzzle.Type, puzzle.ID, true);
    }

    /// <summary>Solves all other puzzles of the issue.</summary>
    private static void FinishOthers(Issue issue, PageDefinition page, PuzzleData puzzle)
    {
        foreach (var other in issue.Pages)
            if (other != page)
                GameSaveManager.Stats.Recompute_StorePageComplete(Statistics.PageCode(issue, other));
        FinishOthers(page);
        issue.SetPercentageComplete(100);
    }

    /// <param name="prepare">Sets up the player's progress before the puzzle is solved.</param>
    private static void AddReward(string name, Action<Issue, PageDefinition, PuzzleData> prepare, bool special = false) => SceneList.Add(name, () =>
        {
            var scene = Node.Filling(name);
            var issues = scene.Add<ManageIssues>();
            var screens = scene.Add<ScreenTransitions>();
            var daily = DailyPageScene.Build(Node.Filling("Page screen", scene));
            screens.screen_dailyPage = daily;
            var reward = RewardScene.Build(Node.Filling("Reward screen", scene));
            WalletScene.Build(Node.Filling("Wallet layer", scene));
            WalletScene.BuildFlights(scene);
            scene.Add<ShowAtStart>(start => start.Show = () => start.Run(Open()));
            return scene;

            IEnumerator Open()
            {
                World.Current.LoadScene("Puzzle Data");
                PuzzleDataManager.instance!.LoadData();
                yield return null;
                var today = GameSaveManager.TimeNow().Date;
                var issue = PuzzleDataManager.instance.Issues.Find(issue => special ? !issue.HasDate : issue.ContainsDate(today))!;
                var page = issue.Pages[special ? 0 : issue.FindPage(today)];
                issues.SetActiveIssue(issue);
                daily.SetPage(issue, page.PageNumber - 1, page);
                GameSaveManager.Stats.ComputeXP();
                for (var solved = 0; solved < SolvedBefore; solved++)
                    GameSaveManager.Stats.completedPuzzle(PuzzleType.Sudoku, solved, out _);
                for (var solved = 0; solved < OthersBefore; solved++)
                    GameSaveManager.Stats.completedPuzzle(PuzzleType.PictureCross, solved, out _);
                var id = page.Puzzles.Find(static puzzle => puzzle.Type == PuzzleType.Sudoku)?.ID ?? SampleID;
                var puzzle = SudokuSamples.SolvedSudoku();
                prepare(issue, page, puzzle);
                reward.Configure(PuzzleReward.Book(puzzle, PuzzleType.Sudoku, id, issue, page), 0, Solved(scene), "Sudoku: #5017");
                reward.FullyVisible();
            }
        });

    private static Texture Solved(Node scene)
    {
        var board = SudokuScene.BuildMiniature(scene);
        board.PlayGame(SampleID, SudokuSamples.SolvedSudoku());
        var picture = new Texture(640, 640);
        picture.Draw(board.Node, 640 / board.Rect.Width);
        return picture;
    }
}
