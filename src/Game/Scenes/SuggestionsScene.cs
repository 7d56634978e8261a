namespace Gridwise.Scenes;

/// <summary>The suggestions on the home screen.</summary>
public static class SuggestionsScene
{
    public static HUBChallenges Build(HUBPanel panel)
    {
        Lay.Words(panel.Node, "Suggestions", 40, 24, 700, 60, Theme.Heading, Theme.OnColour, Face.Fraunces700);
        return panel.Node.Add<HUBChallenges>();
    }
}
