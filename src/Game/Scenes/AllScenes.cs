using Gridwise.Scenes.Gallery;

namespace Gridwise.Scenes;

/// <summary>All scenes that can be started by name. Each is a function that builds an inactive object tree. To add a scene, add a line.</summary>
public static class AllScenes
{
    public static void Register()
    {
        GameScenes.Register();
        SceneList.Add("Title", TitleScene.Build);
        SceneList.Add("Parts", PartsScene.Build);
        PopupGallery.Register();
        foreach (var kind in PuzzleKinds.All)
            kind.RegisterSamples(static parent => HeaderScene.Build(parent, Header.BarMode.Game));
        HomeGallery.Register();
        RewardGallery.Register();
        SceneList.Add("Graphics", GraphicsScene.Build);
        SceneList.Add("Text", TextScene.Build);
        SceneList.Add("Controls", ControlsScene.Build);
        DailyPageGallery.Register();
        EventGallery.Register();
        KitGallery.Register();
        ShowGallery.Register();
        MoreGamesGallery.Register();
    }
}
