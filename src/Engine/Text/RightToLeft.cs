namespace Gridwise.Engine;

/// <summary>Arranges a line with Hebrew, Arabic or other words that are read from right to left.
/// Numbers and Latin words between them keep their direction. It covers what players write, not every rule of Unicode.</summary>
internal sealed class RightToLeft(ShapedText shaped)
{
    private readonly string text = shaped.Characters;
    private readonly float[] edges = shaped.Edges;
    private readonly float[] moves = new float[shaped.Characters.Length];
    private readonly bool[] backwards = new bool[shaped.Characters.Length];

    /// <summary>How far a character is from its place in the unbroken text, in which all are in the order of reading.</summary>
    public float MoveOf(int character) => moves[character];

    /// <summary>Whether the text goes on to the left of a character.</summary>
    public bool IsBackwards(int character) => backwards[character];

    public void Arrange(in TextLine line)
    {
        // As in a browser, the first letter of a paragraph decides the direction of its lines.
        var first = line.Start == 0 ? 0 : text.LastIndexOf('\n', line.Start - 1) + 1;
        while (first < line.End && !char.IsLetter(text[first]))
            first++;
        if (first < line.End && IsRightToLeft(text[first]))
        {
            Turn(line.Start, line.End);
            return;
        }
        for (var start = line.Start; start < line.End; start++)
        {
            if (!IsRightToLeft(text[start]))
                continue;
            var end = start + 1;
            for (var i = end; i < line.End && (IsRightToLeft(text[i]) || !char.IsLetter(text[i])); i++)
                if (IsRightToLeft(text[i]))
                    end = i + 1;
            Turn(start, end);
            start = end;
        }
    }

    private void Turn(int start, int end)
    {
        for (var (i, next) = (start, start); i < end; i = next)
        {
            next = i + 1;
            var keeps = KeepsDirection(text[i]);
            for (var last = next; keeps && last < end && !IsRightToLeft(text[last]); last++)
                if (KeepsDirection(text[last]))
                    next = last + 1;
            moves.AsSpan(i, next - i).Fill(edges[start] + edges[end] - edges[next] - edges[i]);
            backwards.AsSpan(i, next - i).Fill(!keeps);
        }
    }

    private static bool KeepsDirection(char character) => !IsRightToLeft(character) && (char.IsLetterOrDigit(character) || char.IsSurrogate(character));

    private static bool IsRightToLeft(char character) =>
        (character is >= '\u0590' and <= '\u08ff' or >= '\ufb1d' and <= '\ufdff' or >= '\ufe70' and <= '\ufefc') && !char.IsDigit(character);
}
