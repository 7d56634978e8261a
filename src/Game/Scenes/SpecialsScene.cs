namespace Gridwise.Scenes;

/// <summary>The special issues on the home screen.</summary>
public static class SpecialsScene
{
    public static HUBSpecials Build(HUBPanel panel)
    {
        Lay.Words(panel.Node, "Specials", 40, 36, 700, 60, Theme.Heading, Theme.OnColour, Face.Fraunces700);
        return panel.Node.Add<HUBSpecials>();
    }
}
