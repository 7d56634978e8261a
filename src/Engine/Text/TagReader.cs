using System.Globalization;
using System.Text;

namespace Gridwise.Engine;

/// <summary>Splits a text into characters and styles by its tags. Ignores a closing tag without an opening one, and shows unknown tags as text.</summary>
internal sealed class TagReader
{
    /// <summary>The placeholder character for a picture.</summary>
    public const char PictureMark = '\uFFFC';

    /// <summary>The combining character that strikes through the one before it. Few fonts have it, so the line is drawn separately.</summary>
    private const char StrokeMark = '\u0336';

    private const int LongestTag = 80;

    private readonly StringBuilder characters = new();
    private readonly List<(int Start, TextStyle Style)> spans = [];
    private readonly Stack<float> sizes = new();
    private readonly Stack<Color?> colors = new();
    private readonly Face face;
    private TextStyle style;

    private TagReader(TextStyle style)
    {
        this.style = style;
        face = style.Face;
    }

    public static (string Characters, List<(int Start, TextStyle Style)> Spans) Read(string value, TextStyle style, bool tags)
    {
        var reader = new TagReader(style);
        reader.Read(value, tags);
        return (reader.characters.ToString(), reader.spans);
    }

    private void Read(string value, bool tags)
    {
        for (var i = 0; i < value.Length; i++)
        {
            var character = value[i];
            if (tags && character == '<' && TagAt(value, i) is { } end && Apply(value.AsSpan(i + 1, end - i - 1)))
            {
                i = end;
                continue;
            }
            if (tags && character == '&' && value.AsSpan(i).StartsWith("&lt;"))
            {
                character = '<';
                i += 3;
            }
            switch (character)
            {
                case '\r' or StrokeMark:
                    continue;
                case '\t':
                    character = ' ';
                    break;
            }
            var struck = i + 1 < value.Length && value[i + 1] == StrokeMark;
            Add(character, struck ? style with { Strike = true } : style);
        }
    }

    private void Add(char character, TextStyle look)
    {
        if (spans.Count == 0 || !ReferenceEquals(spans[^1].Style, look) && spans[^1].Style != look)
            spans.Add((characters.Length, look));
        characters.Append(character);
    }

    private static int? TagAt(string value, int start)
    {
        for (var i = start + 1; i < value.Length && i < start + LongestTag; i++)
        {
            if (value[i] == '>')
                return i;
            if (value[i] is '<' or '\n')
                return null;
        }
        return null;
    }

    private bool Apply(ReadOnlySpan<char> tag)
    {
        var opens = tag is not ['/', ..];
        if (!opens)
            tag = tag[1..];
        var nameEnd = tag.IndexOfAny('=', ' ');
        var name = nameEnd < 0 ? tag : tag[..nameEnd];
        var argument = nameEnd < 0 ? default : tag[(tag.IndexOf('=') + 1)..].Trim().Trim('"');
        switch (name)
        {
            // Bold is on or off, without counting the tags, as some texts use a second opening tag to end it.
            case "b":
                style = style with { Bold = opens };
                return true;
            case "i":
                style = style with { Italic = opens };
                return true;
            case "s":
                style = style with { Strike = opens };
                return true;
            case "mspace":
                style = style with { Advance = opens ? Number(argument) : 0 };
                return true;
            case "size":
                if (!opens)
                    style = sizes.TryPop(out var size) ? style with { Size = size } : style;
                else if (Number(argument) is > 0 and var asked)
                {
                    sizes.Push(style.Size);
                    style = style with { Size = asked };
                }
                return true;
            case "color":
                if (!opens)
                    style = colors.TryPop(out var color) ? style with { Color = color } : style;
                else
                {
                    colors.Push(style.Color);
                    style = style with { Color = ReadColor(argument) ?? style.Color };
                }
                return true;
            case "font":
                style = style with { Face = opens ? new Face(argument.ToString()) : face };
                return true;
            case "sprite" when opens && argument.Length > 0:
                Add(PictureMark, style with { Picture = argument.ToString() });
                return true;
            default:
                return false;
        }
    }

    private static float Number(ReadOnlySpan<char> text) =>
        float.TryParse(text, NumberStyles.Float, CultureInfo.InvariantCulture, out var number) && float.IsFinite(number) ? number : 0;

    private static Color? ReadColor(ReadOnlySpan<char> text) =>
        text is ['#', .. var digits] && digits.Length is 6 or 8 && uint.TryParse(digits, NumberStyles.AllowHexSpecifier, CultureInfo.InvariantCulture, out _)
            ? Color.Hex(text.ToString())
            : null;
}
