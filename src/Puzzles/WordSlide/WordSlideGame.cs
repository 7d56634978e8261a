using Gridwise.Puzzles.Slides;
using Gridwise.Rules.Words;

namespace Gridwise.Puzzles.WordSlide;

/// <summary>The game of word slides. Where words cross, typing continues in the direction of the last arrow key.</summary>
public sealed class WordSlideGame : SlideGame<PuzzleData_WordSlide>
{
    private bool goesDown;

    /// <summary>The reward appears soon after the last letter has landed.</summary>
    protected override float CompletionDelay => PlaqueDelay + 0.5f;

    protected override bool OneTapTakesOut => true;

    protected override bool TapsGoOn => false;

    protected override bool IsFull(PuzzleData_WordSlide model) => model.IsFull();

    protected override IEnumerable<int> WrongCells(PuzzleData_WordSlide model) => base.WrongCells(model).Reverse();

    protected override IReadOnlyList<int> WordOf(int cell) => WordAt(cell)?.Cells ?? [cell];

    protected override void ShowBoard(PuzzleData_WordSlide model)
    {
        base.ShowBoard(model);
        goesDown = false;
    }

    protected override void MoveCursor(int x, int y)
    {
        goesDown = y != 0;
        base.MoveCursor(x, y);
    }

    protected override void Turn() => goesDown = !goesDown;

    /// <summary>A word that was begun in a cell of its own is also continued where others cross it.</summary>
    protected override void LetterTyped(char letter)
    {
        if (WordAt(LastCell) is { } word)
            goesDown = !word.Across;
        base.LetterTyped(letter);
    }

    protected override IReadOnlyList<int> WaitingWord => FindNext(false)?.Cells ?? [];

    /// <summary>Selects the first open cell of the next unfinished word.</summary>
    protected override void NextWord(bool backwards)
    {
        if (FindNext(backwards) is not { } word)
            return;
        goesDown = !word.Across;
        Begin(word.Cells.First(IsOpen));
    }

    private WordRun? FindNext(bool backwards)
    {
        if (Model is not { } model)
            return null;
        var (count, at) = (model.Words.Count, WordAt(LastCell) is { } word ? model.Words.IndexOf(word) : 0);
        if (!HasSelection && !backwards)
            at--;
        for (var steps = 0; steps < count; steps++)
        {
            at = (at + (backwards ? count - 1 : 1)) % count;
            if (model.Words[at].Cells.Any(IsOpen))
                return model.Words[at];
        }
        return null;
    }

    private WordRun? WordAt(int cell) => Model?.Words.Where(word => word.Cells.Contains(cell)).MinBy(word => word.Across == goesDown);
}
