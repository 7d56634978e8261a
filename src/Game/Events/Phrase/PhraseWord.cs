using System.Globalization;

namespace Gridwise.Events.Phrase;

/// <summary>A word that can be won: its first and last letter, and how many it has.</summary>
public sealed class PhraseWord : EventTileBase
{
    // Set by the scene.
    public Text uiWord { get; set; } = null!;
    public Text uiWord_Length { get; set; } = null!;

    /// <summary>Shows a word of one or two letters, which has nothing to hide.</summary>
    public Text WholeWord { get; set; } = null!;

    public override void Show(PieceEvent theEvent, EventPiece piece)
    {
        // Quotation marks belong to no word.
        char[] letters = [.. HiddenPhraseEvent.TextOf(piece).Where(char.IsLetterOrDigit)];
        var isShort = letters.Length <= 2;
        WholeWord.Value = isShort ? new string(letters) : "";
        uiWord.Value = isShort ? "" : $"{letters[0]}-{letters[^1]}";
        uiWord_Length.Value = isShort ? "" : letters.Length.ToString(CultureInfo.InvariantCulture);
    }
}
