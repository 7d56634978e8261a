using System.Globalization;

namespace Gridwise.Events.Phrase;

/// <summary>A word that can be won, shown by its first and last letter and its length.</summary>
public sealed class PhraseWord : EventTileBase
{
    public required Text uiWord { get; init; }
    public required Text uiWord_Length { get; init; }

    /// <summary>Shows a word of one or two letters, where nothing is hidden.</summary>
    public required Text WholeWord { get; init; }

    public override void Show(PieceEvent theEvent, EventPiece piece)
    {
        // Leave out quotation marks.
        char[] letters = [.. HiddenPhraseEvent.TextOf(piece).Where(char.IsLetterOrDigit)];
        var isShort = letters.Length <= 2;
        WholeWord.Value = isShort ? new string(letters) : "";
        uiWord.Value = isShort ? "" : $"{letters[0]}-{letters[^1]}";
        uiWord_Length.Value = isShort ? "" : letters.Length.ToString(CultureInfo.InvariantCulture);
    }
}
