using System.Numerics;

namespace Gridwise.Ui.Pieces;

/// <summary>Creates the basic elements of screens. Positions are relative to the parent's top left corner, y downwards.</summary>
public static class Lay
{
    /// <summary>Creates a text, centred vertically in its box.</summary>
    public static Text Words(
        Node parent,
        string words,
        float left,
        float top,
        float width,
        float height,
        float size,
        Color color,
        Face? face = null,
        TextAlign align = TextAlign.Left
    )
    {
        var node = Node.At(words.Length is > 0 and < 24 ? words : "Words", parent, left, top, width, height);
        return node.Add<Text>(text =>
        {
            text.Value = words;
            text.Face = face ?? Face.Figtree600;
            text.Size = size;
            text.Color = color;
            text.Align = align;
            text.VerticalAlign = TextVerticalAlign.Middle;
            text.TakesHits = false;
        });
    }

    /// <summary>Fits a title from outside into its box, however long it is: it shrinks, then continues on a second line, and finally loses its last words.
    /// The box must have room for two lines at the minimum size.</summary>
    public static void FitTitle(Text title, float shrinkTo) => (title.Wrap, title.LineHeight, title.ShrinkTo, title.Shortens) = (true, 1, shrinkTo, true);

    /// <summary>Creates an icon, centred in a square box.</summary>
    public static Icon Glyph(Node parent, string picture, float left, float top, float side, Color? color = null)
    {
        var node = Node.At(picture, parent, left, top, side, side);
        return node.Add<Icon>(icon =>
        {
            icon.Picture = picture;
            icon.Color = color ?? Color.White;
            icon.TakesHits = false;
        });
    }

    /// <summary>Creates an icon with a fixed width, for a row that a layout group arranges.</summary>
    public static Icon RowGlyph(Node row, string picture, float side, Color? color = null)
    {
        var icon = Glyph(row, picture, 0, 0, side, color);
        icon.Node.Add<LayoutItem>(item => item.PreferredWidth = side);
        return icon;
    }

    /// <summary>Makes a view scroll horizontally over a row of the same height.</summary>
    public static ScrollView Strip(Node view, float width)
    {
        var row = new Node("Row", view);
        row.Rect.Attach(new Vector2(0, 1), new Vector2(0, 1), default, new Vector2(width, view.Rect.Height));
        return view.Add<ScrollView>(scroll => (scroll.Content, scroll.Horizontal, scroll.Vertical) = (row, true, false));
    }

    /// <summary>Creates a dark shade over the whole window. It is behind everything that is added later.</summary>
    public static Panel Dim(Node layer) => Node.Beyond("Shade", layer).Add<Panel>(static shade => shade.Color = Theme.Backdrop);

    /// <summary>Creates a mask with the page's edges, for content that slides in and out.</summary>
    public static Node Edge(Node parent)
    {
        var edge = Node.Filling("Page's edge", parent);
        edge.Add<Mask>();
        return edge;
    }

    /// <summary>Turns the mask off where it isn't needed: on the wide sheet, and in a narrow window, where the page fills the width.</summary>
    public static void OpenEdge(Node? edge, bool isWide) => edge?.Get<Mask>()?.Enabled = !isWide && World.Current.Longer == 0;

    /// <summary>Places a scaled object. The width and height are those before scaling.</summary>
    public static void Scaled(RectTransform part, float left, float top, float width, float height, float scale)
    {
        part.Place(left + width * (scale - 1) * part.Pivot.X, top + height * (scale - 1) * (1 - part.Pivot.Y), width, height);
        part.Scale = new Vector2(scale);
    }

    /// <summary>Creates a rectangle in a single colour.</summary>
    public static Panel Area(Node parent, string name, float left, float top, float width, float height, Color color, float radius = 0)
    {
        var node = Node.At(name, parent, left, top, width, height);
        return node.Add<Panel>(panel =>
        {
            panel.Color = color;
            panel.Radius = radius;
        });
    }

    /// <summary>Creates a white rounded card with a soft shadow.</summary>
    public static Panel Card(Node parent, string name, float left, float top, float width, float height, float radius = Theme.RadiusMedium)
    {
        var card = Area(parent, name, left, top, width, height, Theme.Paper, radius);
        card.Shadow = Theme.PaperShadow;
        card.ShadowBlur = 28;
        card.ShadowOffset = new(0, -10);
        card.Edge = 6;
        card.EdgeColor = Theme.PaperEdge;
        return card;
    }
}
