using System.Globalization;
using SkiaSharp;

namespace Gridwise.Engine;

/// <summary>A text field of one or more lines. It creates the objects for its text and its prompt itself, inside its own rectangle.</summary>
public sealed partial class InputField : Selectable, ITextTyped, IKeyDown, IDrag
{
    private const float BlinkTime = 0.5f;
    private const float CaretWidth = 4;

    private string value = "";
    private string valueBefore = "";
    private float padding = 24;
    private int caret;
    private int anchor;
    private bool masked;
    private bool caretShown;
    private Text? words;
    private Text? prompt;
    private Shape? marks;

    /// <summary>The text in the field. Setting it raises <see cref="Changed"/>.</summary>
    public string Value
    {
        get => value;
        set
        {
            if (this.value == value)
                return;
            SetQuietly(value);
            Changed?.Invoke(this.value);
        }
    }

    /// <summary>The maximum number of characters; 0 for no limit.</summary>
    public int MaxLength { get; set; }

    /// <summary>Whether the field keeps the caret after Enter, for forms that decide themselves when they are finished.</summary>
    public bool StaysOnEnter { get; set; }

    /// <summary>Shows dots instead of the text, as for a password, and copies nothing to the clipboard.</summary>
    public bool Masked
    {
        get => masked;
        set
        {
            masked = value;
            ShowWords();
        }
    }

    public Color CaretColor { get; set; } = Color.Bytes(0, 136, 204);

    public Color SelectionColor { get; set; } = Color.Bytes(0, 136, 204).Fade(0.25f);

    /// <summary>The space to the left and right of the text.</summary>
    public float Padding
    {
        get => padding;
        set
        {
            padding = value;
            words?.Node.Parent!.Rect.Fill(value, 0, value, 0);
        }
    }

    /// <summary>The text object, to set its font, size and colour.</summary>
    public Text Words
    {
        get
        {
            if (words is null)
                Build();
            return words!;
        }
    }

    /// <summary>The text that is shown while the field is empty.</summary>
    public Text Prompt
    {
        get
        {
            if (prompt is null)
                Build();
            return prompt!;
        }
    }

    /// <summary>The position of the caret, counted in characters.</summary>
    public int Caret
    {
        get => caret;
        set => Select(value, value);
    }

    public string Selected => value[Math.Min(caret, anchor)..Math.Max(caret, anchor)];

    /// <summary>Raised when the text has changed, by the player or by code.</summary>
    public event Action<string>? Changed;

    /// <summary>Raised by Enter. <see cref="Ended"/> follows, unless the field keeps the caret.</summary>
    public event Action<string>? Submitted;

    /// <summary>Raised by Escape, after the old text has been restored. <see cref="Ended"/> follows.</summary>
    public event Action? Cancelled;

    /// <summary>Raised when the player has left the field.</summary>
    public event Action<string>? Ended;

    /// <summary>Sets the text without raising <see cref="Changed"/>.</summary>
    public void SetQuietly(string text)
    {
        value = text;
        ShowWords();
        Select(value.Length, value.Length);
    }

    /// <summary>Selects the characters from the first position up to the second, where the caret is then.</summary>
    public void Select(int from, int to)
    {
        anchor = Math.Clamp(from, 0, value.Length);
        caret = Math.Clamp(to, 0, value.Length);
        ShowCaret();
    }

    public void SelectAll() => Select(0, value.Length);

    public void OnTextTyped(string text)
    {
        if (CanReact)
            Insert(text);
    }

