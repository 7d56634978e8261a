using System.Numerics;
using Gridwise.Events.Scenes;

namespace Gridwise.Scenes;

/// <summary>Builds the magazine: the home screen, the pages, the reward and everything above them, in drawing order.</summary>
public static class MagazineScene
{
    public static Node Build()
    {
        var scene = Node.Filling("HUB");
        var issues = scene.Add<ManageIssues>();
        scene.Add<RenderPuzzlesToTextures>();
        var flow = scene.Add<ScreenTransitions>();
        flow.canvas = scene;

        flow.screen_dailyPage = DailyPageScene.Build(Screen(scene, "Daily page"));
        flow.screen_HUB = HomeScene.Build(Screen(scene, "Home"), issues);
        flow.gamesLayer = Node.Filling("Games", scene);
        FooterScene.BuildEventTile(scene, scene.GetBelow<Footer>()!);
        flow.screen_PuzzleCompleted = RewardScene.Build(Screen(scene, "Reward"));
        EventsScene.Build(Node.Filling("Events", scene));
        flow.screen_Busy = BusyScene.Build(Lay.Edge(scene));
        flow.moreGames = MoreGamesScene.Build(Screen(scene, "Other games"));
        flow.notices = NoticeCentreScene.Build(Node.Filling("Notices", scene));
        flow.playerProgressPanel = ProgressScene.Build(Node.Filling("Progress", scene), flow.screen_HUB.Sheet, flow.screen_dailyPage.Node);
        flow.currencyPanel = WalletScene.Build(Node.Filling("Purse", scene));
        flow.revealSpeedPlay = ToastScene.BuildWipe(Lay.Edge(scene));
        flow.displayPuzzleCompletePlaque = ToastScene.BuildPlaque(scene);
        flow.puzzleUpdated = ToastScene.BuildPuzzleUpdated(scene);
        flow.issueUpdating = ToastScene.BuildIssueUpdating(scene);
        var popups = PopupsScene.BuildFirst(scene).Node;
        flow.settingsPanel = SettingsScene.Build(popups);
        flow.overview = OverviewScene.Build(popups);
        flow.playerProgressPanel.Details = ProgressScene.BuildDetails(popups);
        HomeScene.BuildPopups(flow.screen_HUB, popups);
        SaveChoiceScene.BuildNews(popups);
        GiftScene.Build(popups);
        GiftScene.BuildRestore(popups);
        SurveyScene.Build(popups);
        TutorialScene.Build(scene);
        var above = PopupsScene.BuildSecond(scene).Node;
        HelpScene.Build(above);
        LetterScene.Build(above);
        SaveChoiceScene.Build(above);
        SaveChoiceScene.BuildOwner(above);
        PrivacyScene.Build(popups, above);
        flow.SigninManager = AccountScene.Build(popups, above);
        ShowScene.Build(scene);
        WalletScene.BuildFlights(scene);
        scene.Add<AndroidBack>();

        flow.anim_Slide_DailyPage = Slide(flow.screen_dailyPage.Node);
        flow.anim_Show_HUB = Slide(flow.screen_HUB.Node);
        flow.anim_Show_Busy = Slide(flow.screen_Busy);
        flow.anim_Slide_PuzzleCompleted = Slide(flow.screen_PuzzleCompleted.Node);
        var fade = scene.Add<Tween>();
        fade.Duration = Theme.Fade;
        flow.anim_FadeIn_GameScreen = fade;
        return scene;
    }

    /// <summary>Creates the layer for a screen that slides in and out.</summary>
    private static Node Screen(Node scene, string name) => Node.Filling(name, Lay.Edge(scene));

    private static Tween Slide(Node screen)
    {
        var slide = screen.Add<Tween>();
        slide.Duration = Theme.ScreenTime;
        slide.OpenPosition = Vector2.Zero;
        return slide;
    }
}
