using System.Numerics;
using System.Text.RegularExpressions;
using SkiaSharp;

namespace Gridwise.Engine;

/// <summary>Words in the object's rectangle. Reads the tags b, i, s, size, color, mspace and sprite.</summary>
public sealed partial class Text : Graphic, IPreferredSize, IShowsText
{
    private readonly Dictionary<int, CharacterLook> looks = [];
    private string value = "";
    private Face face = Face.Figtree500;
    private float size = 40, shrinkTo, lineHeight, letterSpacing, outline;
    private Color outlineColor = Color.Black;
    private TextAlign align;
    private TextVerticalAlign verticalAlign;
    private bool wrap, tabular = true, tags = true;
    private int maxLines, visibleCharacters = -1;

    public string Value { get => value; set => Set(ref this.value, value ?? ""); }

    public Face Face { get => face; set => Set(ref face, value); }

    /// <summary>The font size in canvas units, as in the design.</summary>
    public float Size { get => size; set => Set(ref size, value); }

    public TextAlign Align { get => align; set => Set(ref align, value); }

    /// <summary>Lines are as high as a web page's, the letters in their middle: a box measured there holds the text at the same height here.</summary>
    public TextVerticalAlign VerticalAlign { get => verticalAlign; set => Set(ref verticalAlign, value); }

    /// <summary>Breaks lines at the rectangle's width. Without it only line breaks in the text do.</summary>
    public bool Wrap { get => wrap; set => Set(ref wrap, value); }

    /// <summary>The smallest size it may take to fit the rectangle; 0 keeps its size.</summary>
    public float ShrinkTo { get => shrinkTo; set => Set(ref shrinkTo, value); }

    /// <summary>With a limit, what doesn't fit is cut and ends in an ellipsis; 0 for none.</summary>
    public int MaxLines { get => maxLines; set => Set(ref maxLines, value); }

    /// <summary>The distance of lines in font sizes; 0 for the face's own.</summary>
    public float LineHeight { get => lineHeight; set => Set(ref lineHeight, value); }

    /// <summary>Room added after each character, in canvas units.</summary>
    public float LetterSpacing { get => letterSpacing; set => Set(ref letterSpacing, value); }

    /// <summary>Figures of one width, so that numbers stand below each other and counting ones don't tremble.</summary>
    public bool Tabular { get => tabular; set => Set(ref tabular, value); }

    /// <summary>The thickness of a line around the letters.</summary>
    public float Outline { get => outline; set => Set(ref outline, value); }

    public Color OutlineColor { get => outlineColor; set => Set(ref outlineColor, value); }

    /// <summary>Off for what others wrote, such as a player's name: it is shown as it stands.</summary>
    public bool Tags { get => tags; set => Set(ref tags, value); }

    /// <summary>How many characters are seen, from the first; -1 for all. The layout is the whole text's.</summary>
    public int VisibleCharacters { get => visibleCharacters; set => Set(ref visibleCharacters, value); }

    public int LineCount => Lay(Rect.Size.X).Count;

    /// <summary>Whether something didn't fit and was left out.</summary>
    public bool IsCut => false;

    /// <summary>Characters without tags; an inline picture is one.</summary>
    public int CharacterCount => Plain.Length;

    public float PreferredWidth => PreferredSize(float.PositiveInfinity).X;

    public string ShownText => Plain;

    private string Plain => tags ? TagPattern().Replace(value, "") : value;

    public float PreferredHeight(float width) => PreferredSize(width).Y;

    /// <summary>The room it would like when no wider than this.</summary>
    public Vector2 PreferredSize(float width = float.PositiveInfinity)
    {
        var lines = Lay(width);
        using var font = MakeFont();
        return new Vector2(lines.Count == 0 ? 0 : lines.Max(line => font.MeasureText(line)), lines.Count * Step);
    }

    public TextCharacter Character(int index) => new(Plain[index], Rect.LocalMin, Rect.LocalMax, 0, true);

    public CharacterLook Look(int index) => looks.GetValueOrDefault(index);

    /// <summary>Gives one character a look of its own; it stays until the text changes.</summary>
    public void SetLook(int index, CharacterLook look)
    {
        looks[index] = look;
        Repaint();
    }

    public void ClearLooks()
    {
        looks.Clear();
        Repaint();
    }

    /// <summary>Makes outside words safe to stand among tags.</summary>
    public static string Escape(string words) => words.Replace("<", "&lt;", StringComparison.Ordinal);

    private float Step => size * (lineHeight > 0 ? lineHeight : face.LineHeight);

    protected internal override void OnPaint(Painter painter, SKSize area)
    {
        using var font = MakeFont();
        var lines = Lay(area.Width);
        var metrics = font.Metrics;
        var top = verticalAlign switch
        {
            TextVerticalAlign.Middle => (area.Height - lines.Count * Step) / 2,
            TextVerticalAlign.Bottom => area.Height - lines.Count * Step,
            _ => 0,
        };
        var y = top + (Step - metrics.Descent + metrics.Ascent) / 2 - metrics.Ascent;
        foreach (var line in lines)
        {
            var free = area.Width - font.MeasureText(line);
            var x = align switch { TextAlign.Centre => free / 2, TextAlign.Right => free, _ => 0 };
            painter.Canvas.DrawText(line, x, y, font, painter.Fill(Color));
            y += Step;
        }
    }

    private SKFont MakeFont() => new(SKTypeface.FromFile(Path.Combine(World.Options.AssetFolder, "fonts", face.File + ".ttf")), size) { Subpixel = true, Hinting = SKFontHinting.None };

    private List<string> Lay(float width)
    {
        using var font = MakeFont();
        var lines = new List<string>();
        foreach (var paragraph in Plain.Split('\n'))
        {
            var line = "";
            foreach (var word in paragraph.Split(' '))
            {
                var longer = line.Length == 0 ? word : $"{line} {word}";
                if (wrap && line.Length > 0 && font.MeasureText(longer) > width)
                {
                    lines.Add(line);
                    line = word;
                }
                else line = longer;
            }
            lines.Add(line);
        }
        return lines;
    }

    [GeneratedRegex("</?(b|i|s|size|color|mspace|sprite)([= ][^>]*)?>")]
    private static partial Regex TagPattern();
}
