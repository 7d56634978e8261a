using System.Numerics;

namespace Gridwise.Ui.Pieces;

/// <summary>Puts the simple things of every screen into place: measured from the parent's top left corner, y downwards, as on the drawings.</summary>
public static class Lay
{
    /// <summary>Words in a box. They stand in its middle from top to bottom.</summary>
    public static Text Words(Node parent, string words, float left, float top, float width, float height, float size, Color color, Face? face = null, TextAlign align = TextAlign.Left)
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

    /// <summary>A sign, square and centred in its box.</summary>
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

    /// <summary>A sign that keeps its width between the other things of a row.</summary>
    public static Icon RowGlyph(Node row, string picture, float side, Color? color = null)
    {
        var icon = Glyph(row, picture, 0, 0, side, color);
        icon.Node.Add<LayoutItem>(item => item.PreferredWidth = side);
        return icon;
    }

    /// <summary>Lets a view move sideways over a row that is as high as the view itself.</summary>
    public static ScrollView Strip(Node view, float width)
    {
        var row = new Node("Row", view);
        row.Rect.Hang(new Vector2(0, 1), new Vector2(0, 1), default, new Vector2(width, view.Rect.Height));
        return view.Add<ScrollView>(scroll => (scroll.Content, scroll.Horizontal, scroll.Vertical) = (row, true, false));
    }

    /// <summary>Darkens all that the window shows, behind what is built after it.</summary>
    public static Panel Dim(Node layer) => Node.Beyond("Shade", layer).Add<Panel>(static shade => shade.Color = Theme.Backdrop);

    /// <summary>For what slides in and out on the page: beside it nothing of that shows.</summary>
    public static Node Edge(Node parent)
    {
        var edge = Node.Filling("Page's edge", parent);
        edge.Add<Mask>();
        return edge;
    }

    /// <summary>Opens the edge for what lies on the wide sheet, and in a narrow window, where nothing shows beside the page.</summary>
    public static void OpenEdge(Node? edge, bool isWide) => edge?.Get<Mask>()?.Enabled = !isWide && World.Current.Longer == 0;

    /// <summary>Places something made smaller or larger as a whole; its size is that before.</summary>
    public static void Scaled(RectTransform part, float left, float top, float width, float height, float scale)
    {
        part.Place(left + width * (scale - 1) * part.Pivot.X, top + height * (scale - 1) * (1 - part.Pivot.Y), width, height);
        part.Scale = new Vector2(scale);
    }

    /// <summary>A plain coloured area.</summary>
    public static Panel Area(Node parent, string name, float left, float top, float width, float height, Color color, float radius = 0)
    {
        var node = Node.At(name, parent, left, top, width, height);
        return node.Add<Panel>(panel =>
        {
            panel.Color = color;
            panel.Radius = radius;
        });
    }

    /// <summary>Printed matter: white, rounded, with the one soft shadow that paper throws.</summary>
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
