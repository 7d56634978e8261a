using System.Numerics;

namespace Gridwise.Ui.Pieces;

/// <summary>The sheet of paper that every popup is printed on, in the middle below the header.</summary>
public static class PopupFrame
{
    public const float Width = 920;

    private const float ButtonGap = 20, TitleHeight = 84, HighestOnWide = 1440;

    /// <summary>Makes the sheet and its panel component; the growing motion is the same for all.</summary>
    public static T Build<T>(Node layer, string name, float height, float width = Width) where T : PopupHandler, new()
    {
        var (sheet, motion) = Middle(layer, name, height, width);
        return sheet.Add<T>(panel => panel.Motion = motion);
    }

    /// <summary>The sheet alone, for a panel whose parts have to be there before it.</summary>
    public static (Node Sheet, Tween Motion) Middle(Node layer, string name, float height, float width)
    {
        var made = Sheet(WidePlace.Layer(layer), name, height, width);
        made.Sheet.Add(WidePlace.InMiddle((World.Height + Theme.HeaderHeight) / 2, HighestOnWide));
        return made;
    }

    public static (Node Sheet, Tween Motion) Sheet(Node layer, string name, float height, float width)
    {
        var top = Theme.HeaderHeight + (World.Height - Theme.HeaderHeight - height) / 2;
        var sheet = Lay.Area(layer, name, (World.Width - width) / 2, top, width, height, Theme.Paper, Theme.RadiusLarge);
        sheet.Shadow = Theme.PopupShadow;
        sheet.ShadowBlur = 90;
        sheet.ShadowOffset = new Vector2(0, -30);
        sheet.Node.Add<Canvas>();
        sheet.Node.Add<CanvasGroup>();
        var motion = sheet.Node.Add<Tween>(tween =>
        {
            tween.Duration = Theme.PanelTime;
            tween.CloseDuration = Theme.Fade;
            tween.ClosedScale = new Vector2(0.6f);
            tween.ClosedAlpha = 0;
        });
        return (sheet.Node, motion);
    }

    /// <summary>How high a popup gets that may be so high on the page. What it holds more has to scroll.</summary>
    public static float AtMost(float onPage) => WideSheet.IsShown ? Math.Min(onPage, HighestOnWide) : onPage;

    /// <summary>Gives the sheet another height; it stays in the middle.</summary>
    public static void Place(PopupHandler panel, float height) =>
        panel.Rect.Place((World.Width - panel.Rect.Width) / 2, Theme.HeaderHeight + (World.Height - Theme.HeaderHeight - height) / 2, panel.Rect.Width, height);

    /// <summary>What the magazine's own questions begin with: a sign, a title, and a sentence in up to two lines.</summary>
    public static Text Head(PopupHandler panel, string sign, string title, string sentence)
    {
        const float disc = 160, side = 92;
        var ground = Lay.Area(panel.Node, "Sign", (panel.Rect.Width - disc) / 2, Theme.PopupPadding, disc, disc, Theme.ActionPale, disc / 2);
        Lay.Glyph(ground.Node, sign, (disc - side) / 2, (disc - side) / 2, side, Theme.Action);
        var head = Title(panel, title, 234);
        (head.Size, head.Wrap, head.ShrinkTo) = (60, true, 32);
        var words = Paragraph(panel, sentence, 328, 112);
        words.VerticalAlign = TextVerticalAlign.Top;
        return words;
    }

    public static Text Title(PopupHandler panel, string words, float top = 56) =>
        Shrinking(Lay.Words(panel.Node, words, Theme.PopupPadding, top, panel.Rect.Width - 2 * Theme.PopupPadding, TitleHeight, 68, Theme.Ink, Face.Fraunces700, TextAlign.Centre));

    /// <summary>A paragraph in the middle of the sheet.</summary>
    public static Text Paragraph(PopupHandler panel, string words, float top, float height)
    {
        var text = Lay.Words(panel.Node, words, Theme.PopupPadding + 20, top, panel.Rect.Width - 2 * Theme.PopupPadding - 40, height, Theme.Body, Theme.InkSoft, Face.Figtree500, TextAlign.Centre);
        text.Wrap = true;
        text.LineHeight = 1.35f;
        text.ShrinkTo = Theme.Label;
        return text;
    }

    /// <summary>The buttons at the foot, side by side; the last one is what most players want.</summary>
    public static Button[] Buttons(PopupHandler panel, params ReadOnlySpan<(string Words, Color Color, Action Pressed)> buttons)
    {
        var width = (panel.Rect.Width - 2 * Theme.PopupPadding - (buttons.Length - 1) * ButtonGap) / buttons.Length;
        var made = new Button[buttons.Length];
        for (var i = 0; i < buttons.Length; i++)
        {
            made[i] = PushButton.Build(panel.Node, buttons[i].Words, Theme.PopupPadding + i * (width + ButtonGap),
                panel.Rect.Height - Theme.PopupPadding - PushButton.Height, width, buttons[i].Color);
            made[i].Clicked += buttons[i].Pressed;
        }
        made[^1].AnswersEnter = buttons[^1].Color != Theme.PaperShade;
        return made;
    }

    private static Text Shrinking(Text text)
    {
        text.ShrinkTo = 44;
        return text;
    }
}
