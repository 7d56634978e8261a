using Gridwise.Puzzles.Letters;

namespace Gridwise.Scenes;

/// <summary>Builds the sheets for the quizzes of the day.</summary>
public static class QuizScene
{
    private const float Width = 1264;
    private const float Inner = Width - 2 * Theme.PopupPadding;
    private const float ButtonWidth = 300;
    private const float MostLetters = 12;

    public static void Build(Node layer, DailyPageScreen page)
    {
        page.DailyAnagramUI = Anagram(layer);
        page.DailyQuestionUI = Question(layer);
        page.DailyMissingLettersUI = MissingLetters(layer);
    }

    private static AnagramSnippetUI Anagram(Node layer)
    {
        const float height = 760;
        const float letters = 150;
        var quiz = Sheet<AnagramSnippetUI>(layer, "Anagram", height);
        var sheet = quiz.Panel.Node;
        Title(sheet, StringTable.Get("snippet_anagram"));
        Paragraph(sheet, StringTable.Get("snippet_anagram.how"), 156, 60);
        quiz.anagram = Node.At("Row", sheet, Theme.PopupPadding, 286, Inner, letters).Add<Anagram>();
        quiz.anagram.Letters = [.. Enumerable.Range(0, (int)MostLetters).Select(_ => Letter(quiz.anagram))];
        quiz.anagram.Solved += quiz.Solved;
        quiz.Tools = Tools(
            sheet,
            (StringTable.Get("snippet_restart"), "restart", quiz.Clicked_Restart),
            (StringTable.Get("snippet_solve"), "bulb", quiz.Clicked_Solve)
        );
        // The letters above and the tools below have faded by then.
        const float top = 400;
        quiz.StartLetters = Summary("Letters", Theme.PopupPadding, Inner / 2 - 40, TextAlign.Right);
        quiz.EqualsText = Summary("Equals", (Width - 80) / 2, 80, TextAlign.Centre);
        quiz.EqualsText.Value = "=";
        quiz.Solution = Summary("Solution", Width / 2 + 40, Inner / 2 - 40, TextAlign.Left);
        return quiz;

        Text Summary(string name, float left, float width, TextAlign align)
        {
            var text = Lay.Words(sheet, "", left, top, width, PushButton.Height, 56, Theme.Ink, Face.Figtree700, align);
            (text.Node.Name, text.ShrinkTo) = (name, 30);
            return text;
        }
    }

    private static AnagramLetter Letter(Anagram row)
    {
        var ground = Lay.Area(row.Node, "Letter", 0, 0, 100, row.Rect.Height, Theme.PaperShade, Theme.RadiusMedium);
        ground.Shadow = Theme.PaperShadow;
        (ground.Border, ground.BorderWidth) = (Theme.Track, 4);
        var letter = Lay.Words(ground.Node, "", 0, 0, 10, 10, 92, Theme.Ink, Face.Figtree700, TextAlign.Centre);
        letter.Rect.Fill();
        letter.ShrinkTo = 40;
        var group = ground.Node.Add<CanvasGroup>();
        return ground.Node.Add(
            new AnagramLetter
            {
                container = row,
                Group = group,
                Ground = ground,
                Letter = letter,
            }
        );
    }

    private static QuestionSnippetUI Question(Node layer)
    {
        const float height = 1010;
        const float answerTop = 440;
        const float answerHeight = 112;
        const float answerStep = 128;
        var quiz = Sheet<QuestionSnippetUI>(layer, "Question", height);
        var sheet = quiz.Panel.Node;
        quiz.Sign = Lay.Glyph(sheet, "help", Theme.PopupPadding, 52, 88, Theme.Action);
        quiz.TitleText = Title(sheet, "");
        quiz.QuestionText = Paragraph(sheet, "", 176, 230);
        (quiz.QuestionText.Color, quiz.QuestionText.Size) = (Theme.Ink, 48);
        quiz.RightAnswer = Paragraph(sheet, "", answerTop + 40, 130);
        (quiz.RightAnswer.Color, quiz.RightAnswer.Size, quiz.RightAnswer.Face) = (Theme.Collect, 72, Face.Figtree700);
        quiz.Reason = Paragraph(sheet, "", answerTop + 200, 200);
        var answers = new QuestionSnippetUI.Answer[QuestionSnippetUI.MostAnswers];
        var list = Node.At("Answers", sheet, Theme.PopupPadding, answerTop, Inner, answers.Length * answerStep);
        list.Add<ArrowList>();
        for (var i = 0; i < answers.Length; i++)
        {
            var (ground, which) = (Lay.Area(list, $"Answer {i + 1}", 0, i * answerStep, Inner, answerHeight, Theme.Action, Theme.RadiusMedium), i);
            (ground.Edge, ground.EdgeColor) = (8, Theme.ButtonEdge);
            var verdict = Lay.Glyph(ground.Node, "tick", 30, (answerHeight - 72) / 2, 72, Theme.OnColour);
            var words = Lay.Words(ground.Node, "", 110, 0, Inner - 220, answerHeight, 44, Theme.OnColour, Face.Figtree700, TextAlign.Centre);
            words.ShrinkTo = 28;
            var place = Lay.Words(ground.Node, $"{i + 1}", 30, 0, 72, answerHeight, 44, Theme.OnColour.Fade(0.7f), Face.Figtree700, TextAlign.Centre);
            answers[i] = ground.Node.Add(
                new QuestionSnippetUI.Answer
                {
                    Ground = ground,
                    Group = ground.Node.Add<CanvasGroup>(),
                    Words = words,
                    Verdict = verdict,
                    Place = place,
                }
            );
            ground.Node.Add<Button>(button => button.Target = ground).Clicked += () => quiz.Clicked(which);
        }
        quiz.Answers = answers;
        return quiz;
    }

