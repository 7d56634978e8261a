using System.Numerics;

namespace Gridwise.Ui.Pieces;

/// <summary>Creates the white sheet of a popup, centred below the header.</summary>
public static class PopupFrame
{
    public const float Width = 920;

    private const float ButtonGap = 20;
    private const float TitleHeight = 84;
    private const float HighestOnWide = 1440;

    /// <summary>Creates the sheet with its panel component. All popups have the same opening animation.</summary>
    public static T Build<T>(Node layer, string name, float height, float width = Width)
        where T : PopupHandler, new()
    {
        var (sheet, motion) = Middle(layer, name, height, width);
        return sheet.Add<T>(panel => panel.Motion = motion);
    }

    /// <summary>Creates only the sheet, for panels whose parts have to exist before the component.</summary>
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

    /// <summary>The height of a popup that has this height on the page. On the wide sheet, there may be less room, so the content has to scroll.</summary>
    public static float AtMost(float onPage) => WideSheet.IsShown ? Math.Min(onPage, HighestOnWide) : onPage;

    /// <summary>Changes the height of a popup, which stays centred.</summary>
    public static void Place(PopupHandler panel, float height) =>
        panel.Rect.Place((World.Width - panel.Rect.Width) / 2, Theme.HeaderHeight + (World.Height - Theme.HeaderHeight - height) / 2, panel.Rect.Width, height);

    /// <summary>Creates the upper part of a popup: an icon, a title, and a sentence of up to two lines.</summary>
    public static Text Head(PopupHandler panel, string sign, string title, string sentence)
    {
        const float disc = 160;
        const float side = 92;
        var ground = Lay.Area(panel.Node, "Sign", (panel.Rect.Width - disc) / 2, Theme.PopupPadding, disc, disc, Theme.ActionPale, disc / 2);
        Lay.Glyph(ground.Node, sign, (disc - side) / 2, (disc - side) / 2, side, Theme.Action);
        var head = Title(panel, title, 234);
        (head.Size, head.Wrap, head.ShrinkTo) = (60, true, 32);
        var words = Paragraph(panel, sentence, 328, 112);
        words.VerticalAlign = TextVerticalAlign.Top;
        return words;
    }

    public static Text Title(PopupHandler panel, string words, float top = 56) =>
        Shrinking(
            Lay.Words(
                panel.Node,
                words,
                Theme.PopupPadding,
                top,
                panel.Rect.Width - 2 * Theme.PopupPadding,
                TitleHeight,
                68,
                Theme.Ink,
                Face.Fraunces700,
                TextAlign.Centre
            )
        );

    /// <summary>Creates a centred paragraph.</summary>
    public static Text Paragraph(PopupHandler panel, string words, float top, float height)
    {
        var text = Lay.Words(
            panel.Node,
            words,
            Theme.PopupPadding + 20,
            top,
            panel.Rect.Width - 2 * Theme.PopupPadding - 40,
            height,
            Theme.Body,
            Theme.InkSoft,
            Face.Figtree500,
            TextAlign.Centre
        );
        text.Wrap = true;
        text.LineHeight = 1.35f;
        text.ShrinkTo = Theme.Label;
        return text;
    }

    /// <summary>Creates a row of buttons at the lower edge. The last one should be the most common choice.</summary>
    public static Button[] Buttons(PopupHandler panel, params ReadOnlySpan<(string Words, Color Color, Action Pressed)> buttons)
    {
        var width = (panel.Rect.Width - 2 * Theme.PopupPadding - (buttons.Length - 1) * ButtonGap) / buttons.Length;
        var made = new Button[buttons.Length];
        for (var i = 0; i < buttons.Length; i++)
        {
            made[i] = PushButton.Build(
                panel.Node,
                buttons[i].Words,
                Theme.PopupPadding + i * (width + ButtonGap),
                panel.Rect.Height - Theme.PopupPadding - PushButton.Height,
                width,
                buttons[i].Color
            );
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
