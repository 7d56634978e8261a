using System.Numerics;

namespace Gridwise.Scenes;

/// <summary>What the guided first run shows over pages and home: its bubbles, the arrow it points with, and the sheet that names the goal.</summary>
public static class TutorialScene
{
    public static Tutorial Build(Node scene)
    {
        var layer = Node.Filling("Tutorial", scene);
        return layer.Add<Tutorial>(tutorial =>
        {
            tutorial.db_CompletePuzzlesPopup = Goal(layer, tutorial);
            tutorial.hub_Arrow = RoundButton.Build(layer, "down", 0, 0, false);
            tutorial.hub_Arrow.Node.Name = "Tour arrow";
            tutorial.hub_Arrow.Clicked += tutorial.OpenPanel;
            ((Panel)tutorial.hub_Arrow.Target!).Color = Theme.Chosen;
            tutorial.hub_Arrow.Node.Active = false;
            tutorial.dp_ToolTip = ToolTipScene.Build(layer);
            tutorial.hub_ToolTipClick = ToolTipScene.Build(layer);
            tutorial.hub_ToolTip = ToolTipScene.Build(layer);
        });
    }

    private static Tween Goal(Node layer, Tutorial tutorial)
    {
        const float width = 920, height = 640;
        var sheet = Lay.Card(layer, "Five to go", (World.Width - width) / 2, 640, width, height, Theme.RadiusLarge);
        (sheet.Shadow, sheet.ShadowBlur) = (Theme.PopupShadow, 90);
        // A press on the paper is no press on the page.
        sheet.Node.Add<Button>(ground => (ground.Tints, ground.TakesFocus) = (Tints.None, false));
        Lay.Glyph(sheet.Node, "flag", (width - 96) / 2, 48, 96, Theme.Action);
        Lay.Words(sheet.Node, StringTable.Get("tutorial_goal.title"), 56, 160, width - 112, 84, 68, Theme.Ink, Face.Fraunces700, TextAlign.Centre);
        var words = Lay.Words(sheet.Node, StringTable.Get("tutorial_goal"), 76, 256, width - 152, 200, Theme.Body, Theme.InkSoft, Face.Figtree500, TextAlign.Centre);
        (words.Wrap, words.LineHeight) = (true, 1.35f);
        var button = PushButton.Build(sheet.Node, StringTable.Get("tutorial_goal.button"), 56, height - 56 - PushButton.Height, width - 112, Theme.Action);
        button.AnswersEnter = true;
        button.Clicked += tutorial.Clicked_FivePuzzleToCompleteMessage;
        var motion = sheet.Node.Add<Tween>(tween => (tween.Duration, tween.CloseDuration, tween.ClosedScale, tween.ClosedAlpha) = (Theme.PanelTime, Theme.Fade, new Vector2(0.6f), 0));
        motion.CloseDone += () => sheet.Node.Active = false;
        return motion;
    }
}
