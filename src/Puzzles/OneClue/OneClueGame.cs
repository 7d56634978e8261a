using Gridwise.Puzzles.Letters;
using Gridwise.Rules.Words;

namespace Gridwise.Puzzles.OneClue;

/// <summary>The game of the crossword whose only clue is a picture.</summary>
public sealed class OneClueGame : WordGame<PuzzleData_OneClue>
{
    /// <summary>The seconds for which the last answer stays visible after its animation, and those of the animation.</summary>
    private const float Rest = 0.5f;
    private const float Celebration = 1;

    public required OneClueLayout Layout { get; init; }

    /// <summary>The lengths of the selected answer's words, or that none is selected.</summary>
    public Text? wordsAndLetters { get; set; }

    protected override float CompletionDelay => Celebration + Rest;

    protected override bool PaysAgain => true;

    /// <summary>All letters of a wrong answer become red at the same time, after the last one has appeared.</summary>
    protected override (float Delay, float Step) ErrorTimes => (0.3f, 0);

    protected override (float Delay, float Step) PulseTimes => (0.02f, 0.02f);

    protected override (float Comes, float Goes, float Inks) MarkTimes => (0.3f, 0.25f, 0.25f);

    protected override string TakenBackSound => "SelectLetter";

    protected override void ShowBoard(PuzzleData_OneClue model)
    {
        if (RenderingForTexture)
            Layout.ShowOnTile(model, TileSize);
        else
        {
            Layout.ShowOnDesk(model);
            Run(Layout.SlideIn());
        }
        base.ShowBoard(model);
    }

    public override void DrawDeveloperEntries()
    {
        if (World.Developer.LeavesBy("Solve the chosen answer"))
            Clicked_SolveWord();
        if (World.Developer.LeavesBy("Reveal five letters"))
            Clicked_Reveal5Letters();
    }

    protected override bool HasSpaces(PuzzleData_OneClue model, WordRun answer) => model.GetWordDescription(answer).Words > 1;

    protected override void ShowClue(PuzzleData_OneClue model, WordRun? word)
    {
        if (wordsAndLetters is null)
            return;
        wordsAndLetters.Node.Active = !model.Completed;
        if (word is null)
        {
            wordsAndLetters.Value = StringTable.Get("OneClue_select");
            return;
        }
        var (words, lengths) = model.GetWordDescription(word);
        wordsAndLetters.Value = $"{StringTable.Count("OneClue_words", words)} ({lengths})";
    }

    protected override bool KeepsWord => Model?.Entry is { Last: >= 0 };

    /// <summary>Wrong letters can also be removed if the answer is full but wrong.</summary>
    protected override bool CanHelp(HelpButton helper) =>
        helper == helpButton_RemoveWrongLetters ? Model is { Entry: { } entry } model && !model.HasOnlyOwnLetters(entry.Word) : base.CanHelp(helper);

    protected override WordRun FirstOf(PuzzleData_OneClue model, int cell, WordRun across, WordRun down) =>
        model.PlaceOf(across) < model.PlaceOf(down) ? across : down;
}
