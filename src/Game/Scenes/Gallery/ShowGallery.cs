using System.Collections;

namespace Gridwise.Scenes.Gallery;

/// <summary>The magazine's own shows outside the game, one special issue after the other.</summary>
public static class ShowGallery
{
    public static void Register() => SceneList.Add("Show", static () =>
    {
        var scene = Node.Filling("Show");
        scene.Add<ManageIssues>();
        scene.Add<RenderPuzzlesToTextures>();
        scene.Add<ScreenTransitions>();
        var stage = ShowScene.Build(scene);
        scene.Add<ShowAtStart>(start => start.Show = () => start.Run(PlayAll(stage)));
        return scene;
    });

    private static IEnumerator PlayAll(VelmoraRewardedVideo stage)
    {
        World.Current.LoadScene("Puzzle Data");
        PuzzleDataManager.instance!.LoadData();
        yield return null;
        World.Current.LoadScene("Puzzles").Get<Puzzles>()!.TurnOffMenuMorePanel();
        ManageIssues.instance!.Decide();
        var carousel = new AdCarousel(0);
        carousel.Add(OwnShow.All);
        var source = new AdvertSource(carousel);
        while (true)
        {
            var loading = source.Load(AdFormat.Rewarded);
            yield return loading;
            if (loading.Result is not { } advert) yield break;
            stage.Play(advert, Prize.Tokens("", VideoAds.TokenReward), static _ => { });
            yield return Wait.While(() => stage.IsPlaying);
        }
    }
}
