namespace Gridwise.Ui.Pieces;

/// <summary>The standard button: a coloured block with a solid lower edge, a label and an optional icon.</summary>
public static class PushButton
{
    public const float Height = 120;

    private const float SignSide = 60;
    private const float SignGap = 16;

    /// <summary>The font size on higher buttons.</summary>
    private const float LargeWords = 56;

    public static Button Build(Node parent, string words, float left, float top, float width, Color color, string? sign = null, float height = Height)
    {
        var node = Node.At(words.Length > 0 ? words : sign ?? "Button", parent, left, top, width, height);
        var block = node.Add<Panel>(panel =>
        {
            panel.Color = color;
            panel.Radius = Theme.RadiusMedium;
            panel.Edge = 8;
            panel.EdgeColor = Theme.ButtonEdge;
        });
        var ink =
            color == Theme.PaperShade || color == Theme.Paper || color == Theme.Chosen ? Theme.Ink
            : color == Theme.ActionPale ? Theme.OnActionPale
            : Theme.OnColour;
        var row = Node.Filling("Row", node);
        row.Add<HorizontalGroup>(group =>
        {
            group.Align = Align.MiddleCentre;
            group.GivesWidth = true;
            group.Spacing = SignGap;
        });
        if (sign is not null)
            Lay.RowGlyph(row, sign, SignSide, ink == Theme.Ink ? Theme.Action : ink);
        if (words.Length > 0)
            Lay.Words(row, words, 0, 0, 10, 60, height > Height ? LargeWords : 44, ink, Face.Figtree700, TextAlign.Centre);
        return node.Add<Button>(button => button.Target = block);
    }
}
