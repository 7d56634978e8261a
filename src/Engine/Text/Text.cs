using System.Numerics;

namespace Gridwise.Engine;

/// <summary>Words in the object's rectangle. Reads the tags b, i, s, size, color, font, mspace and sprite.</summary>
public sealed partial class Text : Graphic, IPreferredSize, IShowsText
{
    private string value = "";
    private Face face = Face.Figtree500;
    private float size = 40, shrinkTo, lineHeight, letterSpacing, outline;
    private Color outlineColor = Color.Black;
    private TextAlign align;
    private TextVerticalAlign verticalAlign;
    private bool wrap, tabular = true, tags = true;
    private int visibleCharacters = -1;
    private TextLayout? layout;

    public string Value
    {
        get => value;
        set
        {
            if (this.value == (value ?? "")) return;
            looks?.Clear();
            Relay(ref this.value, value ?? "");
        }
    }

    public Face Face { get => face; set => Relay(ref face, value); }

    /// <summary>The font size in canvas units, as in the design.</summary>
    public float Size { get => size; set => Relay(ref size, value); }

    public TextAlign Align { get => align; set => Relay(ref align, value); }

    /// <summary>Lines are as high as a web page's, the letters in their middle: a box measured there holds the text at the same height here.</summary>
    public TextVerticalAlign VerticalAlign { get => verticalAlign; set => Redraw(ref verticalAlign, value); }

    /// <summary>Breaks lines at the rectangle's width, centred ones to about the same length. Without it only line breaks in the text do.</summary>
    public bool Wrap { get => wrap; set => Relay(ref wrap, value); }

    /// <summary>The smallest size it may take to fit the rectangle; 0 keeps its size.</summary>
    public float ShrinkTo { get => shrinkTo; set => Relay(ref shrinkTo, value); }

    /// <summary>The distance of lines in font sizes; 0 for the face's own.</summary>
    public float LineHeight { get => lineHeight; set => Relay(ref lineHeight, value); }

    /// <summary>Room added after each character, in canvas units.</summary>
    public float LetterSpacing { get => letterSpacing; set => Relay(ref letterSpacing, value); }

    /// <summary>Figures of one width, so that numbers stand below each other and counting ones don't tremble.</summary>
    public bool Tabular { get => tabular; set => Relay(ref tabular, value); }

    /// <summary>The thickness of a line around the letters.</summary>
    public float Outline { get => outline; set => Redraw(ref outline, value); }

    public Color OutlineColor { get => outlineColor; set => Redraw(ref outlineColor, value); }

    /// <summary>Off for what others wrote, such as a player's name: it is shown as it stands.</summary>
    public bool Tags { get => tags; set => Relay(ref tags, value); }

    /// <summary>How many characters are seen, from the first; -1 for all. The layout is the whole text's.</summary>
    public int VisibleCharacters { get => visibleCharacters; set => Redraw(ref visibleCharacters, value); }

    public int LineCount => Layout.Lines.Count;

    /// <summary>The size it is shown in after shrinking.</summary>
    public float ShownSize => size * Layout.Ratio;

    public float PreferredWidth => PreferredSize().X;

    /// <summary>What is read, without tags.</summary>
    public string ShownText => value.Length == 0 ? "" : Layout.Shaped.Characters;

    public float PreferredHeight(float width) => PreferredSize(width).Y;

    /// <summary>The room it would like when no wider than this.</summary>
    public Vector2 PreferredSize(float width = float.PositiveInfinity)
    {
        if (value.Length == 0) return default;
        var setting = Setting(width, float.PositiveInfinity) with { ShrinkTo = 0 };
        var wished = FontStore.Current.Lay(setting, layout?.Shaped);
        return new Vector2(wished.Width, wished.Height);
    }

    /// <summary>Makes outside words safe to stand among tags.</summary>
    public static string Escape(string words) => words.Replace("<", "&lt;", StringComparison.Ordinal);

    /// <summary>The lines as they stand in the rectangle now.</summary>
    private TextLayout Layout
    {
        get
        {
            var area = Rect.Size;
            if (layout is not null && layout.Suits(area.X, area.Y)) return layout;
            return layout = FontStore.Current.Lay(Setting(area.X, area.Y), layout?.Shaped);
        }
    }

    private TextSetting Setting(float width, float height) => new(
        new TextWords(value, face, size, letterSpacing, tabular, tags), lineHeight, wrap, wrap && align == TextAlign.Centre, shrinkTo,
        wrap || shrinkTo > 0 ? width : float.PositiveInfinity, shrinkTo > 0 ? height : float.PositiveInfinity);

    /// <summary>For what leaves the lines as they are.</summary>
    private void Redraw<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value)) return;
        field = value;
        Repaint();
    }

    private void Relay<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value)) return;
        field = value;
        layout = null;
        Repaint();
        LayoutSystem.Changed(Node);
    }
}
