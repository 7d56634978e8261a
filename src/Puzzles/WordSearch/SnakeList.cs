/*
 * Paints the traced letters in a row and the words below them, either as centred lines on one
 * shared paper or in two columns on a paper of their own. LayOnPage and LayInColumn choose between
 * these through IsInColumn, which OnPaint reads; Total must be set before LayInColumn, which sizes
 * the paper by it. Show replaces the words, SnakeWord the letters, and Pulse also starts an
 * animation that OnFrame advances. Line breaks and font sizes aren't stored but worked out at each
 * paint.
 */
using SkiaSharp;

namespace Gridwise.Puzzles.WordSearch;

/// <summary>Shows the letters that are being traced, and below them the words that are found or known.</summary>
public sealed class SnakeList : ClueList
{
    private const float LettersHeight = 108;
    private const float LetterSize = 64;
    private const float Spacing = 0.16f;
    private const float LargestSize = 40;
    private const float TwoLines = 2;
    /// <summary>
    /// Below this size, the text no longer shrinks to stay within two lines, only to fit the
    /// height.
    /// </summary>
    private const float SmallSize = 32;
    private const float LineHeight = 1.3f;
    private const float PulseTime = 0.5f;
    private const string Mark = ";";

    /// <summary>The distance between two words, relative to the font size.</summary>
    private const float WordGap = 0.64f;

    /// <summary>The measures on the wide sheet, where the letters have a separate paper.</summary>
    private const float PaperHeight = 148;
    private const float PaperLetterSize = 84;
    private const float BetweenPapers = 24;

    private string snakeWord = "";
    private Glide pulse;

    /// <summary>The backgrounds. On the page, the first one is used for everything.</summary>
    public required (Panel Letters, Panel Words) Papers { get; init; }

    /// <summary>The total number of words in the puzzle, which the paper has space for.</summary>
    public int Total { get; set; }

    /// <summary>
    /// Compares with Total, not with the length of Words, so a partial list doesn't count as solved
    /// even if its words are all found.
    /// </summary>
    private bool IsSolved => Words.Count(static word => word.Found) == Total;

    private bool IsInColumn
    {
        get;
        set => Set(ref field, value);
    }

    /// <summary>The letters that have been traced, or the last word that was found.</summary>
    public string SnakeWord
    {
        get => snakeWord;
        set => Set(ref snakeWord, value);
    }

    public void LayOnPage(float width, float height, float padding, float foot)
    {
        IsInColumn = Papers.Words.Node.Active = false;
        Papers.Letters.Rect.Place(0, 0, width, height);
        Rect.Place(padding, 0, width - 2 * padding, height - foot);
    }

    /// <summary>Arranges the list in the column of the wide sheet, and returns the height of both papers.</summary>
    public float LayInColumn(float width, float height)
    {
        const float top = PaperHeight + BetweenPapers;
        IsInColumn = Papers.Words.Node.Active = true;
        // Uses Total, so the paper keeps its height while words are added. With 8 words and a
        // height of 800, four rows of 96 and the margins make 464, and the method returns 636.
        var words = HeightInColumn(Total, height - top);
        Papers.Letters.Rect.Place(0, 0, width, PaperHeight);
        Papers.Words.Rect.Place(0, top, width, words);
        Rect.Place(0, 0, width, top + words);
        return top + words;
    }

    public void Show(IEnumerable<Clueword> words)
    {
        Words = [.. words];
        Repaint();
    }

    /// <summary>Highlights a word that has just been found.</summary>
    public void Pulse(string word)
    {
        SnakeWord = word;
        // Going back to 0 first replays the animation even if the last one is still running.
        pulse.Set(0);
        pulse.To(1, PulseTime);
    }

    protected override void OnFrame()
    {
        if (pulse.Step(Clock.FrameTime))
            Repaint();
    }

