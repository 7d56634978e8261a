namespace Gridwise.Scenes;

/// <summary>The splash: the title, and below it what the start-up is doing.</summary>
public static class BootScene
{
    public static Node Build()
    {
        var scene = TitleScene.Build();
        scene.Name = "Boot";
        World.Current.Surroundings = SquaredDesk.Build();
        scene.Add<Canvas>();
        scene.Add<CanvasGroup>();
        // What waits below it is as wide as the window.
        WideSheet.Build(scene, Theme.Blue);
        var head = scene.GetBelow<Icon>()!.Node.Parent!;
        var words = Lay.Words(head.Parent!, "", 0, 1860, World.Width, 60, Theme.Label, Theme.OnColourSoft, align: TextAlign.Centre);
        var test = Lay.Words(head.Parent!, "", 0, 1690, World.Width, 140, Theme.Label, Theme.OnColourSoft, align: TextAlign.Centre);
        var leaving = scene.Add<Tween>(tween => tween.Duration = Theme.ScreenTime);
        leaving.Set(true);
        scene.Add<Boot>(boot =>
        {
            boot.Words = words;
            boot.usingRemoteConfigMessage = test;
            boot.Leaving = leaving;
            boot.Head = head.Add<CanvasGroup>();
        });
        return scene;
    }
}
