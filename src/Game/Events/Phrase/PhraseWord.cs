using System.Globalization;

namespace Gridwise.Events.Phrase;

/// <summary>A word that can be won: its first and last letter, and how many it has.</summary>
public sealed class PhraseWord : EventTileBase
{
    // Set by the scene.
    public Text uiWord { get; set; } = null!;
    public Text uiWord_Length { get; set; } = null!;

    public override void Show(PieceEvent theEvent, EventPiece piece)
    {
        var word = HiddenPhraseEvent.TextOf(piece);
        uiWord.Value = Text.Escape(word.Length > 2 ? $"{word[0]}-{word[^1]}" : word);
        uiWord_Length.Value = word.Length > 2 ? word.Length.ToString(CultureInfo.InvariantCulture) : "";
    }
}
