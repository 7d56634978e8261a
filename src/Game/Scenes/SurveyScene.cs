using Gridwise.Platform;

namespace Gridwise.Scenes;

/// <summary>Builds the sheet of a survey. Its content and height are updated for each page.</summary>
public static class SurveyScene
{
    private const float Padding = Theme.PopupPadding;
    private const float Inner = PopupFrame.Width - 2 * Padding;
    private const float Foot = Padding + PushButton.Height;
    private const float QuestionTop = 112;
    private const float LineHeight = 64;
    private const float BelowQuestion = 40;
    private const float AnswerHeight = 112;
    private const float AnswerStep = 132;
    private const float LeftWidth = 260;
    private const float Gap = 20;

    /// <summary>The maximum number of visible answers. If there are more, half of the next one is visible, to show that they scroll.</summary>
    private const int MostSeen = 6;

    public static SurveySheet Build(Node layer)
    {
        var panel = PopupFrame.Build<SurveySheet>(layer, "Survey", 800);
        panel.Print = () => Print(panel);
        panel.Node.Active = false;
        return SurveySheet.instance = panel;
    }

    private static void Print(SurveySheet panel)
    {
        panel.Node.DestroyChildren();
        panel.Field = null;
        if (panel.IsInvitation)
            PrintInvitation(panel);
        else if (panel.Question is { } question)
            PrintQuestion(panel, question);
        else
            PrintThanks(panel);
    }

    private static void PrintInvitation(SurveySheet panel)
    {
        PopupFrame.Place(panel, 690);
        var isSurvey = panel.Offer.IsSurvey;
        var pay = panel.Offer.Pay;
        PopupFrame.Head(
            panel,
            isSurvey ? "pencil" : "external",
            Text.Escape(panel.Offer.Title),
            StringTable.Get(
                isSurvey ? "survey_invites" : "survey_invites.page",
                pay.Coins > 0 ? StringTable.Count("count_coins", pay.Coins) : StringTable.Count("count_tokens", pay.Tokens)
            )
        );
        PopupFrame.Buttons(
            panel,
            (StringTable.Get("button_later"), Theme.PaperShade, panel.GoBack),
            (StringTable.Get(isSurvey ? "button_start" : "offer_look"), Theme.Action, panel.InvitationTaken)
        );
    }

    private static void PrintQuestion(SurveySheet panel, PublishedOffer.Question question)
    {
        var step = StringTable.Get("survey_step", panel.Page + 1, panel.Offer.Questions.Count);
        Lay.Words(panel.Node, step, Padding, 52, Inner, 44, Theme.Label, Theme.InkSoft, align: TextAlign.Centre);
        var ask = Lay.Words(panel.Node, question.Ask, Padding, QuestionTop, Inner, LineHeight, 52, Theme.Ink, Face.Fraunces700, TextAlign.Centre);
        ask.Tags = false;
        ask.Wrap = true;
        ask.LineHeight = LineHeight / 52;
        ask.VerticalAlign = TextVerticalAlign.Top;
        var height = ask.PreferredHeight(Inner);
        ask.Rect.Place(Padding, QuestionTop, Inner, height);
        var top = QuestionTop + height + BelowQuestion;
        if (question.Answers.Count > 0)
            PrintAnswers(panel, question.Answers, top);
        else
            PrintField(panel, top);
        PushButton
            .Build(
                panel.Node,
                StringTable.Get(panel.Page > 0 ? "button_previous" : "button_later"),
                Padding,
                panel.Rect.Height - Foot,
                LeftWidth,
                Theme.PaperShade
            )
            .Clicked += panel.BackPressed;
    }

