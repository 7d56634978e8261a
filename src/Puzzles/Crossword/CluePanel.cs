using SkiaSharp;

namespace Gridwise.Puzzles.Crossword;

/// <summary>A list of clues as it is printed beside the grid, on tiles that have room for one. It holds as many as fit.</summary>
public sealed class CluePanel : Graphic
{
    private const float TitleScale = 1.2f, NumberRoom = 1.9f, Padding = 0.3f;

    /// <summary>No letters are smaller than this, in pixels: a small window shows fewer clues, and they can be read.</summary>
    private const float Smallest = 11;

    /// <summary>How much smaller a single clue may be.</summary>
    private const float LeastShare = 0.8f;

    private readonly List<(string Title, IReadOnlyList<CrosswordClue> Clues)> parts = [];

    /// <summary>The size of its letters, if that can be read.</summary>
    public float Size { get; set; } = 40;

    public void Clear() => parts.Clear();

    /// <summary>Adds clues below a title; without one, they follow the others after a gap.</summary>
    public void AddClues(string title, IReadOnlyList<CrosswordClue> clues)
    {
        if (clues.Count > 0) parts.Add((title, clues));
        Repaint();
    }

    protected override void OnPaint(Painter painter, SKSize size)
    {
        var letters = Math.Max(Size, Smallest / painter.PixelsPerUnit);
        var room = new SKRect(0, 0, size.Width, size.Height);
        foreach (var (title, clues) in parts)
        {
            // A title alone at the foot would promise clues that don't come.
            if (room.Height < 3 * letters) return;
            room.Top += title.Length == 0 ? letters : painter.WriteLines(title, room, letters * TitleScale, Theme.Ink, Face.Fraunces700) + letters * Padding;
            foreach (var clue in clues)
            {
                var (ink, text) = (clue.IsSolved ? Theme.InkFaint : Theme.Ink, new SKRect(room.Left + letters * NumberRoom, room.Top, room.Right, room.Bottom));
                var (words, own) = Fit(clue.Text, text.Width, letters);
                var height = painter.WriteLines(words, text, own, ink, Face.Figtree500, clue.IsSolved);
                if (height == 0) return;
                painter.WriteLines(clue.Number, room, letters, ink, Face.Figtree700);
                room.Top += height + letters * Padding;
            }
        }
    }

    /// <summary>Keeps words whole, and the clue's length beside the last one: if need be the clue is written smaller, or without a length that would make it too small.</summary>
    private static (string Words, float Size) Fit(string clue, float width, float letters)
    {
        if (Longest(clue) * LeastShare > width) clue = clue[..clue.LastIndexOf('\u00a0')];
        return (clue, letters * Math.Min(1, width / Longest(clue)));

        float Longest(string words) => PaintedWords.WidthOf(words.Split(' ').MaxBy(static word => word.Length)!, letters, Face.Figtree500);
    }
}
