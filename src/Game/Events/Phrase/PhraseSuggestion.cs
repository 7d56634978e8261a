namespace Gridwise.Events.Phrase;

/// <summary>The card of a phrase: its letters, as far as they are known.</summary>
public sealed class PhraseSuggestion : EventCard
{
    private bool isRevealing;

    /// <summary>Set by the scene.</summary>
    public LetterTiles PhraseT { get; set; } = null!;

    /// <summary>The newest letter zooms in.</summary>
    public void DoRevealAnimation(string phrase, Action onDone)
    {
        isRevealing = false;
        PhraseT.Reveal(phrase);
        ShowProgress();
        CallLater(onDone, 1.4f);
    }

    /// <summary>The letter just won waits for its moment.</summary>
    public void Hold(string phrase)
    {
        PhraseT.Show(phrase);
        isRevealing = true;
    }

    protected override void ShowPieces()
    {
        if (!isRevealing) PhraseT.Show(((PhraseEvent)Event).Phrase);
    }
}