    private static MissingLettersSnippetUI MissingLetters(Node layer)
    {
        const float height = 1110;
        const float wordTop = 330;
        const float wordHeight = 140;
        const float keysTop = 590;
        const float keysHeight = 260;
        var quiz = Sheet<MissingLettersSnippetUI>(layer, "Missing letters", height);
        var sheet = quiz.Panel.Node;
        Title(sheet, StringTable.Get("snippet_letters"));
        quiz.Clue = Paragraph(sheet, "", 166, 140);
        (quiz.Clue.Color, quiz.Clue.Size) = (Theme.Ink, 46);
        var word = Node.At("Word", sheet, Theme.PopupPadding, wordTop, Inner, wordHeight);
        quiz.Word = word.Rect;
        quiz.Slots = [.. Enumerable.Range(0, MissingLettersSnippetUI.LongestWord).Select(_ => Slot(word, quiz))];
        quiz.Incorrect = Lay.Words(
            sheet,
            StringTable.Get("snippet_incorrect"),
            Theme.PopupPadding,
            wordTop + wordHeight + 24,
            Inner,
            64,
            42,
            Theme.Wrong,
            Face.Figtree700,
            TextAlign.Centre
        ).Node;
        quiz.Keys = LetterKeys.Build<CrosswordSelectionLetter>(sheet, keysTop, keysHeight, MissingLettersSnippetUI.MostKeys, quiz.Clicked_Letter);
        quiz.Keys.Rect.Place(0, keysTop, Width, keysHeight);
        quiz.Tools = Tools(
            sheet,
            (StringTable.Get("snippet_undo"), "undo", quiz.Clicked_Undo),
            (StringTable.Get("snippet_restart"), "restart", quiz.Clicked_Restart),
            (StringTable.Get("snippet_solve"), "bulb", quiz.Clicked_Solve)
        );
        return quiz;
    }

    private static MissingLetterUI Slot(Node word, MissingLettersSnippetUI quiz)
    {
        var ground = Lay.Area(word, "Letter", 0, 0, 100, word.Rect.Height, Theme.PaperShade, Theme.RadiusSmall);
        var letter = Lay.Words(ground.Node, "", 0, 0, 10, 10, 84, Theme.Ink, Face.Figtree700, TextAlign.Centre);
        letter.Rect.Fill();
        letter.ShrinkTo = 40;
        var button = ground.Node.Add<Button>(button => (button.Target, button.Tints) = (ground, Tints.None));
        var slot = ground.Node.Add(
            new MissingLetterUI
            {
                Ground = ground,
                Shown = letter,
                Button = button,
            }
        );
        button.Clicked += () => quiz.Clicked_Slot(slot);
        return slot;
    }

    /// <summary>Builds a quiz's sheet above the darkened page, with a close button.</summary>
    private static T Sheet<T>(Node parent, string name, float height)
        where T : SnippetQuiz, new()
    {
        var layer = Node.Filling(name, parent);
        var dim = Lay.Dim(layer).Node;
        var backdrop = dim.Add<Tween>(tween => (tween.Duration, tween.ClosedAlpha) = (Theme.Fade, 0));
        var (sheet, motion) = PopupFrame.Sheet(WidePlace.Layer(layer), "Sheet", height, Width);
        sheet.Add(WidePlace.InMiddle((World.Height + Theme.HeaderHeight) / 2));
        var quiz = layer.Add<T>(quiz => (quiz.Panel, quiz.Sheet, quiz.Backdrop) = (sheet.Get<CanvasGroup>()!, motion, backdrop));
        dim.Add<CloseOnClickOutside>(beside => (beside.CanLeave, beside.Leave) = (() => quiz.CanBeLeft, quiz.Clicked_Close));
        sheet.Add<Button>(button => (button.Tints, button.TakesFocus) = (Tints.None, false)).Clicked += quiz.Hurry;
        var close = RoundButton.Build(sheet, "close", Width - 120, 40, true, 80);
        close.Clicked += quiz.Clicked_Close;
        layer.Active = false;
        return quiz;
    }

    private static CanvasGroup Tools(Node sheet, params ReadOnlySpan<(string Words, string Sign, Action Pressed)> tools)
    {
        const float gap = 24;
        var row = Node.At("Tools", sheet, 0, sheet.Rect.Height - Theme.PopupPadding - PushButton.Height, Width, PushButton.Height + 10);
        var left = (Width - tools.Length * (ButtonWidth + gap) + gap) / 2;
        for (var i = 0; i < tools.Length; i++)
            PushButton.Build(row, tools[i].Words, left + i * (ButtonWidth + gap), 0, ButtonWidth, Theme.PaperShade, tools[i].Sign).Clicked += tools[i].Pressed;
        return row.Add<CanvasGroup>();
    }

    private static Text Title(Node sheet, string words) => Lay.Words(sheet, words, 160, 54, Width - 320, 84, 68, Theme.Ink, Face.Fraunces700, TextAlign.Centre);

    private static Text Paragraph(Node sheet, string words, float top, float height)
    {
        var text = Lay.Words(sheet, words, Theme.PopupPadding, top, Inner, height, Theme.Body, Theme.InkSoft, Face.Figtree500, TextAlign.Centre);
        (text.Wrap, text.ShrinkTo, text.LineHeight) = (true, Theme.Label, 1.25f);
        return text;
    }
}
