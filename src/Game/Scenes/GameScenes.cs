namespace Gridwise.Scenes;

/// <summary>The scenes of the game itself, which are loaded on top of each other at the start, and the supported kinds of puzzle.</summary>
public static class GameScenes
{
    public static void Register()
    {
        SceneList.Add("Game", () => With<LoadGridwise>("Game"));
        SceneList.Add("Boot", BootScene.Build);
        SceneList.Add("Puzzle Data", BuildContent);
        SceneList.Add("Services", BuildServices);
        SceneList.Add("HUB", MagazineScene.Build);
        SceneList.Add("Puzzles", BuildGames);
        foreach (var kind in PuzzleKinds.All)
            ModelKinds.Add(kind);
    }

    private static Node BuildContent()
    {
        var scene = new Node("Puzzle Data");
        scene.Add<GameState>();
        scene.Add<PuzzleDataManager>();
        scene.Add<GameSaveManager>();
        return scene;
    }

    private static Node BuildServices()
    {
        var scene = new Node("Services");
        scene.Add<AppHistory>();
        scene.Add<HSX>();
        scene.Add<SessionEndedStatus>();
        scene.Add<ABTesting>();
        scene.Add<SegmentTesting>();
        scene.Add<GameConfig>();
        scene.Add<Firebase_Auth>();
        scene.Add<FacebookAssistant>();
        scene.Add<Firebase_Database>();
        scene.Add<Firebase_RemoteConfig>();
        scene.Add<Firebase_AutoSetup>();
        scene.Add<HelpshiftAssistant>();
        scene.Add<PrivacyFlow>();
        scene.Add<Firebase_Analytics>();
        scene.Add<OrreryAnalytics>();
        scene.Add<RemotePuzzleContent_Manager>();
        scene.Add<AdWrapper>();
        scene.Add<PublishedAdverts>();
        scene.Add<MoreGamesAssistant>();
        scene.Add<Tournaments>();
        scene.Add<VideoAds>();
        scene.Add<InterstitialAds>();
        scene.Add<BannerAds>();
        if (Settings.Service_ALMax.Value)
            scene.Add<ALM>();
        scene.Add<Ads>();
        scene.Add<MobileNotifications>();
        scene.Add<NotificationManager>();
        scene.Add<AskForReview>();
        scene.Add<TapjoyAssistant>();
        scene.Add<TapjoyController>();
        scene.Add<SignInRequest>();
        return scene;
    }

    /// <summary>Builds the object for all games, with the header they share. Each game is built when it is first opened.</summary>
    private static Node BuildGames()
    {
        var scene = Node.Filling("Puzzles");
        var games = scene.Add<Gridwise.Puzzles.Framework.Puzzles>();
        games.gameScreen_Header = HeaderScene.Build(scene, Header.BarMode.Game);
        games.gameScreen_Header.Node.Active = false;
        return scene;
    }

    private static Node With<T>(string name)
        where T : Component, new()
    {
        var scene = Node.Filling(name);
        scene.Add<T>();
        return scene;
    }
}
