using System.Collections;

namespace Gridwise.Puzzles.Letters;

/// <summary>Free help for developers.</summary>
public abstract partial class WordGame<TModel>
{
    private const float FreeStep = 0.1f;

    /// <summary>Writes the rest of the selected word. Stops if a needed letter was already used elsewhere in it.</summary>
    public void Clicked_SolveWord() => Run(SolveWord());

    /// <summary>Reveals up to five letters anywhere. Words that this completes aren't celebrated.</summary>
    public void Clicked_Reveal5Letters() => Run(RevealLetters(5));

    private IEnumerator SolveWord()
    {
        var chosen = Model?.Entry;
        while (true)
        {
            yield return Wait.Seconds(FreeStep);
            if (
                Model is not { Entry: { IsFull: false } entry } model
                || entry != chosen
                || Keys.FindFree(model.GetSolutionLetter(entry.NextCell)) is not (>= 0 and var key)
            )
                break;
            Write(key, false);
        }
    }

    private IEnumerator RevealLetters(int count)
    {
        ClearSelection();
        if (Model is not { Completed: false } model)
            yield break;
        model.AddUndo(false);
        var open = Enumerable.Range(0, letters.Length).Where(cell => !model.IsBlank(cell) && !model.letterFound(cell)).ToArray();
        World.Random.Shuffle(open);
        foreach (var cell in open.Take(count))
        {
            yield return Wait.Seconds(FreeStep);
            if (Model != model)
                yield break;
            model.Reveal(cell);
            letters[cell].SetLetterAnim(model.GetSolutionLetter(cell), LetterForm.Revealed);
        }
        rewarded.UnionWith(model.Words.Where(model.IsWordCorrect));
        Save();
        if (model.Words.All(model.IsWordCorrect))
            model.SetCompleted();
        CheckCompletion();
    }
}
