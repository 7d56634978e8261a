namespace Gridwise.Events.Phrase;

/// <summary>A letter that can be won, as a small tile of paper.</summary>
public sealed class PhraseLetter : EventTileBase
{
    public required LetterTiles Letter { get; init; }

    public override void Show(PieceEvent theEvent, EventPiece piece) => Letter.Show(HiddenPhraseEvent.TextOf(piece));
}