    protected override void OnPaint(Painter painter, SKSize size)
    {
        if (IsInColumn)
        {
            PaintLetters(painter, new(size.Width / 2, PaperHeight / 2), PaperLetterSize);
            PaintInColumn(painter, Words, Total, new(Side, PaperHeight + BetweenPapers + Above, size.Width - Side, size.Height - Above), FaceOf);
            return;
        }
        PaintLetters(painter, new(size.Width / 2, LettersHeight / 2), LetterSize);
        var (letters, lines) = (LargestSize, Break(LargestSize, size.Width));
        while (lines.Count > TwoLines && letters > SmallSize)
            lines = Break(letters -= 2, size.Width);
        // More than two lines may remain here. Three lines at 32 need 124.8, so in a space of 120
        // the size drops to 30, which needs 117.
        while (lines.Count * LineHeight * letters > size.Height - LettersHeight)
            lines = Break(letters -= 2, size.Width);
        // The centre of the first line. With a height of 308 and two lines at size 40, it is 182
        // and the next is 234, evenly around 208.
        var middle = LettersHeight + (size.Height - LettersHeight - (lines.Count - 1) * LineHeight * letters) / 2;
        foreach (var (words, width) in lines)
        {
            var left = (size.Width - width) / 2;
            foreach (var word in words)
            {
                PaintEntry(painter, word, left, middle, letters, FaceOf(word));
                left += PaintedWords.WidthOf(word.Word, letters, FaceOf(word));
                // Compares references, so only the last entry goes without a mark, even if another
                // has the same text.
                if (word == Words[^1])
                    break;
                painter.Write(Mark, new SKPoint(left + 0.05f * letters, middle + 0.35f * letters), letters, Theme.InkSoft, Face.Figtree500, TextAlign.Left);
                left += WordGap * letters;
            }
            middle += LineHeight * letters;
        }
    }

    /// <summary>Words that haven't been found are bold.</summary>
    private static Face FaceOf(Clueword word) => word.Found ? Face.Figtree500 : Face.Figtree700;

    /// <summary>
    /// Fills each line with as many words as fit. A word wider than the room still gets its own
    /// line. A mark at a line's end isn't counted in its width.
    /// </summary>
    private List<(List<Clueword> Words, float Width)> Break(float size, float room)
    {
        var lines = new List<(List<Clueword> Words, float Width)>();
        foreach (var word in Words)
        {
            var width = PaintedWords.WidthOf(word.Word, size, FaceOf(word));
            if (lines.Count == 0 || lines[^1].Width + WordGap * size + width > room)
                lines.Add(([word], width));
            else
            {
                lines[^1].Words.Add(word);
                // The indexer returns a copy of the tuple, so the new width must be stored back,
                // while the word list is changed in place.
                lines[^1] = (lines[^1].Words, lines[^1].Width + WordGap * size + width);
            }
        }
        return lines;
    }

    private void PaintLetters(Painter painter, SKPoint middle, float size)
    {
        if (snakeWord.Length == 0)
        {
            if (!IsSolved)
                painter.Write(
                    StringTable.Of(PuzzleType.WordSearch_Snake, "trace"),
                    new SKPoint(middle.X, middle.Y + 0.2f * size),
                    0.58f * size,
                    Theme.InkFaint,
                    Face.Figtree500
                );
            return;
        }
        var widths = snakeWord.Select(letter => PaintedWords.WidthOf(letter.ToString(), size, Face.Figtree700) + Spacing * size).ToArray();
        painter.Canvas.Save();
        painter.Canvas.Translate(middle.X, middle.Y);
        // Grows from 1 to 1.25 halfway through the pulse and returns to 1. The translation before
        // it keeps the row's middle in place.
        painter.Canvas.Scale(1 + 0.25f * MathF.Sin(MathF.PI * pulse.Value));
        var left = -widths.Sum() / 2;
        for (var place = 0; place < widths.Length; left += widths[place++])
            painter.Write(snakeWord[place].ToString(), new SKPoint(left + widths[place] / 2, 0.35f * size), size, Theme.Ink, Face.Figtree700);
        painter.Canvas.Restore();
    }
}
