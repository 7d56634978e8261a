using System.Globalization;
using SkiaSharp;

namespace Gridwise.Events.Phrase;

/// <summary>Draws a phrase as word tiles in centred lines. On a hidden word, the tile shows its length.</summary>
public sealed class WordTiles : PhraseGraphic
{
    private const float LetterWidth = 51;
    private const float Height = 92;
    private const float Gap = 14;
    private const float LineStep = 116;
    private const float Margin = 24;
    private const float FillTime = 0.45f;
    private const float LookTime = 0.5f;

    private string phrase = "";
    private string[] words = [];
    private Glide arrival = new(1);
    private int arriving = -1;

    public override void Show(string now)
    {
        if (phrase == now)
            return;
        phrase = now;
        words = now.Split(' ');
        arriving = -1;
        Repaint();
    }

    public override float Reveal(string now)
    {
        var before = words;
        Show(now);
        arriving = before.Length == words.Length ? Array.FindIndex([.. words.Zip(before)], static pair => pair.First != pair.Second) : -1;
        arrival.Set(0);
        arrival.To(1, FillTime);
        return LookTime;
    }

    protected override void OnFrame()
    {
        if (arrival.Step(Clock.SmoothFrameTime))
            Repaint();
    }

    protected override void OnPaint(Painter painter, SKSize size)
    {
        var lines = Break(size.Width);
        // A long phrase is smaller, so that it doesn't cover what is around it.
        var scale = Math.Min(1, size.Height / (lines.Count * LineStep));
        painter.Canvas.Scale(scale, scale, size.Width / 2, size.Height / 2);
        var top = (size.Height - lines.Count * LineStep + LineStep - Height) / 2;
        foreach (var line in lines)
        {
            var left = (size.Width - line.Sum(word => WidthOf(words[word]) + Gap) + Gap) / 2;
            foreach (var word in line)
            {
                var box = SKRect.Create(left, top, WidthOf(words[word]), Height);
                left = box.Right + Gap;
                if (words[word].Any(PhraseForm.IsHidden) || word == arriving && arrival.Value < 1)
                {
                    PaintHidden(painter, box);
                    painter.Write(
                        PhraseForm.Shown(words[word]).Count(char.IsLetterOrDigit).ToString(CultureInfo.InvariantCulture),
                        box,
                        44,
                        Theme.OnColour.Fade(0.8f),
                        Face.Figtree700
                    );
                }
                if (words[word].Any(PhraseForm.IsHidden))
                    continue;
                // The paper of a new word grows, while its letters fade in.
                var share = word == arriving ? arrival.Value : 1;
                PaintWon(painter, SKRect.Create(box.Left, box.Top, box.Width * share, box.Height), "");
                WriteWon(painter, box, words[word], share);
            }
            top += LineStep;
        }
    }

    private List<List<int>> Break(float room)
    {
        var lines = new List<List<int>> { new() };
        var left = room;
        for (var word = 0; word < words.Length; word++)
        {
            var width = WidthOf(words[word]) + Gap;
            if (width - Gap > left && lines[^1].Count > 0)
            {
                lines.Add([]);
                left = room;
            }
            lines[^1].Add(word);
            left -= width;
        }
        return lines;
    }

    private static float WidthOf(string word) => Margin + word.Length * LetterWidth;
}
