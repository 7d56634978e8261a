namespace Gridwise.Scenes;

/// <summary>Builds the title screen with the magazine's name.</summary>
public static class TitleScene
{
    /// <summary>The place of the icon and the name.</summary>
    public const float HeadTop = 500;
    public const float HeadHeight = 520;

    public static Node Build()
    {
        var scene = Node.Filling("Title");
        PageGround.Build(scene, Theme.Blue);
        var middle = MiddleLayer.Build(scene);
        var head = Node.At("Head", middle, 0, HeadTop, World.Width, HeadHeight);
        Node.At("Sign", head, (World.Width - 320) / 2, 0, 320, 320).Add<Icon>(sign => sign.Picture = "gridwise");
        Node.At("Name", head, 0, 360, World.Width, 160)
            .Add<Text>(name =>
            {
                name.Value = "Gridwise";
                name.Face = Face.Fraunces700;
                name.Size = 148;
                name.Color = Theme.OnColour;
                name.Align = TextAlign.Centre;
            });
        Node.At("Motto", middle, 0, 1040, World.Width, 64)
            .Add<Text>(motto =>
            {
                motto.Value = StringTable.Get("boot_motto");
                motto.Size = Theme.Heading;
                motto.Color = Theme.OnColour;
                motto.Align = TextAlign.Centre;
            });
        return scene;
    }
}
