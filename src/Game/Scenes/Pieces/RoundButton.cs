namespace Gridwise.Scenes.Pieces;

/// <summary>A round button with one sign, as in the header.</summary>
public static class RoundButton
{
    public const float Side = 112;

    /// <summary>On coloured ground it is a light veil; on the games' grey, a white disc, unless another color is given.</summary>
    public static Button Build(Node parent, string sign, float left, float top, bool onPaper, float side = Side, Color? color = null)
    {
        var node = Node.At(sign, parent, left, top, side, side);
        var disc = node.Add<Panel>(panel =>
        {
            panel.Radius = side / 2;
            panel.Color = color ?? (onPaper ? Theme.Paper : Theme.Veil);
            panel.Edge = onPaper ? 4 : 0;
            panel.EdgeColor = Theme.PaperEdge;
        });
        var sized = side * 60 / Side;
        var glyph = Lay.Glyph(node, sign, (side - sized) / 2, (side - sized) / 2, sized, onPaper ? Theme.Ink : Theme.OnColour);
        return node.Add<Button>(button =>
        {
            button.Target = disc;
            button.StateShown += state => glyph.Alpha = state == ControlState.Disabled ? 0.3f : 1;
        });
    }
}
