namespace Gridwise.Events.PhraseTiles;

/// <summary>A tile of up to three letters that can be won.</summary>
public sealed class Phrase3Letters : EventTileBase
{
    public required Text Letters { get; init; }

    public override void Show(PieceEvent theEvent, EventPiece piece) =>
        Letters.Value = string.Join("<size=14> </size>", PhraseWordsPlayableEvent.LettersOf(piece).AsEnumerable());
}
