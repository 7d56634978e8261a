namespace Gridwise.Quiz;

/// <summary>The quiz with up to four answers: a question, or a sequence of numbers to continue.</summary>
public sealed class QuestionSnippetUI : SnippetQuiz
{
    public const int MostAnswers = 4;

    private static readonly Color WrongAnswer = Color.Bytes(153, 0, 0);

    /// <summary>The seconds after which a typed number counts as complete.</summary>
    private const float NumberEnds = 0.9f;

    private int correctAnswer;
    private int offered;
    private TypedNumber number = new([], []);

    // Set by the scene.
    public Icon Sign { get; set; } = null!;
    public Text TitleText { get; set; } = null!;
    public Text QuestionText { get; set; } = null!;
    public IReadOnlyList<Answer> Answers { get; set; } = [];
    public Text RightAnswer { get; set; } = null!;
    public Text Reason { get; set; } = null!;

    public override bool CanBeLeft => true;

    /// <param name="answers">One answer per line. The correct one is marked.</param>
    /// <param name="numerical">Whether it is a sequence of numbers.</param>
    public void Show(string question, string answers, bool numerical)
    {
        Open();
        (Sign.Picture, Sign.Color) = (numerical ? "chart" : "help", Theme.Action);
        TitleText.Value = StringTable.Get(numerical ? "snippet_sequence.title" : "snippet_question");
        QuestionText.Value = Text.Escape(question);
        var lines = answers.Split('\r', StringSplitOptions.TrimEntries | StringSplitOptions.RemoveEmptyEntries);
        correctAnswer = Array.FindIndex(lines, static line => line.StartsWith('='));
        offered = Math.Min(lines.Length, MostAnswers);
        var (right, reason) = SnippetPanel.ReadRightAnswer(answers);
        (RightAnswer.Value, Reason.Value) = (Text.Escape(right), Text.Escape(reason));
        foreach (var text in new[] { RightAnswer, Reason })
        {
            text.StopRoutines();
            text.Alpha = 0;
        }
        var shown = lines.Take(offered).Select((line, place) => place == correctAnswer ? right : line).ToArray();
        number = new(shown, StringTable.Get("snippet_numbers").Split(' '));
        for (var i = 0; i < MostAnswers; i++)
            Answers[i].Show(i < offered ? shown[i] : "", number.MeansPlaces);
    }

    /// <summary>Shows the result: the correct answer turns green, the selected one gets a tick or a cross, and the title says which.</summary>
    public void Clicked(int answer)
    {
        if (!IsPlaying || answer >= offered)
            return;
        var right = answer == correctAnswer;
        Sfx.Play(right ? "SelectWord" : "PuzzleIncorrectWord");
        (Sign.Picture, TitleText.Value) = right ? ("tick", StringTable.Get("snippet_right")) : ("close", StringTable.Get("snippet_wrong"));
        Sign.Color = right ? Theme.Right : WrongAnswer;
        Answers[answer].Choose(Sign.Picture);
        for (var i = 0; i < offered; i++)
            Answers[i].Mark(i == correctAnswer ? Theme.Collect : WrongAnswer, 0.04f + 0.017f * i);
        RightAnswer.Run(Animations.FadeOn(RightAnswer, 1, 2, 0.5f));
        if (Reason.Value.Length > 0)
            Reason.Run(Animations.FadeOn(Reason, 1, 2.5f, 0.5f));
        CompleteAfter(Reason.Value.Length > 0 ? 4 : 3);
    }

    protected override void Typed(char character)
    {
        if (!char.IsAsciiDigit(character))
            return;
        StopTimer(EndNumber);
        if (number.Take(character) is >= 0 and var answer)
            Clicked(answer);
        else
            CallLater(EndNumber, NumberEnds);
    }

    private void EndNumber()
    {
        if (number.End() is >= 0 and var answer)
            Clicked(answer);
    }

    /// <summary>One of the possible answers.</summary>
    public sealed class Answer : Component
    {
        public required Panel Ground { get; init; }
        public required CanvasGroup Group { get; init; }
        public required Text Words { get; init; }
        public required Icon Verdict { get; init; }

        /// <summary>The number to type for this answer.</summary>
        public required Text Place { get; init; }

        public void Show(string words, bool numbered)
        {
            Node.Active = words.Length > 0;
            Place.Node.Active = numbered;
            StopRoutines();
            (Words.Value, Ground.Color, Group.Alpha) = (Text.Escape(words), Theme.Action, 1);
            (Ground.BorderWidth, Verdict.Node.Active) = (0, false);
        }

        /// <summary>Shows it as the player's answer.</summary>
        public void Choose(string verdict)
        {
            (Ground.Border, Ground.BorderWidth) = (Theme.Chosen, 10);
            (Verdict.Picture, Verdict.Node.Active) = (verdict, true);
            Place.Node.Active = false;
        }

        public void Mark(Color color, float delay)
        {
            Run(Animations.CrossFadeColor(Ground, Ground.Color, color, 0.4f, delay));
            Run(Animations.FadeOutCanvas(Group, 1.5f));
        }
    }
}
