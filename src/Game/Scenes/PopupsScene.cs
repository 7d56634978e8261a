/*
 * Builds two popup layers, each a node with a PopupController on it and a backdrop that starts
 * inactive. BuildFirst and BuildSecond call Layer, then build popups below the controller's node
 * and register them under a WhichPopup value, by which the controller knows them. The private
 * builders share one pattern: PopupFrame makes the panel, title, paragraph and buttons are added
 * to it, and the panel's own methods become the button handlers. Texts that vary start out empty
 * and are kept in fields of the panel, to be filled in later, while fixed ones are looked up in
 * StringTable once, during the build.
 */
using Gridwise.Events.Scenes;

namespace Gridwise.Scenes;

/// <summary>Builds the two layers of popups.</summary>
public static class PopupsScene
{
    /// <summary>
    /// The paragraph of a question ends at 160 + 190 = 350, which leaves 210 below it for the two
    /// buttons.
    /// </summary>
    private const float QuestionHeight = 560;

    /// <summary>Builds the first layer, with the popups of games, pages and the home screen.</summary>
    public static PopupController BuildFirst(Node parent)
    {
        // The controller has to come first, because the lit purse hangs below its backdrop and the
        // popups below its node.
        var controller = Layer(parent, "Popups", 1);
        // As a child of the backdrop, the lit purse appears and disappears with it. It is added
        // after the shade and so lies above the darkening.
        controller.LitPurse = PageHead.BuildLitPurse(controller.Backdrop.Node);
        // These three differ only in their node's name and in the words they get later, so the
        // same builder serves them. Each still needs its own panel, as each is registered under
        // its own value.
        foreach (var which in new[] { PopupController.WhichPopup.RestartYesNo, PopupController.WhichPopup.OutOfCoins, PopupController.WhichPopup.OutOfTokens })
            controller.Register(which, Question(controller.Node, which.ToString()));
        controller.Register(PopupController.WhichPopup.PuzzleErrors, Errors(controller.Node));
        controller.Register(PopupController.WhichPopup.Message, Message<MessagePopup>(controller.Node, "Message", StringTable.Get("button_ok")));
        controller.Register(PopupController.WhichPopup.AwardReceived, Award(controller.Node));
        QuestionsScene.Build(controller);
        controller.Register(PopupController.WhichPopup.NewVersion, NewsScene.Build(controller.Node));
        // This is an ordinary message popup whose words don't vary, so they are set once here,
        // unlike those of the general message above.
        var help = Message<MessagePopup>(controller.Node, "Help available", StringTable.Get("button_continue"));
        help.SetMessage(StringTable.Get("pop_helpavail_title"), StringTable.Get("pop_helpavail_message"));
        controller.Register(PopupController.WhichPopup.PictureCrossHelpAvailable, help);
        controller.Register(PopupController.WhichPopup.Event_WelcomePhrase, EventsScene.BuildWelcome(controller.Node));
        controller.Register(PopupController.WhichPopup.SelectDifficultyLevel, Difficulty(controller.Node));
        controller.Register(PopupController.WhichPopup.PayForPuzzle, PuzzlePopupScene.Build<PayForPuzzle>(controller.Node, "Unlock"));
        controller.Register(PopupController.WhichPopup.PuzzleCompletedPlayAgain, PuzzlePopupScene.Build<ReplayPuzzle>(controller.Node, "Play again"));
        return controller;
    }

    /// <summary>Builds the second layer, with the popups at the start and on a new day, and those that open above another popup.</summary>
    public static PopupController BuildSecond(Node parent)
    {
        var controller = Layer(parent, "Popups of the day", 2);
        // The welcome needs a taller paragraph, 380 instead of 230, which makes the panel 360 +
        // 380 = 740 high. It also needs its button, to reach the text on it.
        var welcome = Message<Welcome>(controller.Node, "Welcome", StringTable.Get("button_start"), out var start, 380);
        welcome.Answer = start.Node.GetBelow<Text>()!;
        controller.Register(PopupController.WhichPopup.Welcome, welcome);
        controller.Register(PopupController.WhichPopup.CloudConfirmSignOut, Question(controller.Node, "Stop sharing"));
        controller.Register(PopupController.WhichPopup.CloudConfirmRestore, Question(controller.Node, "Restore"));
        controller.Register(PopupController.WhichPopup.DailyReward, DailyReward(controller.Node));
        // The first layer has a message popup under the same value. Each controller has its own
        // panel, so a message can also open in this layer, above a popup of the first.
        controller.Register(PopupController.WhichPopup.Message, Message<MessagePopup>(controller.Node, "Message", StringTable.Get("button_ok")));
        return controller;
    }

