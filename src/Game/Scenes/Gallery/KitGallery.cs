/*
 * Registers the scenes for the shared controls, most of them built by a class of their own. The
 * footer scene is built here: it stacks several footers, and each gets its content from a callback
 * once the scene has started.
 */
namespace Gridwise.Scenes.Gallery;

/// <summary>Shows the shared parts of the game's screens, to look at and to try.</summary>
public static class KitGallery
{
    public static void Register()
    {
        SceneList.Add("Animations", AnimationsScene.Build);
        SceneList.Add("Animator", AnimatorScene.Build);
        SceneList.Add("Kit", KitScene.Build);
        SceneList.Add("Screens", ScreensScene.Build);
        SceneList.Add("Pinch", PinchScene.Build);
        SceneList.Add("Arrangements", ArrangementsScene.Build);
        SceneList.Add("Game alone", GameAloneScene.Build);
        SceneList.Add("Footer", BuildFooters);
    }

    /// <summary>Shows everything that a page's footer can contain.</summary>
    private static Node BuildFooters()
    {
        var scene = Node.Filling("Footers");
        PageGround.Build(scene, Theme.Page);
        Foot(_ => { });
        Foot(foot => foot.ShowActivePuzzle(false, PuzzleType.Sudoku, 17, PuzzleDifficulty.Medium));
        Foot(foot => foot.ShowActiveEvent("The lost photograph", "Pieces to find:", "12", "3 days"));
        Foot(foot =>
        {
            foot.ShowTutorial(true);
            foot.SetTutorialMessage("Choose a puzzle to begin", true, 0.6f);
        });
        return scene;

        // Adds one footer below the last. The top comes from the number of children the scene has
        // before the call: one child gives 60, two give 260, so footers 140 high stand 60 apart.
        void Foot(Action<Footer> show)
        {
            var foot = Lay.Area(scene, "Foot", 0, scene.Children.Count * 200 - 140, World.Width, 140, Theme.Paper).Node;
            var (name, cover, progress) = FooterScene.Build(foot, 133, 20);
            (name.Value, cover.Node.Active, progress.Node.Active) = ("October 2026 issue", false, false);
            // Waits for the start, so that the footer's components are ready before show changes
            // them.
            foot.Add<ShowAtStart>(start => start.Show = () => show(foot.GetBelow<Footer>()!));
        }
    }
}
