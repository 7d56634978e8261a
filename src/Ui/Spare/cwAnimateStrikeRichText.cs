using System.Text;

namespace Gridwise.Ui.Spare;

/// <summary>Strikes through the object's text letter by letter.</summary>
public sealed class cwAnimateStrikeRichText : cwAnimate
{
    /// <summary>Whether to remove the line instead.</summary>
    public bool strikeOut { get; set; }

    public override void setDelta(float delta)
    {
        if (Get<Text>() is not { } text)
            return;
        var share = Math.Clamp(computeDeltaOffset(delta), 0, 1);
        text.Value = Strike(text.Value, share, strikeOut);
    }

    /// <summary>Returns the text with this fraction of its characters struck through, or not yet with <paramref name="remove"/>.
    /// Those of tags count, but are kept as they are.</summary>
    public static string Strike(string words, float share, bool remove = false)
    {
        var clean = words.Replace("<s>", "", StringComparison.Ordinal).Replace("</s>", "", StringComparison.Ordinal);
        var passed = (int)(clean.Length * share);
        var left = remove ? clean.Length - passed : passed;
        var struck = new StringBuilder(clean.Length + 16);
        ForEachPiece(clean, (piece, isTag) =>
        {
            var count = isTag ? 0 : Math.Clamp(left, 0, piece.Length);
            left -= piece.Length;
            if (count > 0)
                struck.Append("<s>").Append(piece[..count]).Append("</s>");
            struck.Append(piece[count..]);
        });
        return struck.ToString();
    }

    private static void ForEachPiece(string words, PieceHandler handle)
    {
        for (var i = 0; i < words.Length; )
        {
            var isTag = words[i] == '<' && words.IndexOf('>', i) > i;
            var end = isTag ? words.IndexOf('>', i) + 1 : words.IndexOf('<', i + 1);
            if (end < 0)
                end = words.Length;
            handle(words.AsSpan(i, end - i), isTag);
            i = end;
        }
    }

    private delegate void PieceHandler(ReadOnlySpan<char> piece, bool isTag);
}