    /// <summary>
    /// Makes an empty layer: the backdrop comes first, so that popups added later to the layer's
    /// node are drawn above it. The ID tells the two controllers apart, 1 for the first layer and 2
    /// for the second.
    /// </summary>
    private static PopupController Layer(Node parent, string name, int id)
    {
        var layer = Node.Filling(name, parent);
        var dim = Node.Beyond("Backdrop", layer);
        dim.Add<CanvasGroup>();
        // The guard takes the hits and the shade only darkens, which is why the shade's own hits
        // are turned off. The controller gets both, so it can handle them separately.
        var guard = Node.Filling("Guard", dim);
        guard.Add<HitArea>();
        var shade = Node.Filling("Shade", dim);
        shade.Add<Panel>(panel => (panel.Color, panel.TakesHits) = (Theme.Backdrop, false));
        var backdrop = dim.Add<Tween>(tween =>
        {
            tween.Duration = Theme.Fade;
            tween.ClosedAlpha = 0;
        });
        // The backdrop stays active until its closing animation is done. If it were deactivated
        // earlier, the fade would be cut off; if it were left active, the guard would go on
        // catching clicks.
        backdrop.CloseDone += () => dim.Active = false;
        dim.Active = false;
        return layer.Add(
            new PopupController
            {
                ID = id,
                Backdrop = backdrop,
                Shade = shade,
                Guard = guard,
            }
        );
    }

    /// <summary>
    /// Title and message are empty until the popup is used. "No" is first in the row of buttons and
    /// "yes" second, in the stronger colour.
    /// </summary>
    private static YesNo Question(Node layer, string name)
    {
        var panel = PopupFrame.Build<YesNo>(layer, name, QuestionHeight);
        panel.Title = PopupFrame.Title(panel, "");
        panel.Message = PopupFrame.Paragraph(panel, "", 160, 190);
        PopupFrame.Buttons(
            panel,
            (StringTable.Get("button_no"), Theme.PaperShade, panel.NoButtonPressed),
            (StringTable.Get("button_yes"), Theme.Action, panel.YesButtonPressed)
        );
        return panel;
    }

    /// <summary>
    /// For callers that don't need the button; the height stays at the default of 230.
    /// </summary>
    private static T Message<T>(Node layer, string name, string answer)
        where T : MessagePopup, new() => Message<T>(layer, name, answer, out _);

    /// <summary>
    /// The panel grows with its paragraph: 360 is what the title, the gaps and the button need
    /// together. With the default of 230, the panel is 590 high and the paragraph ends at 156 + 230
    /// = 386, which leaves 204 for the button.
    /// </summary>
    private static T Message<T>(Node layer, string name, string answer, out Button button, float height = 230)
        where T : MessagePopup, new()
    {
        var panel = PopupFrame.Build<T>(layer, name, 360 + height);
        panel.Title = PopupFrame.Title(panel, "");
        panel.Message = PopupFrame.Paragraph(panel, "", 156, height);
        button = PopupFrame.Buttons(panel, (answer, Theme.Action, panel.ContinueButtonPressed))[0];
        return panel;
    }

    /// <summary>
    /// The title is fixed, so the panel keeps no reference to it. Each level has its own handler,
    /// and the choice is made by which one is called.
    /// </summary>
    private static SelectDifficulty Difficulty(Node layer)
    {
        var panel = PopupFrame.Build<SelectDifficulty>(layer, "Difficulty", 400);
        PopupFrame.Title(panel, StringTable.Get("pop_difficulty_title"));
        PopupFrame.Buttons(
            panel,
            (StringTable.Get("button_easy"), Theme.PaperShade, panel.EasyPressed),
            (StringTable.Get("button_medium"), Theme.PaperShade, panel.MediumPressed),
            (StringTable.Get("button_hard"), Theme.Action, panel.HardPressed)
        );
        return panel;
    }

    private static PuzzleErrors Errors(Node layer)
    {
        const float picture = 200;
        var panel = PopupFrame.Build<PuzzleErrors>(layer, "Errors", 800);
        panel.Title = PopupFrame.Title(panel, "");
        // The ground is 60 wider and higher than the picture and starts 30 above it, at 176
        // against 206, so 30 remain on each side. It ends at 436, just above the message at 460.
        Lay.Area(panel.Node, "Ground", (PopupFrame.Width - picture - 60) / 2, 176, picture + 60, picture + 60, Theme.Page, Theme.RadiusMedium);
        panel.Picture = Lay.Glyph(panel.Node, "", (PopupFrame.Width - picture) / 2, 206, picture, Theme.Wrong);
        // The title and the picture both pause for 0.7, but only the title gets an angle of its
        // own; the picture keeps the default.
        panel.Wobbling =
        [
            panel.Title.Node.Add<EyeCatcher>(static title => (title.Angle, title.Pause) = (0.9f, 0.7f)),
            panel.Picture.Node.Add<EyeCatcher>(static picture => picture.Pause = 0.7f),
        ];
        panel.Message = PopupFrame.Paragraph(panel, "", 460, 130);
        PopupFrame.Buttons(panel, (StringTable.Get("pop_error_continue"), Theme.Action, panel.ContinueButtonPressed));
        return panel;
    }

