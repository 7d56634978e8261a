using System.Numerics;

namespace Gridwise.Events.WordStack;

/// <summary>The empty squares for a word that is still to be found.</summary>
/// <param name="Index">The number of the word in the puzzle.</param>
/// <param name="Left">The left edge of the first square.</param>
public sealed record WordToFind(int Index, int Letters, float Left, float Top, float Side)
{
    private const float LargestSide = 85.75f;
    private const float Gap = 28;
    private const float LineGap = 50;
    private const float NarrowGap = 3.5f;
    private const float Padding = 18;
    private const int Lines = 5;

    /// <summary>The size of a found letter, which leaves a gap to the next one.</summary>
    public float LetterSide => Side - 4;

    public Vector2 GetLetterPos(int letter) => new(Left + (letter + 0.5f) * Side, Top + Side / 2);

    /// <summary>Places the words in an area, the shortest first, in centred lines. The squares are only made smaller if necessary.</summary>
    /// <param name="words">The words of the puzzle.</param>
    /// <param name="left">The left edge of the area.</param>
    /// <param name="top">The top edge of the area.</param>
    /// <param name="width">The width of the area.</param>
    /// <param name="height">The height of the area.</param>
    /// <param name="fromTop">Whether the lines start at the top of the area, and spread over its height.</param>
    public static List<WordToFind> Lay(IReadOnlyList<string> words, float left, float top, float width, float height, bool fromTop = false)
    {
        for (var side = LargestSide; ; side *= 0.9f)
        {
            var lines = new List<List<int>> { new() };
            foreach (var word in Enumerable.Range(0, words.Count).OrderBy(word => words[word].Length))
            {
                if (lines[^1].Count > 0 && WidthOf([.. lines[^1], word]) > width - 2 * Padding)
                    lines.Add([]);
                lines[^1].Add(word);
            }
            var gap =
                fromTop ? Math.Clamp((height - lines.Count * side) / Math.Max(1, lines.Count - 1), NarrowGap, LineGap)
                : lines.Count > Lines ? NarrowGap
                : Gap;
            var whole = lines.Count * (side + gap) - gap;
            if (whole > height || lines.Exists(line => WidthOf(line) > width))
                continue;
            var slots = new List<WordToFind>();
            for (var line = 0; line < lines.Count; line++)
            {
                var x = left + (width - WidthOf(lines[line])) / 2;
                foreach (var word in lines[line])
                {
                    slots.Add(new(word, words[word].Length, x, top + (fromTop ? 0 : (height - whole) / 2) + line * (side + gap), side));
                    x += words[word].Length * side + Gap;
                }
            }
            return slots;

            float WidthOf(List<int> line) => line.Sum(word => words[word].Length * side + Gap) - Gap;
        }
    }
}
