namespace Gridwise.Events.Phrase;

/// <summary>The card of an event with a hidden phrase. It shows the letters or words revealed so far.</summary>
public sealed class PhraseSuggestion : EventCard
{
    private bool isRevealing;

    /// <summary>Set by the scene.</summary>
    public PhraseGraphic PhraseT { get; set; } = null!;

    /// <summary>Shows how the newest piece flies in.</summary>
    public void DoRevealAnimation(string phrase, Action onDone)
    {
        isRevealing = false;
        PhraseT.Reveal(phrase);
        ShowProgress();
        CallLater(onDone, 1.4f);
    }

    /// <summary>Shows the event's question again, as the fact itself is printed below the card.</summary>
    public override void ShowFinished()
    {
        base.ShowFinished();
        if (Event.Welcome.Length > 0)
            PhraseT.Show(Event.Welcome.ToUpperInvariant());
    }

    /// <summary>Shows the phrase without the new piece, until that flies in.</summary>
    public void Hold(string phrase)
    {
        PhraseT.Show(phrase);
        isRevealing = true;
    }

    protected override void ShowPieces()
    {
        if (!isRevealing)
            PhraseT.Show(((HiddenPhraseEvent)Event).Phrase);
    }
}
