using System.Collections;
using Gridwise.Press.Composer;
using Gridwise.Press.Covers;

namespace Gridwise.Scenes.Gallery;

/// <summary>Shows full-screen adverts outside the game: the magazine's own for special issues, and one from a publisher.</summary>
public static class ShowGallery
{
    private const string Garden = """{"Formats":["interstitial"],"Title":"Garden week","Words":"Sixty new pictures.","Action":"[open.hub:specials]"}""";

    public static void Register()
    {
        AddShow();
        SceneList.Add("Advert", static () =>
        {
            var scene = Node.Filling("Advert");
            var stage = ShowScene.Build(scene);
            scene.Add<ShowAtStart>(start =>
                start.Show = () =>
                    stage.Play(
                        new LoadedAdvert(PublishedAdvert.Read("garden", Garden, out _)!.Advert, Texture.FromBytes(new ShelfCover(Shelf.Mixed, 1).Paint())!),
                        null,
                        static _ => { }
                    )
            );
            return scene;
        });
    }

    private static void AddShow() => SceneList.Add("Show", static () =>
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
        World.Current.LoadScene("Puzzles").Get<Gridwise.Puzzles.Framework.Puzzles>()!.TurnOffMenuMorePanel();
        ManageIssues.instance!.Decide();
        var carousel = new AdCarousel(0);
        carousel.Add(OwnShow.All);
        var source = new AdvertSource(carousel);
        while (true)
        {
            var loading = source.Load(AdFormat.Rewarded);
            yield return loading;
            if (loading.Result is not { } advert)
                yield break;
            stage.Play(advert, Prize.Tokens("", VideoAds.TokenReward), static _ => { });
            yield return Wait.While(() => stage.IsPlaying);
        }
    }
}
