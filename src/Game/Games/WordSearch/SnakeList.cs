/*
 * Paints the traced letters in a band at the top and the word list centred in the space below.
 * Show replaces the list, and Pulse sets the letters and starts a swell that OnFrame advances.
 * Each paint measures the words afresh, because size and face both affect where lines break.
 */
using SkiaSharp;

namespace Gridwise.Games.WordSearch;

/// <summary>The letters that are being traced, and below them the words that the player has found or been told.</summary>
public sealed class SnakeList : ClueList
{
    private const float LettersHeight = 108, LetterSize = 64, Spacing = 0.16f, LargestSize = 40, TwoLines = 2, SmallSize = 32, LineHeight = 1.3f, PulseTime = 0.5f;
    private const string Mark = ";";

    /// <summary>From one word to the next, in letters.</summary>
    private const float Between = 0.64f;

    private string snakeWord = "";
    /// <summary>
    /// Runs from 0 to 1 during a pulse; the letters have their normal size at both ends.
    /// </summary>
    private Glide pulse;

    /// <summary>The letters traced so far, or the word that was just found.</summary>
    public string SnakeWord { get => snakeWord; set => Set(ref snakeWord, value); }

    public void Show(IEnumerable<Clueword> words)
    {
        // The order matters: lines are filled in it, and the last word gets no mark after it.
        Parts = [.. words];
        Repaint();
    }

    /// <summary>Shows a word that is found.</summary>
    public void Pulse(string word)
    {
        SnakeWord = word;
        // Back to 0 first, so that a second word found during a pulse swells from the start.
        pulse.Set(0);
        pulse.To(1, PulseTime);
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        if (pulse.Step(Clock.FrameTime)) Repaint();
    }

    protected override void OnPaint(Painter painter, SKSize size)
    {
        PaintLetters(painter, new(size.Width / 2, LettersHeight / 2));
        // Sizes are tried in steps of 2. The first loop goes from 40 down to 32 at the lowest to
        // reach two lines; the second shrinks further, even below 32, while the lines are too high
        // for the space. An empty list passes both.
        var (letters, lines) = (LargestSize, Break(LargestSize, size.Width));
        while (lines.Count > TwoLines && letters > SmallSize) lines = Break(letters -= 2, size.Width);
        while (lines.Count * LineHeight * letters > size.Height - LettersHeight) lines = Break(letters -= 2, size.Width);
        // The middle of the first line. With 300 units of space and two lines at size 40, it is
        // 108 + (300 - 52) / 2 = 232, and the next is 284.
        var middle = LettersHeight + (size.Height - LettersHeight - (lines.Count - 1) * LineHeight * letters) / 2;
        foreach (var (words, width) in lines)
        {
            var left = (size.Width - width) / 2;
            foreach (var word in words)
            {
                PaintEntry(painter, word, left, middle, letters, FaceOf(word));
                left += PaintedWords.WidthOf(word.Word, letters, FaceOf(word));
                // Ends the list without a mark. A word that merely ends its line still gets one,
                // outside the width by which the line was centred.
                if (word == Parts[^1]) break;
                painter.Write(Mark, new SKPoint(left + 0.05f * letters, middle + 0.35f * letters), letters, Theme.InkSoft, Face.Figtree500, TextAlign.Left);
                left += Between * letters;
            }
            middle += LineHeight * letters;
        }
    }

    /// <summary>What is still to be found stands out.</summary>
    private static Face FaceOf(Clueword word) => word.Struck > 0 ? Face.Figtree500 : Face.Figtree700;

    private List<(List<Clueword> Words, float Width)> Break(float size, float room)
    {
        var lines = new List<(List<Clueword> Words, float Width)>();
        foreach (var word in Parts)
        {
            var width = PaintedWords.WidthOf(word.Word, size, FaceOf(word));
            // A word wider than the room gets a line to itself instead of being split.
            if (lines.Count == 0 || lines[^1].Width + Between * size + width > room) lines.Add(([word], width));
            else
            {
                lines[^1].Words.Add(word);
                // The tuple is a value, so the new width has to be stored back; the list of words
                // inside it stays the same one.
                lines[^1] = (lines[^1].Words, lines[^1].Width + Between * size + width);
            }
        }
        return lines;
    }

    private void PaintLetters(Painter painter, SKPoint middle)
    {
        var widths = snakeWord.Select(static letter => PaintedWords.WidthOf(letter.ToString(), LetterSize, Face.Figtree700) + Spacing * LetterSize).ToArray();
        painter.Canvas.Save();
        // The origin moves to the middle of the letters so that they swell from there and not from
        // the corner.
        painter.Canvas.Translate(middle.X, middle.Y);
        // Half a sine wave: scale 1 at 0, 1.25 at 0.5, and 1 again at 1.
        painter.Canvas.Scale(1 + 0.25f * MathF.Sin(MathF.PI * pulse.Value));
        var left = -widths.Sum() / 2;
        for (var place = 0; place < widths.Length; left += widths[place++])
            painter.Write(snakeWord[place].ToString(), new SKPoint(left + widths[place] / 2, 0.35f * LetterSize), LetterSize, Theme.Ink, Face.Figtree700);
        painter.Canvas.Restore();
    }
}
