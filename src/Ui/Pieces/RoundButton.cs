namespace Gridwise.Ui.Pieces;

/// <summary>A round button with an icon, as in the header.</summary>
public static class RoundButton
{
    public const float Side = 112;

    private const float GlyphShare = 60 / Side;

    /// <summary>Creates a button: on coloured backgrounds, a transparent white disc; on the grey of the games, a solid white one.
    /// Another colour can be given.</summary>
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
        var sized = side * GlyphShare;
        var glyph = Lay.Glyph(node, sign, (side - sized) / 2, (side - sized) / 2, sized, onPaper ? Theme.Ink : Theme.OnColour);
        return node.Add<Button>(button =>
        {
            button.Target = disc;
            button.StateShown += state => glyph.Alpha = state == ControlState.Disabled ? 0.3f : 1;
        });
    }

    /// <summary>Changes a button's look for a light or a coloured background.</summary>
    public static void Print(Button button, bool onPaper)
    {
        var disc = (Panel)button.Target!;
        (disc.Color, disc.Edge, disc.EdgeColor) = (onPaper ? Theme.Paper : Theme.Veil, onPaper ? 4 : 0, Theme.PaperEdge);
    }

    /// <summary>Changes a round button's position and size.</summary>
    public static void Place(Button button, float left, float top, float side)
    {
        button.Rect.Place(left, top, side, side);
        ((Panel)button.Target!).Radius = side / 2;
        var sized = side * GlyphShare;
        button.Node.GetBelow<Icon>()!.Rect.Place((side - sized) / 2, (side - sized) / 2, sized, sized);
    }
}
