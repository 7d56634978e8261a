namespace Gridwise.Games.Pictures;

/// <summary>A button below the board that chooses what is drawn: a color, or crosses.</summary>
public sealed class PlotTool : Component
{
    public const float Height = 154;

    /// <summary>The index of the tool that draws crosses. Colors follow.</summary>
    public const int Cross = 1;

    public Panel Frame { get; set; } = null!;
    public Panel Swatch { get; set; } = null!;
    public Icon Sign { get; set; } = null!;

    public int ColorIndex { get; init; }

    private bool Crosses => ColorIndex == Cross;

    /// <param name="row">Gives the tool its width.</param>
    public static PlotTool Build(Node row, int color, Action pressed)
    {
        const float border = 12, signSide = 72;
        var crosses = color == Cross;
        var frame = Lay.Area(row, crosses ? "Cross" : $"Colour {color - 1}", 0, 0, 200, Height, Theme.Action, Theme.RadiusMedium);
        frame.Edge = 8;
        frame.EdgeColor = Theme.ButtonEdge;
        var swatch = Node.Filling("Swatch", frame.Node).Add<Panel>(panel =>
        {
            panel.Color = Theme.Paper;
            panel.Radius = 14;
            panel.Border = Theme.Paper;
            panel.BorderWidth = 5;
            panel.TakesHits = false;
        });
        swatch.Rect.Fill(border, border, border, border);
        var sign = Lay.Glyph(frame.Node, crosses ? "close" : "pencil", 0, 0, signSide);
        sign.Rect.Hang(new(0.5f), new(0.5f), default, new(signSide));
        frame.Node.Add<Button>(button => button.Target = frame).Clicked += pressed;
        // 1 is the first colour; crosses lie on 0 and on X.
        if (color <= 10) frame.Node.Add<Shortcut>(key => key.Character = (char)('0' + color - 1));
        if (crosses) frame.Node.Add<Shortcut>(key => key.Character = 'x');
        return frame.Node.Add(new PlotTool { ColorIndex = color, Frame = frame, Swatch = swatch, Sign = sign });
    }

    /// <summary>Shows the colour that it draws in.</summary>
    public void Paint(Color color)
    {
        if (!Crosses) Swatch.Color = color;
        Sign.Color = Crosses ? color : PictureColors.ShouldTextBeBlack(color) ? Theme.Ink : Theme.OnColour;
    }

    public void Choose(bool chosen)
    {
        Frame.Color = chosen ? Theme.Chosen : Theme.Action;
        // A colour shows the pencil while it is in hand; the cross is always its own sign.
        Sign.Enabled = chosen || Crosses;
    }
}
