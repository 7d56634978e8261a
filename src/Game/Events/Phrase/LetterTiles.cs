using SkiaSharp;

namespace Gridwise.Events.Phrase;

/// <summary>Draws a phrase as letter tiles, in centred lines of whole words. Hidden letters are empty places; punctuation marks are plain text.</summary>
public sealed class LetterTiles : PhraseGraphic
{
    private const float LandTime = 0.9f;
    private const float FarSize = 3;

    private readonly List<(char Letter, bool IsHidden, float Left, float Top)> tiles = [];
    private string phrase = "";
    private float side;
    private float laidFor;
    private Glide arrival = new(1);
    private int arriving = -1;

    /// <summary>The maximum size of a tile. If there are many lines, the tiles get smaller.</summary>
    public float LargestTile { get; set; } = 114;

    /// <summary>Shows a phrase in which hidden letters have their hidden form.</summary>
    public override void Show(string now)
    {
        if (phrase == now)
            return;
        phrase = now;
        (laidFor, arriving) = (0, -1);
        Repaint();
    }

    /// <summary>Shows the phrase with one more letter, which zooms in.</summary>
    public override float Reveal(string now)
    {
        var index = phrase.Length == now.Length ? Enumerable.Range(0, now.Length).FirstOrDefault(place => phrase[place] != now[place], -1) : -1;
        Show(now);
        if (index < 0)
            return 0;
        arriving = index;
        arrival.Set(0);
        arrival.To(1, LandTime);
        return LandTime;
    }

    /// <summary>A new letter is larger than its place until it has landed.</summary>
    protected override float Overhang => arriving < 0 ? 0 : (ArrivingSize - 1) * side;

    private float ArrivingSize => float.Lerp(FarSize, 1, arrival.Value);

    protected override void OnFrame()
    {
        if (arrival.Step(Clock.SmoothFrameTime))
            Repaint();
    }

    protected override void OnPaint(Painter painter, SKSize size)
    {
        if (laidFor != size.Width)
            Lay(size);
        for (var i = 0; i < tiles.Count; i++)
        {
            var (letter, hidden, left, top) = tiles[i];
            if (letter == ' ' || i == arriving)
                continue;
            Paint(painter, letter, hidden, left, top);
        }
        if (arriving < 0 || arriving >= tiles.Count)
            return;
        var late = tiles[arriving];
        painter.Canvas.Save();
        painter.Canvas.Scale(ArrivingSize, ArrivingSize, late.Left + side / 2, late.Top + side / 2);
        Paint(painter, late.Letter, late.IsHidden, late.Left, late.Top);
        painter.Canvas.Restore();
    }

    private void Paint(Painter painter, char letter, bool hidden, float left, float top)
    {
        var box = SKRect.Create(left, top, side, side);
        if (hidden)
            PaintHidden(painter, box);
        else if (char.IsAsciiLetterOrDigit(letter))
            PaintWon(painter, box, letter.ToString());
        else
            painter.Write(letter.ToString(), box, side * 0.7f, Theme.OnColour, Face.Figtree700);
    }

    /// <summary>Lays the tiles out in the largest size with which all lines fit.</summary>
    private void Lay(SKSize size)
    {
        laidFor = size.Width;
        tiles.Clear();
        for (side = LargestTile; side > 20; side -= 4)
        {
            var room = size.Width / (side * 1.105f);
            var lines = Break(room);
            // A long word may need smaller tiles.
            if (lines.Count * side * 1.33f > size.Height || lines.Exists(line => WidthOf(phrase.AsSpan(line.Start, line.Length)) > room))
                continue;
            var top = (size.Height - lines.Count * side * 1.33f + side * 0.28f) / 2;
            foreach (var (start, length) in lines)
            {
                var left = (size.Width - WidthOf(phrase.AsSpan(start, length)) * side * 1.105f) / 2;
                for (var i = start; i < start + length; i++)
                {
                    tiles.Add((PhraseForm.Shown(phrase[i]), PhraseForm.IsHidden(phrase[i]), left, top));
                    left += (phrase[i] == ' ' ? 0.46f : 1) * side * 1.105f;
                }
                // Add an invisible tile for the blank at the end of the line, so that tiles and characters have the same index.
                if (start + length < phrase.Length)
                    tiles.Add((' ', false, 0, 0));
                top += side * 1.33f;
            }
            return;
        }
    }

    private List<(int Start, int Length)> Break(float room)
    {
        var lines = new List<(int, int)>();
        var start = 0;
        while (start < phrase.Length)
        {
            var end = phrase.Length;
            while (end > start && WidthOf(phrase.AsSpan(start, end - start)) > room)
            {
                var blank = phrase.LastIndexOf(' ', end - 1, end - start);
                if (blank <= start)
                    break;
                end = blank;
            }
            lines.Add((start, end - start));
            start = end + 1;
        }
        return lines;
    }

    private static float WidthOf(ReadOnlySpan<char> words) => words.Length - 0.54f * words.Count(' ');
}
