using System.Collections;

namespace Gridwise.Scenes;

/// <summary>The home screen alone, with the shipped issues, in each of its states.</summary>
public static class HomeGallery
{
    public static void Register()
    {
        Add("Home", HUBMode.Summary);
        Add("Home.Suggestions", HUBMode.Challenges);
        Add("Home.Month", HUBMode.Calendar);
        Add("Home.Specials", HUBMode.Specials);
        Add("Home.Search", HUBMode.Calendar, _ => ManageIssues.instance!.Clicked_PuzzleType(PuzzleType.Sudoku));
        Add("Home.Day", HUBMode.Summary, home => home.monthlyCalendar.Clicked_PlayToday());
    }

    private static void Add(string name, HUBMode mode, Action<HUBScreen>? then = null) => SceneList.Add(name, () =>
    {
        var scene = Node.Filling(name);
        var issues = scene.Add<ManageIssues>();
        var home = HomeScene.Build(Node.Filling("Home screen", scene), issues);
        HomeScene.BuildPopups(home, PopupsScene.BuildFirst(scene).Node);
        scene.Add<ShowAtStart>(start => start.Show = () => start.Run(Open()));
        return scene;

        IEnumerator Open()
        {
            scene.World!.LoadScene("Puzzle Data");
            yield return PuzzleDataManager.instance!.LoadData();
            issues.Decide();
            home.FinalizeSetup();
            home.SetDefaultMode(mode, null, null);
            home.OnEntering(false);
            home.OnEntered();
            yield return null;
            then?.Invoke(home);
        }
    });
}
