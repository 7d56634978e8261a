namespace Gridwise.Events.Phrase;

/// <summary>The card of a phrase: its letters or words, as far as they are known.</summary>
public sealed class PhraseSuggestion : EventCard
{
    private bool isRevealing;

    /// <summary>Set by the scene.</summary>
    public PhraseGraphic PhraseT { get; set; } = null!;

    /// <summary>The newest piece flies in.</summary>
    public void DoRevealAnimation(string phrase, Action onDone)
    {
        isRevealing = false;
        PhraseT.Reveal(phrase);
        ShowProgress();
        CallLater(onDone, 1.4f);
    }

    /// <summary>The fact itself stands below the card, in a sentence; so the card asks once more what it was about.</summary>
    public override void ShowFinished()
    {
        base.ShowFinished();
        if (Event.Welcome.Length > 0) PhraseT.Show(Event.Welcome.ToUpperInvariant());
    }

    /// <summary>The piece just won waits for its moment.</summary>
    public void Hold(string phrase)
    {
        PhraseT.Show(phrase);
        isRevealing = true;
    }

    protected override void ShowPieces()
    {
        if (!isRevealing) PhraseT.Show(((HiddenPhraseEvent)Event).Phrase);
    }
}