    public void OnKeyDown(KeyEvent key)
    {
        if (key.Key == Key.Tab || !CanReact)
        {
            key.Passed = true;
            return;
        }
        switch (key.Key)
        {
            case Key.Left when caret != anchor && !key.Shift:
                Caret = Math.Min(caret, anchor);
                break;
            case Key.Right when caret != anchor && !key.Shift:
                Caret = Math.Max(caret, anchor);
                break;
            case Key.Left:
                Move(Before(caret, key.Control), key.Shift);
                break;
            case Key.Right:
                Move(After(caret, key.Control), key.Shift);
                break;
            case Key.Up when multiline:
                Move(OnOtherLine(-1), key.Shift);
                break;
            case Key.Down when multiline:
                Move(OnOtherLine(1), key.Shift);
                break;
            case Key.Home when multiline && !key.Control:
                Move(words!.Line(words.LineOf(caret)).Start, key.Shift);
                break;
            case Key.End when multiline && !key.Control:
                Move(words!.Line(words.LineOf(caret)).End, key.Shift);
                break;
            case Key.Home or Key.Up:
                Move(0, key.Shift);
                break;
            case Key.End or Key.Down:
                Move(value.Length, key.Shift);
                break;
            case Key.Backspace:
                Erase(Before(caret, key.Control));
                break;
            case Key.Delete:
                Erase(After(caret, key.Control));
                break;
            case Key.A when key.Control:
                SelectAll();
                break;
            case Key.C when key.Control:
                Copy();
                break;
            case Key.X when key.Control:
                if (Copy())
                    Insert("");
                break;
            case Key.V when key.Control:
                Insert(World.Clipboard.Text);
                break;
            case Key.Enter when multiline:
                Insert("\n");
                break;
            case Key.Enter when !key.Repeat:
                Submitted?.Invoke(value);
                if (!StaysOnEnter)
                    Leave();
                break;
            case Key.Escape when multiline:
                Leave();
                break;
            case Key.Escape:
                Value = valueBefore;
                Cancelled?.Invoke();
                Leave();
                break;
        }
    }

    public override void OnPointerDown(PointerEvent pointer)
    {
        base.OnPointerDown(pointer);
        if (!CanReact)
            return;
        var at = CharacterAt(pointer);
        switch (pointer.ClickCount)
        {
            case 1:
                Select(at, at);
                break;
            case 2:
                Select(Before(After(at, true), true), After(at, true));
                break;
            default:
                SelectAll();
                break;
        }
    }

    public void OnDrag(PointerEvent pointer)
    {
        if (Focused)
            Select(anchor, CharacterAt(pointer));
    }

    public override void OnKeyboardFocusChanged(bool focused)
    {
        base.OnKeyboardFocusChanged(focused);
        if (focused)
        {
            valueBefore = value;
            if (multiline)
                Select(value.Length, value.Length);
            else
                SelectAll();
            return;
        }
        StopTimer(Blink);
        Select(caret, caret);
        Ended?.Invoke(value);
    }

    protected internal override void OnCreated()
    {
        if (words is null)
            Build();
        ShowWords();
    }

    protected internal override void OnDisabled()
    {
        base.OnDisabled();
        Leave();
    }

    private void Leave()
    {
        if (Focused)
            World.Focus.Current = null;
    }

    private void Move(int to, bool select) => Select(select ? anchor : to, to);

    private void Insert(string text)
    {
        // Drop line breaks and other control characters: they aren't visible, so the shown text would differ from the stored one.
        var taken = string.Concat(
            text.ReplaceLineEndings("\n").Where(letter => (!char.IsControl(letter) || multiline && letter == '\n') && letter != '\u0336')
        );
        var from = Math.Min(caret, anchor);
        var rest = value.Remove(from, Math.Abs(caret - anchor));
        if (MaxLength > 0 && taken.Length > MaxLength - rest.Length)
        {
            var room = Math.Max(0, MaxLength - rest.Length);
            if (room > 0 && char.IsHighSurrogate(taken[room - 1]))
                room--;
            taken = taken[..room];
        }
        Replace(rest.Insert(from, taken), from + taken.Length);
    }

    /// <summary>Deletes the selection, or without one, the text between the caret and this position.</summary>
    private void Erase(int to)
    {
        if (caret == anchor)
            anchor = to;
        Replace(value.Remove(Math.Min(caret, anchor), Math.Abs(caret - anchor)), Math.Min(caret, anchor));
    }

    private void Replace(string text, int at)
    {
        var different = text != value;
        value = text;
        if (different)
            ShowWords();
        Select(at, at);
        if (different)
            Changed?.Invoke(value);
    }

    private bool Copy()
    {
        if (masked || caret == anchor)
            return false;
        World.Clipboard.Text = Selected;
        return true;
    }

