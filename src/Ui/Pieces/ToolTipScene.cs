using System.Numerics;

namespace Gridwise.Ui.Pieces;

/// <summary>Creates the speech bubble for explanations.</summary>
public static class ToolTipScene
{
    private const float Arrow = 44;
    private const float ButtonWidth = 320;
    private const float ButtonHeight = 88;

    /// <summary>Creates it for a whole screen. Its position is set when it is shown.</summary>
    public static ToolTipPopup Build(Node parent)
    {
        var layer = Node.Filling("Tooltip", parent);
        var box = new Node("Bubble", layer);
        var above = Tip(box, 0.5f, 1);
        var below = Tip(box, 0.5f, 0);
        var beside = Tip(box, 1, 0.5f);
        var paper = Node.Filling("Paper", box)
            .Add<Panel>(panel =>
            {
                (panel.Color, panel.Radius) = (Theme.Paper, Theme.RadiusLarge);
                (panel.Shadow, panel.ShadowBlur, panel.ShadowOffset) = (Theme.PopupShadow, 60, new Vector2(0, -16));
            })
            .Node;
        // The bubble takes presses, so that they don't reach what is behind it.
        var ground = paper.Add<Button>(ground => (ground.Tints, ground.TakesFocus) = (Tints.None, false));
        // Draw the arrows over the bubble's shadow, but below its text.
        above.ToFront();
        below.ToFront();
        beside.ToFront();
        var message = Node.Filling("Message", box)
            .Add<Text>(text =>
            {
                text.Size = Theme.Body;
                text.Color = Theme.Ink;
                text.Wrap = true;
                text.Align = TextAlign.Centre;
                text.VerticalAlign = TextVerticalAlign.Middle;
                (text.ShrinkTo, text.TakesHits) = (Theme.Caption, false);
            });
        message.Rect.Fill(40, 24, 40, 24);
        var button = PushButton.Build(box, "", 0, 0, ButtonWidth, Theme.Action, height: ButtonHeight);
        button.Node.Name = "Button";
        button.AnswersEnter = true;
        button.Rect.Attach(new Vector2(0.5f, 0), new Vector2(0.5f, 0), new Vector2(0, 36), new Vector2(ButtonWidth, ButtonHeight));
        var words = Lay.Words(button.Node, "", 0, 0, ButtonWidth, ButtonHeight, Theme.Body, Theme.OnColour, Face.Figtree700, TextAlign.Centre);
        var fade = box.Add<Tween>(tween => (tween.Duration, tween.CloseDuration, tween.ClosedAlpha) = (0.4f, 0.3f, 0));
        box.Active = button.Node.Active = false;
        var tip = layer.Add(
            new ToolTipPopup
            {
                MessageBox = box,
                Arrow_Top = above,
                Arrow_Bottom = below,
                Arrow_Right = beside,
                Message = message,
                autoTeletype = message.Node.Add<cwAutoTeletype>(),
                Fade = fade,
                button = button,
                ButtonWords = words,
                ButtonRoom = ButtonHeight + 28,
            }
        );
        ground.Clicked += tip.Hasten;
        return tip;
    }

    /// <summary>Creates an arrow: a rotated square, half of which is visible beside the bubble.</summary>
    private static Node Tip(Node box, float x, float y)
    {
        var tip = new Node("Tip", box);
        tip.Rect.Attach(new Vector2(x, y), new Vector2(0.5f), default, new Vector2(Arrow));
        tip.Rect.Rotation = 45;
        tip.Add<Panel>(panel => (panel.Color, panel.Radius) = (Theme.Paper, 8));
        return tip;
    }
}
