using System.Numerics;

namespace Gridwise.Engine;

public sealed partial class Text
{
    private Dictionary<int, CharacterLook>? looks;

    /// <summary>The number of characters without tags. An inline picture counts as one.</summary>
    public int CharacterCount => Layout.Shaped.Characters.Length;

    public TextCharacter Character(int index)
    {
        var shaped = Layout.Shaped;
        var character = shaped.Characters[index];
        var number = layout!.LineOf(index);
        var line = layout.Lines[number];
        var shown = index >= line.Start && index < line.End;
        // Spaces that extend beyond the line's end are placed at its end.
        var (left, right) = shown ? layout.Sides(line, index, index + 1) : (line.Width, line.Width);
        var area = Rect.Size;
        var x = LineStart(line, area.X) + Rect.LocalMin.X;
        var y = Rect.LocalMax.Y - TextTop(area.Y) - line.Baseline;
        var font = shaped.BaseFont;
        var shownSize = ShownSize;
        return new TextCharacter(
            character,
            new Vector2(x + left, y - (font?.Descent ?? 0.25f) * shownSize),
            new Vector2(x + right, y + (font?.Ascent ?? 0.95f) * shownSize),
            number,
            shown && character != ' ' && (visibleCharacters < 0 || index < visibleCharacters)
        );
    }

    /// <summary>The place of the caret in front of a character, from the rectangle's left edge. This includes spaces at the end of a line.</summary>
    internal float Edge(int index)
    {
        if (value.Length == 0)
            return 0;
        var line = Layout.Lines[layout!.LineOf(index)];
        return LineStart(line, Rect.Size.X) + layout.CaretAt(line, index);
    }

    /// <summary>The index of the line with this character.</summary>
    internal int LineOf(int index) => value.Length == 0 ? 0 : Layout.LineOf(index);

    /// <summary>The index of a line's first character, and the index after its last.</summary>
    internal (int Start, int End) Line(int number)
    {
        if (value.Length == 0)
            return default;
        var line = Layout.Lines[number];
        return (line.Start, line.End);
    }

    /// <summary>The distance from the rectangle's top to a line, and the line's height.</summary>
    internal (float Top, float Height) LinePlace(int number)
    {
        if (value.Length == 0)
            return (0, size * (lineHeight > 0 ? lineHeight : face.LineHeight));
        var line = Layout.Lines[number];
        return (TextTop(Rect.Size.Y) + line.Top, line.Height);
    }

    public CharacterLook Look(int index) => looks is not null && looks.TryGetValue(index, out var look) ? look : default;

    /// <summary>Changes the look of a single character until the text changes.</summary>
    public void SetLook(int index, CharacterLook look)
    {
        if (Look(index) == look)
            return;
        looks ??= [];
        if (look == default)
            looks.Remove(index);
        else
            looks[index] = look;
        Repaint();
    }
}