    private static void PrintAnswers(SurveySheet panel, IReadOnlyList<string> answers, float top)
    {
        var seen = (answers.Count > MostSeen ? MostSeen + 0.5f : answers.Count) * AnswerStep;
        PopupFrame.Place(panel, top + seen + 36 + Foot);
        var window = Node.At("Answers", panel.Node, 0, top, PopupFrame.Width, seen);
        var list = Node.At("List", window, 0, 0, PopupFrame.Width, answers.Count * AnswerStep);
        list.Add<ArrowList>();
        if (answers.Count > MostSeen)
        {
            window.Add<Mask>();
            window.Add<HitArea>();
            window.Add(new ScrollFade { View = window.Add<ScrollView>(view => view.Content = list), Ground = Theme.Paper });
        }
        for (var i = 0; i < answers.Count; i++)
        {
            var (answer, isChosen) = (answers[i], panel.Answer == answers[i]);
            var button = PushButton.Build(
                list,
                Text.Escape(answer),
                Padding,
                i * AnswerStep,
                Inner,
                isChosen ? Theme.Chosen : Theme.PaperShade,
                isChosen ? "tick" : null,
                AnswerHeight
            );
            button.Clicked += () => panel.AnswerPressed(answer);
            // Long answers wrap to two lines.
            button.Node.GetBelow<HorizontalGroup>()!.Padding = new Padding(24, 0, 24, 0);
            var words = button.Node.GetBelow<Text>()!;
            (words.Wrap, words.ShrinkTo, words.Rect.Height) = (true, 32, AnswerHeight - 24);
            if (isChosen)
                button.Node.GetBelow<Icon>()!.Color = Theme.Ink;
        }
        PrintPay(panel);
    }

    /// <summary>Shows the survey's reward at the bottom of the sheet.</summary>
    private static void PrintPay(SurveySheet panel)
    {
        const float sign = 56;
        var row = Node.At("Pay", panel.Node, Padding + LeftWidth, panel.Rect.Height - Foot, Inner - LeftWidth, PushButton.Height);
        row.Add<HorizontalGroup>(static group => (group.Align, group.GivesWidth, group.Spacing) = (Align.MiddleRight, true, 14));
        Lay.RowGlyph(row, SignOf(panel.Offer), sign);
        Lay.Words(row, StringTable.Get("survey_pays", Numbers.Grouped(panel.Offer.Pay.Value)), 0, 0, 10, sign, 36, Theme.InkSoft);
    }

    private static void PrintField(SurveySheet panel, float top)
    {
        const float height = 276;
        PopupFrame.Place(panel, top + height + 132 + Foot);
        var field = WritingPaper.Build(panel.Node, "Paper", Padding, top, Inner, height, SurveyAnswers.LongestAnswer);
        field.SetQuietly(panel.Answer);
        field.Changed += panel.AnswerWritten;
        panel.Field = field;
        Lay.Words(panel.Node, StringTable.Get("survey_empty"), Padding, top + height + 24, Inner, 48, 36, Theme.InkSoft, Face.Figtree500, TextAlign.Centre);
        PushButton
            .Build(
                panel.Node,
                StringTable.Get(panel.IsLast ? "survey_send" : "button_next"),
                Padding + LeftWidth + Gap,
                panel.Rect.Height - Foot,
                Inner - LeftWidth - Gap,
                Theme.Action
            )
            .Clicked += panel.NextPressed;
    }

    private static void PrintThanks(SurveySheet panel)
    {
        const float deskTop = 176;
        const float deskHeight = 260;
        const float sign = 176;
        PopupFrame.Place(panel, 800);
        PopupFrame.Title(panel, StringTable.Get("survey_thanks"));
        var desk = Lay.Area(panel.Node, "Desk", 0, deskTop, PopupFrame.Width, deskHeight, Theme.Page);
        var row = Node.Filling("Row", desk.Node);
        row.Add<HorizontalGroup>(static group => (group.Align, group.GivesWidth, group.Spacing) = (Align.MiddleCentre, true, 36));
        Lay.RowGlyph(row, panel.HasPaid ? SignOf(panel.Offer) : "tick", sign, panel.HasPaid ? null : Theme.Action);
        if (panel.HasPaid)
            Lay.Words(row, $"+{Numbers.Grouped(panel.Offer.Pay.Value)}", 0, 0, 10, sign, 120, Theme.Ink, Face.Figtree700);
        PopupFrame.Paragraph(
            panel,
            StringTable.Get(
                !panel.HasPaid ? "survey_thanks.had"
                : panel.Offer.Pay.Coins > 0 ? "survey_thanks.coins"
                : "survey_thanks.tokens"
            ),
            466,
            120
        );
        PopupFrame.Buttons(panel, (StringTable.Get("button_continue"), Theme.Action, panel.ClosePressed));
    }

    private static string SignOf(PublishedOffer offer) => offer.Pay.Coins > 0 ? "coin" : "token";
}
