namespace Gridwise.Scenes;

/// <summary>Builds the splash screen, with the title and the current step of the start.</summary>
public static class BootScene
{
    public static Node Build()
    {
        var scene = TitleScene.Build();
        scene.Name = "Boot";
        World.Current.Background = SquaredDesk.Build();
        scene.Add<Canvas>();
        scene.Add<CanvasGroup>();
        // Fill the whole window, as the screen behind it does.
        WideSheet.Build(scene, Theme.Blue);
        var head = scene.GetBelow<Icon>()!.Node.Parent!;
        var words = Lay.Words(head.Parent!, "", 0, 1860, World.Width, 60, Theme.Label, Theme.OnColourSoft, align: TextAlign.Centre);
        var test = Lay.Words(head.Parent!, "", 0, 1690, World.Width, 140, Theme.Label, Theme.OnColourSoft, align: TextAlign.Centre);
        var leaving = scene.Add<Tween>(tween => tween.Duration = Theme.ScreenTime);
        leaving.Set(true);
        scene.Add(
            new Boot
            {
                Words = words,
                usingRemoteConfigMessage = test,
                Leaving = leaving,
                Head = head.Add<CanvasGroup>(),
            }
        );
        return scene;
    }
}
