namespace Gridwise.Pages;

/// <summary>The quiz of the day, which opens over the page.</summary>
public sealed partial class DailyPageScreen
{
    // Set by the scene.
    public AnagramSnippetUI DailyAnagramUI { get; set; } = null!;
    public QuestionSnippetUI DailyQuestionUI { get; set; } = null!;
    public MissingLettersSnippetUI DailyMissingLettersUI { get; set; } = null!;

    private int quizDate;

    /// <summary>The quiz that is open, or null.</summary>
    public SnippetQuiz? OpenQuiz =>
        new SnippetQuiz[] { DailyAnagramUI, DailyQuestionUI, DailyMissingLettersUI }.FirstOrDefault(static quiz => quiz.Node.Active);

    public void PlaySnippet_Anagram(string start, string solution)
    {
        BeginQuiz();
        DailyAnagramUI.Show(start, solution);
    }

    public void PlaySnippet_Question(string question, string answers)
    {
        BeginQuiz();
        DailyQuestionUI.Show(question, answers, false);
    }

    public void PlaySnippet_NumericalSequence(string question, string answers)
    {
        BeginQuiz();
        DailyQuestionUI.Show(question, answers, true);
    }

    public void PlaySnippet_MissingLetters(string question, string answer)
    {
        BeginQuiz();
        DailyMissingLettersUI.Show(question, answer);
    }

    /// <summary>Shows the answer to a riddle, which isn't played.</summary>
    public void ShowSnippetAnswer()
    {
        BeginQuiz();
        CompletedSnippet();
    }

    /// <summary>Marks the quiz as solved, for the date on which it was opened.</summary>
    public void CompletedSnippet()
    {
        GameSaveManager.ShownSnippet(quizDate);
        RevealSnippet(true, quizDate);
        UnblockPageSwiping();
    }

    public void SnippetUIClosed() => UnblockPageSwiping();

    /// <summary>Shows or hides the answer on all views of a date's page.</summary>
    public void RevealSnippet(bool reveal, int date)
    {
        foreach (var view in Views)
            if (view.dailySnippet.Node.Active && view.dailySnippet.SnippetDate == date)
                view.RevealSnippet(reveal);
    }

    private void BeginQuiz()
    {
        quizDate = activeDailyPage?.dailySnippet.SnippetDate ?? 0;
        BlockPageSwiping();
        Tutorial.ShowingSnippet();
    }
}
