using System.Collections;

namespace Gridwise.Scenes;

/// <summary>The page screen alone, on the day the game is started on, or on a special issue's page.</summary>
public static class DailyPageGallery
{
    public static Node Build(bool special)
    {
        var scene = Node.Filling("Daily page");
        scene.Add<RenderPuzzlesToTextures>();
        scene.Add<ScreenTransitions>();
        var page = DailyPageScene.Build(Node.Filling("Page screen", scene));
        scene.Add<Opening>(opening =>
        {
            opening.Page = page;
            opening.Special = special;
        });
        return scene;
    }

    private sealed class Opening : Component
    {
        public DailyPageScreen Page { get; set; } = null!;
        public bool Special { get; set; }

        protected override void OnStarted() => Run(Open());

        private IEnumerator Open()
        {
            World.LoadScene("Puzzle Data");
            yield return PuzzleDataManager.instance!.LoadData();
            var games = World.LoadScene("Puzzles").Get<Puzzles>()!;
            games.ReadyAllScreens();
            yield return null;
            games.ReadyComplete();
            var today = GameSaveManager.TimeNow().Date;
            var issue = PuzzleDataManager.instance.Issues.Find(issue => Special ? !issue.HasDate : issue.ContainsDate(today));
            if (issue is null) yield break;
            var index = Math.Max(0, issue.FindPage(today));
            Page.SetPage(issue, index, issue.Pages[index]);
            PlayALittle();
            Page.BuildPuzzleTextures();
            Page.AboutToShow();
            Page.OnVisible();
            Point();
        }

        /// <summary>Plays a little on each puzzle, so that every badge is seen.</summary>
        private static void PlayALittle()
        {
            var content = PuzzleDataManager.instance!;
            var tiles = DailyPageScreen.ActivePageView!.ActivePanels.Where(tile => tile.HasPuzzle).ToList();
            for (var i = 0; i < tiles.Count; i++)
            {
                var (type, id) = (tiles[i].PuzzleType, tiles[i].PuzzleID);
                if (i % 5 is 1 or 2 or 3) content.SavePuzzleUnlocked(type, id, (PuzzleDifficulty)(i % 5));
                if (i % 5 == 4) content.ForceCompleted(type, id, false);
                tiles[i].UpdateIt();
            }
        }

        /// <summary>One tile is searched for, another is today's task.</summary>
        private static void Point()
        {
            var tiles = DailyPageScreen.ActivePageView!.ActivePanels;
            if (tiles.Count < 7) return;
            tiles[6].Hilight(true, false, false);
            tiles[5].Face.ShowSuggestion(Color.Bytes(112, 82, 176), Theme.OnColour);
        }
    }
}
