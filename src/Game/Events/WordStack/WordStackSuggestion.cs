namespace Gridwise.Events.WordStack;

/// <summary>The card of an event with word stacks. With a reward, it shows how the new box is opened.</summary>
public sealed class WordStackSuggestion : EventCard
{
    // Set by the scene.
    public IReadOnlyList<WordStackProgress> PuzzleProgress { get; set; } = [];
    public Node Overview { get; set; } = null!;
    public WordStackReveal Reveal { get; set; } = null!;

    private WordStackEvent Held => (WordStackEvent)Event;

    public void Clicked_PlayPuzzle(WordStackProgress progress)
    {
        Sfx.Play("SelectPuzzle");
        if (progress.Puzzle is { } puzzle)
            Held.Play(puzzle);
    }

    public void Clicked_PlayActive()
    {
        Sfx.Play("SelectPuzzle");
        if (Held.LastCollectedPuzzle is { } puzzle)
            Held.Play(puzzle);
    }

    /// <summary>Shows the new box, still closed.</summary>
    public void MakeReadyForReveal()
    {
        if (Held.LastCollectedPuzzle is not { } puzzle)
            return;
        (Overview.Active, Reveal.Node.Active) = (false, true);
        Reveal.Prepare(puzzle);
    }

    public void DoRevealAnimation(Action completed)
    {
        if (Reveal.Node.Active)
            Reveal.Open(this, completed);
        else
            completed();
    }

    protected override void ShowPieces()
    {
        // Show all stacks instead of the box, once the player has played the stack for which it was opened.
        if (Held.LastCollectedPuzzle is null or { Completed: true } or { InProgress: true })
            (Overview.Active, Reveal.Node.Active) = (true, false);
        if (Reveal.Node.Active)
        {
            Reveal.Finish();
            return;
        }
        var reference = Held.GetCollectingPuzzle() ?? Held.LastCollectedPuzzle;
        for (var i = 0; i < PuzzleProgress.Count; i++)
        {
            PuzzleProgress[i].Node.Active = i < Held.Puzzles.Count;
            if (i < Held.Puzzles.Count)
                PuzzleProgress[i].SetPuzzle(Held.Puzzles[i], StringTable.Date(Held.GetPuzzleStartDate(i), "MMM dd"), Held.Puzzles[i] == reference);
        }
    }
}
