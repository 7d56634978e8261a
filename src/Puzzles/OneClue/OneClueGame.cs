using Gridwise.Puzzles.Letters;
using Gridwise.Rules.Words;

namespace Gridwise.Puzzles.OneClue;

/// <summary>Plays a crossword whose only clue is a picture.</summary>
public sealed class OneClueGame : WordGame<PuzzleData_OneClue>
{
    /// <summary>How long the last answer shows once it has pulsed.</summary>
    private const float Rest = 0.5f, Celebration = 1;

    public required OneClueLayout Layout { get; init; }

    /// <summary>How long the chosen answer is, or that none is chosen.</summary>
    public Text? wordsAndLetters { get; set; }

    protected override float CompletionDelay => Celebration + Rest;

    protected override bool PaysAgain => true;

    /// <summary>The whole answer turns red once its last letter has come.</summary>
    protected override (float Delay, float Step) ErrorTimes => (0.3f, 0);

    protected override string TakenBackSound => "SelectLetter";

    protected override void ShowBoard(PuzzleData_OneClue model)
    {
        if (RenderingForTexture) Layout.ShowOnTile(model, TileSize);
        else
        {
            Layout.ShowOnDesk(model);
            Run(Layout.SlideIn());
        }
        base.ShowBoard(model);
    }

    public override void DrawDeveloperEntries()
    {
        if (World.Developer.LeavesBy("Solve the chosen answer")) Clicked_SolveWord();
        if (World.Developer.LeavesBy("Reveal five letters")) Clicked_Reveal5Letters();
    }

    protected override void ShowClue(PuzzleData_OneClue model, WordRun? word)
    {
        if (wordsAndLetters is null) return;
        wordsAndLetters.Node.Active = !model.Completed;
        if (word is null)
        {
            wordsAndLetters.Value = StringTable.Get("OneClue_select");
            return;
        }
        var (words, lengths) = model.GetWordDescription(word);
        wordsAndLetters.Value = $"{StringTable.Count("OneClue_words", words)} ({lengths})";
    }

    /// <summary>Whoever has begun to write isn't taken elsewhere by a hand that slips.</summary>
    public override void LetterDragged(int cell, bool across)
    {
        if (Model?.Entry is not { Last: >= 0 }) base.LetterDragged(cell, across);
    }

    /// <summary>Other letters can also be taken out of an answer that is full and wrong.</summary>
    protected override bool CanHelp(HelpButton helper) =>
        helper == helpButton_RemoveWrongLetters ? Model is { Entry: { } entry } model && !model.HasOnlyOwnLetters(entry.Word) : base.CanHelp(helper);

    protected override WordRun FirstOf(PuzzleData_OneClue model, int cell, WordRun across, WordRun down) =>
        model.PlaceOf(across) < model.PlaceOf(down) ? across : down;
}