    private static AchievementEarned Award(Node layer)
    {
        const float height = 840;
        const float gap = 20;
        const float width = PopupFrame.Width - 2 * Theme.PopupPadding;
        var panel = PopupFrame.Build<AchievementEarned>(layer, "New level", height);
        PopupFrame.Title(panel, StringTable.Get("reward_ladder.reached"));
        PopupFrame.Paragraph(panel, StringTable.Get("ladder_earned"), 146, 60);
        var ground = Lay.Area(
            panel.Node,
            "Desk",
            Theme.PopupPadding,
            230,
            PopupFrame.Width - 2 * Theme.PopupPadding,
            AchievementCard.Height + 48,
            Theme.RewardBlue,
            Theme.RadiusMedium
        );
        // The desk is 48 higher than the card and the card starts at 24, so 24 remain above and
        // below. It is centred by the desk's actual width.
        panel.row = AchievementCard.Build(ground.Node);
        panel.row.Rect.Place((ground.Rect.Width - AchievementCard.Width) / 2, 24, AchievementCard.Width, AchievementCard.Height);
        panel.rewardLabel = PopupFrame.Paragraph(panel, "", 560, 80);
        var next = PopupFrame.Buttons(panel, (StringTable.Get("button_continue"), Theme.Action, panel.Clicked_Continue))[0];
        // Each button passes its own index, 0 or 1, to Clicked_Share, so the order in this list
        // must match what that method expects. Their top is 0 only until Arrange places them.
        panel.Shares =
        [
            .. Enumerable
                .Range(0, 2)
                .Select(network =>
                {
                    var share = EarnButton.Build(panel.Node, "", Theme.PopupPadding, 0, width, "external", "coin", Theme.ActionPale);
                    share.Title.ShrinkTo = Theme.Caption;
                    share.Button.Clicked += () => panel.Clicked_Share(network);
                    return share;
                }),
        ];
        // Has to run again whenever an offer changes, as it alone sets the rows. Only offered
        // shares count, so there is no gap: if just the second is offered, it takes the first row.
        // With both offered, "continue" moves down two steps and the panel grows by two steps, so
        // the margin at the bottom stays the same. With none, "continue" is at the first row and
        // the height is 840.
        panel.Arrange = () =>
        {
            const float first = height - Theme.PopupPadding - PushButton.Height;
            const float step = PushButton.Height + gap;
            var shown = 0;
            foreach (var share in panel.Shares)
                if (share.IsOffered)
                    share.Rect.Place(Theme.PopupPadding, first + shown++ * step, width, PushButton.Height);
            next.Rect.Place(Theme.PopupPadding, first + shown * step, width, PushButton.Height);
            PopupFrame.Place(panel, height + shown * step);
        };
        return panel;
    }

    private static DailyRewardGW DailyReward(Node layer)
    {
        const float height = 980;
        const float day = 112;
        const float gap = 24;
        const float sign = 200;
        var panel = PopupFrame.Build<DailyRewardGW>(layer, "Daily reward", height);
        panel.Title = PopupFrame.Title(panel, "");
        panel.todaysDate = Lay.Words(
            panel.Node,
            "",
            Theme.PopupPadding,
            140,
            PopupFrame.Width - 2 * Theme.PopupPadding,
            50,
            Theme.Label,
            Theme.InkSoft,
            align: TextAlign.Centre
        );
        Lay.Area(panel.Node, "Desk", 0, 216, PopupFrame.Width, 300, Theme.Page);
        var row = Node.At("Reward", panel.Node, 0, 266, PopupFrame.Width, sign);
        row.Add<HorizontalGroup>(static group => (group.Align, group.GivesWidth, group.Spacing) = (Align.MiddleCentre, true, 40));
        panel.tokenRT = Lay.RowGlyph(row, "token", sign).Node;
        panel.reward = Lay.Words(row, "", 0, 0, 10, sign, 132, Theme.Ink, Face.Figtree700);

        // Centres five circles with four gaps: 5 * 112 + 4 * 24 = 656, and half of what is left of
        // the width goes on each side. Circle i then starts 136 * i further right.
        var left = (PopupFrame.Width - 5 * day - 4 * gap) / 2;
        var days = new Panel[5];
        for (var i = 0; i < days.Length; i++)
        {
            // A radius of half the side makes the square a circle. The label is one more than the
            // index, so Days[0] is the circle with "1".
            days[i] = Lay.Area(panel.Node, "Day", left + i * (day + gap), 556, day, day, Theme.Page, day / 2);
            Lay.Words(days[i].Node, (i + 1).ToString(), 0, 0, day, day, 52, Theme.Ink, Face.Figtree700, TextAlign.Centre);
        }
        panel.Days = days;
        panel.consecutiveDays = Lay.Words(
            panel.Node,
            "",
            Theme.PopupPadding,
            688,
            PopupFrame.Width - 2 * Theme.PopupPadding,
            60,
            Theme.Body,
            Theme.InkSoft,
            align: TextAlign.Centre
        );
        panel.continueButton = PopupFrame.Buttons(panel, (StringTable.Get("button_collect"), Theme.Collect, panel.ContinueButtonPressed))[0];
        return panel;
    }
}
