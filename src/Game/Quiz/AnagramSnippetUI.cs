namespace Gridwise.Quiz;

/// <summary>The anagram quiz. The player puts letters in order by dragging them, or by typing the word.</summary>
public sealed class AnagramSnippetUI : SnippetQuiz
{
    private int typed;

    // Set by the scene.
    public Anagram anagram { get; set; } = null!;
    public CanvasGroup Tools { get; set; } = null!;
    public Text StartLetters { get; set; } = null!;
    public Text EqualsText { get; set; } = null!;
    public Text Solution { get; set; } = null!;

    public void Show(string startingLetters, string solution)
    {
        Open();
        anagram.Setup(startingLetters, solution);
        typed = 0;
        Tools.StopRoutines();
        Tools.Alpha = 1;
        (StartLetters.Value, Solution.Value) = (Text.Escape(startingLetters), Text.Escape(solution));
        foreach (var text in new[] { StartLetters, EqualsText, Solution })
        {
            text.StopRoutines();
            text.Alpha = 0;
        }
    }

    public void Clicked_Solve()
    {
        anagram.ShowSolution();
        anagram.Settle(1, 0.02f);
        Completed();
    }

    public void Clicked_Restart()
    {
        Sfx.Play("SelectPuzzle");
        typed = 0;
        anagram.Restart();
    }

    /// <summary>Called when the player has spelled the word.</summary>
    public void Solved()
    {
        anagram.Settle(0.3f, 0);
        Completed();
    }

    private void Completed()
    {
        Sfx.Play("SelectWord");
        Tools.Run(Animations.FadeOutCanvas(Tools, 0, 0.25f));
        StartLetters.Run(Animations.FadeOn(StartLetters, 1, 1));
        EqualsText.Run(Animations.FadeOn(EqualsText, 1, 1.1f));
        Solution.Run(Animations.FadeOn(Solution, 1, 1.2f));
        CompleteAfter(3);
    }

    /// <summary>Each typed letter moves to the place after the previous one.</summary>
    protected override void Typed(char character)
    {
        if (anagram.TakesInput && typed < anagram.Solution.Length && anagram.Take(typed, character))
            typed++;
    }

    protected override void TakeBack() => typed = Math.Max(0, typed - 1);
}
