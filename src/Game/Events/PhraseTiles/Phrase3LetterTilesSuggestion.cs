namespace Gridwise.Events.PhraseTiles;

/// <summary>The card of a fact to be put together.</summary>
public sealed class Phrase3LetterTilesSuggestion : EventCard
{
    protected override void ShowPieces()
    {
        var held = (PhraseWordsPlayableEvent)Event;
        Lines.Value = $"{StringTable.Get("event_solved", held.GetPercentageCompleted())}\n{StringTable.Count("event_waiting", held.TilesWaitingToBePlaced.Count)}";
    }
}
