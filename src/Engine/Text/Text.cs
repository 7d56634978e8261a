using System.Numerics;

namespace Gridwise.Engine;

/// <summary>Shows a text in the object's rectangle. It supports the tags b, i, s, size, color, font, mspace and sprite.</summary>
public sealed partial class Text : Graphic, IPreferredSize, IShowsText
{
    private string value = "";
    private Face face = Face.Figtree500;
    private float size = 40;
    private float shrinkTo;
    private float lineHeight;
    private float letterSpacing;
    private float outline;
    private Color outlineColor = Color.Black;
    private TextAlign align;
    private TextVerticalAlign verticalAlign;
    private bool wrap;
    private bool tabular = true;
    private bool tags = true;
    private bool shortens;
    private int visibleCharacters = -1;
    private TextLayout? layout;
    private ShapedText? shaped;

    public string Value
    {
        get => value;
        set
        {
            if (this.value == (value ?? ""))
                return;
            looks?.Clear();
            Relay(ref this.value, value ?? "");
        }
    }

    public Face Face
    {
        get => face;
        set => Relay(ref face, value);
    }

    /// <summary>The font size in canvas units.</summary>
    public float Size
    {
        get => size;
        set => Relay(ref size, value);
    }

    public TextAlign Align
    {
        get => align;
        set => Relay(ref align, value);
    }

    /// <summary>The vertical alignment. As on a web page, the letters are centred in the line height,
    /// so boxes measured there show the text at the same height here.</summary>
    public TextVerticalAlign VerticalAlign
    {
        get => verticalAlign;
        set => Redraw(ref verticalAlign, value);
    }

    /// <summary>Whether to wrap lines at the rectangle's width. Centred lines get about the same length.
    /// Otherwise only line breaks in the text count.</summary>
    public bool Wrap
    {
        get => wrap;
        set => Relay(ref wrap, value);
    }

    /// <summary>The minimum font size to which the text may shrink to fit into the rectangle; 0 for no shrinking.</summary>
    public float ShrinkTo
    {
        get => shrinkTo;
        set => Relay(ref shrinkTo, value);
    }

    /// <summary>Whether a text that doesn't even fit at its minimum size loses its last words, and ends with an ellipsis.
    /// It must not contain tags then.</summary>
    public bool Shortens
    {
        get => shortens;
        set => Relay(ref shortens, value);
    }

    /// <summary>The line height as a multiple of the font size; 0 for the face's default.</summary>
    public float LineHeight
    {
        get => lineHeight;
        set => Relay(ref lineHeight, value);
    }

    /// <summary>The additional space after each character, in canvas units.</summary>
    public float LetterSpacing
    {
        get => letterSpacing;
        set => Relay(ref letterSpacing, value);
    }

    /// <summary>Whether all digits have the same width, so that numbers align in columns, and counting ones don't jitter.</summary>
    public bool Tabular
    {
        get => tabular;
        set => Relay(ref tabular, value);
    }

    /// <summary>The thickness of the letters' outline.</summary>
    public float Outline
    {
        get => outline;
        set => Redraw(ref outline, value);
    }

    public Color OutlineColor
    {
        get => outlineColor;
        set => Redraw(ref outlineColor, value);
    }

    /// <summary>Whether to interpret tags. Turn it off for text from outside, such as a player's name.</summary>
    public bool Tags
    {
        get => tags;
        set => Relay(ref tags, value);
    }

    /// <summary>How many characters are visible, from the first; -1 for all. It doesn't affect the layout.</summary>
    public int VisibleCharacters
    {
        get => visibleCharacters;
        set => Redraw(ref visibleCharacters, value);
    }

    public int LineCount => Layout.Lines.Count;

    /// <summary>The font size after shrinking.</summary>
    public float ShownSize => size * Layout.Ratio;

    public float PreferredWidth => PreferredSize().X;

    /// <summary>The visible text, without tags.</summary>
    public string ShownText => value.Length == 0 ? "" : Layout.Shaped.Characters;

    public float PreferredHeight(float width) => PreferredSize(width).Y;

    /// <summary>The size that the text needs within this width.</summary>
    public Vector2 PreferredSize(float width = float.PositiveInfinity)
    {
        if (value.Length == 0)
            return default;
        var setting = Setting(width, float.PositiveInfinity) with { ShrinkTo = 0 };
        var wished = FontStore.Current.Lay(setting, shaped);
        return new Vector2(wished.Width, wished.Height);
    }

    /// <summary>Escapes text from outside, so that it can be put between tags.</summary>
    public static string Escape(string words) => words.Replace("<", "&lt;", StringComparison.Ordinal);

    /// <summary>The first character in a text that none of the game's fonts has, so that many computers show an empty box; null if there is none.</summary>
    public static System.Text.Rune? FindMissing(string words) => FontStore.Current.FindMissing(words);

    /// <summary>Lays out the text again if it lacked a font that has arrived now.</summary>
    internal void FontsArrived()
    {
        if (shaped?.LacksFont != false)
            Relay();
    }

    /// <summary>The text's layout in the current rectangle.</summary>
    private TextLayout Layout
    {
        get
        {
            var area = Rect.Size;
            if (layout is not null && layout.Suits(area.X, area.Y))
                return layout;
            var setting = Setting(area.X, area.Y);
            layout = FontStore.Current.Lay(setting, shaped);
            shaped = layout.Shaped;
            for (var rest = value; shortens && !layout.Fits && rest.Length > 0; )
            {
                rest = WithoutEnd(rest);
                // A non-breaking space keeps the ellipsis on the same line as the last word.
                var ending = value[rest.Length] == ' ' ? "\u00a0…" : "…";
                layout = FontStore.Current.Lay(setting with { Words = setting.Words with { Value = rest + ending } }, null);
            }
            return layout;
        }
    }

    /// <summary>Removes the last word, or the last letter of a single word.</summary>
    private static string WithoutEnd(string words) =>
        words[..(words.LastIndexOf(' ') is > 0 and var space ? space : words.Length - (char.IsLowSurrogate(words[^1]) ? 2 : 1))];

    private TextSetting Setting(float width, float height) =>
        new(
            new TextWords(value, face, size, letterSpacing, tabular, tags),
            lineHeight,
            wrap,
            wrap && align == TextAlign.Centre,
            shrinkTo,
            wrap || shrinkTo > 0 ? width : float.PositiveInfinity,
            shrinkTo > 0 ? height : float.PositiveInfinity
        );

    /// <summary>Sets a property that doesn't affect the layout.</summary>
    private void Redraw<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value))
            return;
        field = value;
        Repaint();
    }

    private void Relay<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value))
            return;
        field = value;
        Relay();
    }

    private void Relay()
    {
        (layout, shaped) = (null, null);
        Repaint();
        LayoutSystem.Changed(Node);
    }
}
