/*
 * Registers scenes that show magazine pages in different states, from an untouched page to quizzes
 * and a narrow layout. Registering stores functions; a scene is built when its function is called.
 * The scenes with pages carry an Opening, which loads the puzzle data and the games over several
 * frames, finds an issue and passes it to Show. In Build, that callback sets the page, runs a
 * first action, makes the textures, shows the screen and runs a second action.
 */
using System.Collections;

namespace Gridwise.Scenes.Gallery;

/// <summary>Shows pages of the magazine outside the game, for the current date.</summary>
public static class DailyPageGallery
{
    public static void Register()
    {
        // The first action changes progress before the textures are made. The second needs a page
        // that is already visible.
        SceneList.Add("Daily page", () => Build(today: true, PlayALittle, Point));
        SceneList.Add("Special page", () => Build(today: false, PlayALittle, Point));
        SceneList.Add("First visit", () => Build(today: true, null, () => DailyPageScreen.ActivePageView!.HotOffThePress!.Show()));
        // Completing comes first, so the textures are made from the completed page.
        SceneList.Add("Completed page", () => Build(today: true, () => DailyPageScreen.ActivePageView!._CompletePage(), null));
        SceneList.Add("Last page", () => Build(today: true, null, () => DailyPageScreen.instance!.TurnForward()));
        SceneList.Add("Quiz.Anagram", () => Build(today: true, null, () => DailyPageScreen.instance!.PlaySnippet_Anagram("DIRTY ROOM", "DORMITORY")));
        SceneList.Add("Quiz.Letters", () =>
            Build(today: true, null, () => DailyPageScreen.instance!.PlaySnippet_MissingLetters("A chick that has just left its egg", "HaTChLInG\rbeo"))
        );
        SceneList.Add("Quiz.Question", () =>
            Build(today: true, null, () =>
                DailyPageScreen.instance!.PlaySnippet_Question(
                    "Which city is the capital of Scotland?",
                    "Glasgow\r=Edinburgh;It has been since 1437\rPerth\rDundee"
                )
            )
        );
        SceneList.Add("Narrow page", BuildNarrow);
        SceneList.Add("Busy", () =>
        {
            var scene = Node.Filling("Busy");
            BusyScene.Build(scene).Active = true;
            return scene;
        });
    }

    /// <summary>
    /// Either action may be null and is then skipped. Both run long after this method has returned,
    /// once the content is loaded.
    /// </summary>
    private static Node Build(bool today, Action? before, Action? after)
    {
        var scene = Scene("Daily page");
        var screen = DailyPageScene.Build(Node.Filling("Page screen", scene));
        scene.Add<Opening>().Show = issue =>
        {
            // If no page matches the date, a negative index becomes 0 and the first page is shown.
            var index = Math.Max(0, issue.FindPage(GameSaveManager.TimeNow().Date));
            screen.SetPage(issue, index, issue.Pages[index]);
            before?.Invoke();
            screen.BuildPuzzleTextures();
            screen.AboutToShow();
            screen.OnVisible();
            after?.Invoke();
        };
        // Setting this after adding the component is in time, as Open reads it after its second
        // yield.
        scene.Get<Opening>()!.Today = today;
        return scene;
    }

    /// <summary>Shows a page with three columns, as in a tall, narrow window.</summary>
    private static Node BuildNarrow()
    {
        var scene = Scene("Narrow page");
        PageGround.Build(scene, Theme.DeepBlue);
        // This is a bare view without a DailyPageScreen, so actions that go through the screen's
        // static members don't belong here.
        var view = DailyPageScene.BuildView(scene, "Page", null, 64, 1080, 1920);
        scene.Add<Opening>().Show = issue =>
        {
            view.AssignPage(issue.Pages[Math.Max(0, issue.FindPage(GameSaveManager.TimeNow().Date))], issue, false);
            view.BuildTextures();
        };
        return scene;
    }

    private static Node Scene(string name)
    {
        var scene = Node.Filling(name);
        // Both components are in place before a page is built or an issue shown.
        scene.Add<RenderPuzzlesToTextures>();
        scene.Add<ScreenTransitions>();
        return scene;
    }

    /// <summary>Begins and solves some of the puzzles, so that all badges are visible.</summary>
    private static void PlayALittle()
    {
        // Opening has loaded the "Puzzle Data" scene before Show runs, so the instance exists by
        // now.
        var content = PuzzleDataManager.instance!;
        var number = 0;
        foreach (var tile in DailyPageScreen.ActivePageView!.ActivePanels.Where(tile => tile.HasPuzzle))
        {
            // Counts just the tiles with a puzzle and goes round 0 to 4. 0 leaves the tile alone,
            // 1 to 3 save that number as the unlocked difficulty, and 4 completes the puzzle.
            // Seven tiles get 0, 1, 2, 3, 4, 0, 1.
            var state = number++ % 5;
            if (state is 1 or 2 or 3)
                content.SavePuzzleUnlocked(tile.PuzzleType, tile.PuzzleID, (PuzzleDifficulty)state);
            if (state == 4)
                content.ForceCompleted(tile.PuzzleType, tile.PuzzleID, false);
            // Comes after the saving, so that the tile shows its new state.
            tile.UpdateIt();
        }
    }

    /// <summary>Highlights one tile as found by a search, and another as a suggestion.</summary>
    private static void Point()
    {
        var tiles = DailyPageScreen.ActivePageView!.ActivePanels;
        // Index 6 is used below, so at least seven tiles are needed.
        if (tiles.Count < 7)
            return;
        tiles[6].Hilight(true, false);
        tiles[5].Face.ShowSuggestion(Color.Bytes(112, 82, 176), Theme.OnColour);
    }

    /// <summary>Loads content and games, then shows an issue.</summary>
    private sealed class Opening : Component
    {
        /// <summary>
        /// Must be set before Open reaches its end, since nothing there checks for null.
        /// </summary>
        public Action<Issue> Show { get; set; } = null!;
        public bool Today { get; set; } = true;

        protected override void OnStarted() => Run(Open());

        /// <summary>
        /// The order matters: the first scene provides the PuzzleDataManager whose data is loaded
        /// next, and the games follow a frame later. Another frame passes before their menu panel
        /// is turned off and an issue is looked for.
        /// </summary>
        private IEnumerator Open()
        {
            World.LoadScene("Puzzle Data");
            PuzzleDataManager.instance!.LoadData();
            yield return null;
            var games = World.LoadScene("Puzzles").Get<Gridwise.Puzzles.Framework.Puzzles>()!;
            yield return null;
            games.TurnOffMenuMorePanel();
            var today = GameSaveManager.TimeNow().Date;
            // Takes the first issue that contains today, or the first without a date. If there is
            // none, Show isn't called and the page stays unfilled.
            if (PuzzleDataManager.instance.Issues.Find(issue => Today ? issue.ContainsDate(today) : !issue.HasDate) is { } found)
                Show(found);
        }
    }
}
