using SkiaSharp;

namespace Gridwise.Puzzles.Crossword;

/// <summary>The list of clues in a miniature, on tiles that are large enough. It shows as many clues as fit.</summary>
public sealed class CluePanel : Graphic
{
    private const float TitleScale = 1.2f;
    private const float NumberRoom = 1.9f;
    private const float Padding = 0.3f;

    /// <summary>The minimum font size in pixels. In a small window, there are fewer clues, but they stay readable.</summary>
    private const float Smallest = 11;

    /// <summary>How far a single clue may be shrunk.</summary>
    private const float LeastShare = 0.8f;

    private readonly List<(string Title, IReadOnlyList<CrosswordClue> Clues)> parts = [];

    /// <summary>The font size. It is increased if the text would be unreadable.</summary>
    public float Size { get; set; } = 40;

    public void Clear() => parts.Clear();

    /// <summary>Adds clues with a title. Without a title, they follow the previous ones after a gap.</summary>
    public void AddClues(string title, IReadOnlyList<CrosswordClue> clues)
    {
        if (clues.Count > 0)
            parts.Add((title, clues));
        Repaint();
    }

    protected override void OnPaint(Painter painter, SKSize size)
    {
        var letters = Math.Max(Size, Smallest / painter.PixelsPerUnit);
        var room = new SKRect(0, 0, size.Width, size.Height);
        foreach (var (title, clues) in parts)
        {
            // Leave out a title if there is no room for a clue below it.
            if (room.Height < 3 * letters)
                return;
            room.Top += title.Length == 0 ? letters : painter.WriteLines(title, room, letters * TitleScale, Theme.Ink, Face.Fraunces700) + letters * Padding;
            foreach (var clue in clues)
            {
                var (ink, text) = (clue.IsSolved ? Theme.InkFaint : Theme.Ink, new SKRect(room.Left + letters * NumberRoom, room.Top, room.Right, room.Bottom));
                var (words, own) = Fit(clue.Text, text.Width, letters);
                var height = painter.WriteLines(words, text, own, ink, Face.Figtree500, clue.IsSolved);
                if (height == 0)
                    return;
                painter.WriteLines(clue.Number, room, letters, ink, Face.Figtree700);
                room.Top += height + letters * Padding;
            }
        }
    }

    /// <summary>Fits a clue into the width without breaking words, and with its length beside the last word.
    /// If necessary, the text is shrunk, or the length is left out.</summary>
    private static (string Words, float Size) Fit(string clue, float width, float letters)
    {
        if (Longest(clue) * LeastShare > width)
            clue = clue[..clue.LastIndexOf('\u00a0')];
        return (clue, letters * Math.Min(1, width / Longest(clue)));

        float Longest(string words) => words.Split(' ').Max(word => PaintedWords.WidthOf(word, letters, Face.Figtree500));
    }
}
