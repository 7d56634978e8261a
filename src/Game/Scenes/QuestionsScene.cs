using System.Numerics;

namespace Gridwise.Scenes;

/// <summary>Builds the magazine's own small popups. They all have an icon, a title and a sentence, followed by specific parts.</summary>
public static class QuestionsScene
{
    private const float Sign = 92;

    public static void Build(PopupController controller)
    {
        controller.Register(
            PopupController.WhichPopup.AllowNotifications,
            Plain(controller.Node, "Reminders", "bell", "reminder_ask_title", "reminder_ask_message", "reminder_ask_no", "reminder_ask_yes")
        );
        controller.Register(
            PopupController.WhichPopup.NewerVersion,
            Plain(
                controller.Node,
                "Newer version",
                "star",
                "prompt_for_update_title",
                "prompt_for_update_message",
                "prompt_for_update_no",
                "prompt_for_update_yes"
            )
        );
        controller.Register(PopupController.WhichPopup.AskForReview, Review(controller.Node));
        controller.Register(PopupController.WhichPopup.ProfileSignInCloudSwitch, Invitation(controller.Node));
    }

    /// <summary>Builds the common parts, with up to two lines for the sentence.</summary>
    public static SmallQuestion Frame(Node layer, string name, float height, string sign, string title, string sentence) =>
        Frame<SmallQuestion>(layer, name, height, sign, title, sentence);

    private static T Frame<T>(Node layer, string name, float height, string sign, string title, string sentence)
        where T : SmallQuestion, new()
    {
        var panel = PopupFrame.Build<T>(layer, name, height);
        panel.Sentence = PopupFrame.Head(panel, sign, title, sentence);
        return panel;
    }

    private static SmallQuestion Plain(Node layer, string name, string sign, string title, string sentence, string later, string yes)
    {
        var panel = Frame(layer, name, 690, sign, StringTable.Get(title), StringTable.FindString(sentence) ?? "");
        PopupFrame.Buttons(
            panel,
            (StringTable.Get(later), Theme.PaperShade, panel.LaterButtonPressed),
            (StringTable.Get(yes), Theme.Action, panel.YesButtonPressed)
        );
        return panel;
    }

    private static CloudSavesChangingToFirebase Invitation(Node layer)
    {
        const float height = 830;
        var panel = PopupFrame.Build<CloudSavesChangingToFirebase>(layer, "Invitation", height);
        PopupFrame.Head(panel, "user", StringTable.Get("account_invite"), StringTable.Get("account_invite.text"));
        PushButton
            .Build(
                panel.Node,
                StringTable.Get("account_invite.more"),
                Theme.PopupPadding,
                height - Theme.PopupPadding - 2 * PushButton.Height - 20,
                PopupFrame.Width - 2 * Theme.PopupPadding,
                Theme.ActionPale
            )
            .Clicked += panel.Clicked_MoreInfo;
        PopupFrame.Buttons(
            panel,
            (StringTable.Get("account_invite.later"), Theme.PaperShade, panel.Clicked_Later),
            (StringTable.Get("account_in"), Theme.Action, panel.Clicked_Signin)
        );
        return panel;
    }

    private static SmallQuestion Review(Node layer)
    {
        const float height = 852;
        const float laterWidth = 260;
        const float laterHeight = 92;
        var panel = Frame<AskReview>(layer, "Review", height, "heart", StringTable.Get("review_title"), StringTable.Get("review_message"));
        // The stars replace the icon.
        panel.Node.Find("Sign")!.Active = false;
        panel.animateStars = [.. Enumerable.Range(0, 5).Select(star => Star(panel, star))];
        Thumb(panel, 56, "thumbup", StringTable.Get("button_yes")).Clicked += panel.YesButtonPressed;
        Thumb(panel, 470, "thumbdown", StringTable.Get("button_no")).Clicked += panel.NoButtonPressed;
        var later = PushButton.Build(
            panel.Node,
            StringTable.Get("review_later"),
            (PopupFrame.Width - laterWidth) / 2,
            height - 48 - laterHeight,
            laterWidth,
            Theme.PaperShade,
            height: laterHeight
        );
        later.Node.Get<Panel>()!.Edge = 0;
        later.Clicked += panel.LaterButtonPressed;
        return panel;
    }

    private static cwAnimator Star(AskReview panel, int number)
    {
        const float side = 116;
        const float step = 132;
        const float top = 78;
        const float rise = 14;
        var star = Lay.Glyph(
            panel.Node,
            "star",
            (PopupFrame.Width - side) / 2 + (number - 2) * step,
            top - rise * (2 - Math.Abs(number - 2)),
            side,
            Theme.Chosen
        ).Node;
        star.Add<cwAnimateScale>(part => (part.endScale, part.Flow) = (Vector2.One, Curve.Landing));
        return star.Add<cwAnimator>(animator => animator.OpenDuration = 0.4f);
    }

    /// <summary>Builds an answer. Both have the same size and colour, so that none is preferred.</summary>
    private static Button Thumb(SmallQuestion panel, float left, string sign, string words)
    {
        const float width = 394;
        const float height = 208;
        var button = PushButton.Build(panel.Node, "", left, 472, width, Theme.PaperShade, height: height);
        button.Node.Name = words;
        Lay.Glyph(button.Node, sign, (width - Sign) / 2, 32, Sign, Theme.Action);
        Lay.Words(button.Node, words, 0, 130, width, 50, Theme.Body, Theme.Ink, Face.Figtree700, TextAlign.Centre);
        return button;
    }
}
