using System.Numerics;

namespace Gridwise.Events.Scenes;

/// <summary>The purple desk of an event's own screen: a header with the way back, room for the board below it, and the reward.</summary>
public static class EventScreenScene
{
    public static readonly Color Top = Color.Bytes(96, 66, 146), Bottom = Color.Bytes(62, 44, 104);

    /// <param name="hint">What to do, in a few words under the title.</param>
    public static T Build<T>(Node parent, string name, string hint) where T : EventScreen, new()
    {
        var node = Node.Filling(name, parent);
        node.Add<Canvas>();
        node.Add<Panel>(panel => panel.Gradient = Gradient.Down(Top, Bottom));
        node.Add<Button>(button => (button.Tints, button.TakesFocus) = (Tints.None, false));
        var slide = node.Add<Tween>(tween => (tween.Duration, tween.ClosedPosition) = (Theme.ScreenTime, new Vector2(World.Width, 0)));
        var board = Node.Filling("Board", node);
        var header = Lay.Area(node, "Header", 0, 0, World.Width, Theme.HeaderHeight, EventCardScene.Purple).Node;
        var close = RoundButton.Build(header, "back", Theme.Margin, (Theme.HeaderHeight - RoundButton.Side) / 2, false);
        const float left = Theme.Margin + RoundButton.Side + 24;
        var reward = EventsScene.BuildReward(Lay.Card(node, "Reward sheet", 80, Theme.HeaderHeight + 60, 1376, 1400, Theme.RadiusLarge).Node, 0, 40, 1376, 1320);
        var sheet = reward.Node.Parent!;
        var exit = PushButton.Build(node, StringTable.Get("button_collect"), (World.Width - 620) / 2, 1780, 620, Theme.Collect, height: 132);
        exit.AnswersEnter = true;
        var heading = Node.At("Heading", header, left, 0, World.Width - left - 60, Theme.HeaderHeight);
        heading.Add<VerticalGroup>(group => group.Align = Align.MiddleLeft);
        var screen = node.Add<T>(screen =>
        {
            (screen.Slide, screen.gameView, screen.Reward, screen.exitButton, screen.closeButton) = (slide, board, reward, exit, close);
            screen.titleT = Lay.Words(heading, "", 0, 0, World.Width - left - 60, 80, 64, Theme.OnColour, Face.Fraunces700);
            screen.titleT.ShrinkTo = 40;
            if (hint.Length > 0) screen.Hint = Lay.Words(heading, hint, 0, 0, World.Width - left - 60, 44, 32, Theme.OnColourSoft).Node;
        });
        (reward.Sheet, reward.Cup) = (sheet, Lay.Glyph(reward.Node, "gold-cup", (1376 - 600) / 2, 130, 600).Node);
        close.Clicked += screen.Clicked_Close;
        exit.Clicked += screen.Clicked_CompletedExit;
        node.Active = false;
        return screen;
    }
}