    private int After(int from, bool word)
    {
        if (from >= value.Length)
            return value.Length;
        if (!word)
            return from + StringInfo.GetNextTextElementLength(value.AsSpan(from));
        if (masked)
            return value.Length;
        while (from < value.Length && value[from] != ' ')
            from++;
        while (from < value.Length && value[from] == ' ')
            from++;
        return from;
    }

    private int Before(int from, bool word)
    {
        if (word)
        {
            if (masked)
                return 0;
            while (from > 0 && value[from - 1] == ' ')
                from--;
            while (from > 0 && value[from - 1] != ' ')
                from--;
            return from;
        }
        var at = 0;
        for (var next = 0; next < from; next = After(next, false))
            at = next;
        return at;
    }

    private int CharacterAt(PointerEvent pointer)
    {
        var place = Words.Rect.FromCanvas(pointer.Position);
        var (x, y) = (place.X - words!.Rect.LocalMin.X, words.Rect.LocalMax.Y - place.Y);
        return multiline ? CharacterAt(LineAt(y), x) : CharacterAt(0, value.Length, x);
    }

    /// <summary>The text position in a line whose caret is nearest.</summary>
    private int CharacterAt(int start, int end, float x)
    {
        var nearest = start;
        for (var next = start; next < end; )
        {
            next = After(next, false);
            // After a word that fills more than a line, the last position is already in the next line.
            if (words!.LineOf(next) == words.LineOf(start) && Math.Abs(words.Edge(next) - x) < Math.Abs(words.Edge(nearest) - x))
                nearest = next;
        }
        return nearest;
    }

    private void Build()
    {
        var view = Node.Filling("View", Node);
        view.Add<Mask>();
        prompt = MakeLine(Node.Filling("Prompt", view));
        prompt.Alpha = 0.5f;
        var line = Node.Filling("Words", view);
        marks = line.Add<Shape>(shape => (shape.Paint, shape.TakesHits) = (PaintMarks, false));
        words = MakeLine(line);
        words.Tags = false;
        LayLines();
        view.Rect.Fill(Padding, 0, Padding, 0);
    }

    private static Text MakeLine(Node node) =>
        node.Add<Text>(text =>
        {
            text.VerticalAlign = TextVerticalAlign.Middle;
            text.Color = Color.Bytes(33, 43, 66);
            text.TakesHits = false;
        });

    private void ShowWords()
    {
        if (words is null)
            return;
        words.Value = masked ? new string('•', value.Length) : value;
        prompt!.Node.Active = value.Length == 0;
    }

    private void ShowCaret()
    {
        // When the field is destroyed, it loses the focus after its text object is gone.
        if (!words.IsAlive())
            return;
        caretShown = true;
        if (Focused && Running)
            StartTimer(Blink, BlinkTime, BlinkTime);
        if (multiline)
        {
            SlideToLine();
            marks!.Repaint();
            return;
        }
        // Scroll the line just far enough to keep the caret visible.
        var width = words.Node.Parent!.Rect.Width;
        var place = words.Edge(caret);
        var slide = -words.Rect.OffsetMin.X;
        slide = Math.Clamp(slide, place + CaretWidth - width, Math.Max(place, place + CaretWidth - width));
        slide = Math.Clamp(slide, 0, Math.Max(0, words.Edge(value.Length) + CaretWidth - width));
        words.Rect.OffsetMin = words.Rect.OffsetMin with { X = -slide };
        marks!.Repaint();
    }

    private void Blink()
    {
        caretShown = !caretShown;
        marks!.Repaint();
    }

    private void PaintMarks(Painter painter, SKSize size)
    {
        if (!Focused)
            return;
        if (multiline)
        {
            PaintLines(painter);
            return;
        }
        var height = words!.Size * 1.2f;
        var top = (size.Height - height) / 2;
        if (caret != anchor)
            PaintSelection(painter, words.Edge(anchor), words.Edge(caret), top, height);
        else if (caretShown)
            painter.Canvas.DrawRect(words.Edge(caret), top, CaretWidth, height, painter.Fill(CaretColor));
    }
}
