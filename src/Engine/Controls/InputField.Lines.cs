namespace Gridwise.Engine;

/// <summary>The part of the input field for several lines of text: they wrap at the field's width, and scroll to keep the caret visible.</summary>
public sealed partial class InputField
{
    private bool multiline;

    /// <summary>Whether the field has several lines. Enter then starts a new line, and Escape leaves the field without restoring the old text.</summary>
    public bool Multiline
    {
        get => multiline;
        set
        {
            multiline = value;
            LayLines();
        }
    }

    private void LayLines()
    {
        if (words is null || !multiline)
            return;
        foreach (var text in new[] { words, prompt! })
            (text.Wrap, text.VerticalAlign) = (true, TextVerticalAlign.Top);
    }

    /// <summary>The text position above or below the caret.</summary>
    private int OnOtherLine(int step)
    {
        var line = words!.LineOf(caret) + step;
        return line < 0 ? 0
            : line >= words.LineCount ? value.Length
            : CharacterAt(line, words.Edge(caret));
    }

    private int CharacterAt(int line, float x)
    {
        var (start, end) = words!.Line(line);
        return CharacterAt(start, end, x);
    }

    private int LineAt(float y)
    {
        var line = 0;
        while (line + 1 < words!.LineCount && words.LinePlace(line + 1).Top <= y)
            line++;
        return line;
    }

    private void SlideToLine()
    {
        var view = words!.Node.Parent!.Rect.Height;
        var (top, height) = words.LinePlace(words.LineOf(caret));
        var (last, lastHeight) = words.LinePlace(Math.Max(0, words.LineCount - 1));
        var slide = Math.Clamp(words.Rect.OffsetMax.Y, top + height - view, Math.Max(top, top + height - view));
        slide = Math.Clamp(slide, 0, Math.Max(0, last + lastHeight - view));
        words.Rect.Fill(0, -slide, 0, slide);
    }

    private void PaintSelection(Painter painter, float from, float to, float top, float height) =>
        painter.Canvas.DrawRect(Math.Min(from, to), top, Math.Max(CaretWidth, Math.Abs(to - from)), height, painter.Fill(SelectionColor));

    private void PaintLines(Painter painter)
    {
        var (from, to) = (Math.Min(caret, anchor), Math.Max(caret, anchor));
        if (from == to)
        {
            var (top, height) = words!.LinePlace(words.LineOf(caret));
            if (caretShown)
                painter.Canvas.DrawRect(words.Edge(caret), top, CaretWidth, height, painter.Fill(CaretColor));
            return;
        }
        for (var line = words!.LineOf(from); line <= words.LineOf(to); line++)
        {
            var (start, end) = words.Line(line);
            var (top, height) = words.LinePlace(line);
            PaintSelection(painter, words.Edge(Math.Max(from, start)), words.Edge(Math.Min(to, end)), top, height);
        }
    }
}
