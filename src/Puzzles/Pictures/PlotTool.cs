namespace Gridwise.Puzzles.Pictures;

/// <summary>A button below the board that chooses what is drawn: a color, or crosses.</summary>
public sealed class PlotTool : Component
{
    public const float Height = 154;

    /// <summary>The index of the tool that draws crosses. Colors follow; before it comes the eraser.</summary>
    public const int Blank = 0, Cross = 1;

    public required Panel Frame { get; init; }

    public required Panel Swatch { get; init; }

    public required Icon Sign { get; init; }

    public required int ColorIndex { get; init; }

    private bool HasColor => ColorIndex > Cross;

    /// <param name="row">Gives the tool its width.</param>
    /// <param name="sign">For a tool that draws in no color.</param>
    public static PlotTool Build(Node row, int color, Action pressed, string? sign = null)
    {
        const float border = 12, signSide = 72;
        var crosses = color == Cross;
        var frame = Lay.Area(row, sign ?? (crosses ? "Cross" : $"Colour {color - 1}"), 0, 0, 200, Height, Theme.Action, Theme.RadiusMedium);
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
        var glyph = Lay.Glyph(frame.Node, sign ?? (crosses ? "close" : "pencil"), 0, 0, signSide, Theme.Ink);
        glyph.Rect.Hang(new(0.5f), new(0.5f), default, new(signSide));
        frame.Node.Add<Button>(button => button.Target = frame).Clicked += pressed;
        // 1 is the first colour; crosses lie on 0 and on X.
        if (color is >= Cross and <= 10) frame.Node.Add<Shortcut>(key => key.Character = (char)('0' + color - 1));
        if (crosses) frame.Node.Add<Shortcut>(key => key.Character = 'x');
        return frame.Node.Add(new PlotTool { ColorIndex = color, Frame = frame, Swatch = swatch, Sign = glyph });
    }

    /// <summary>Shows the colour that it draws in.</summary>
    public void Paint(Color color)
    {
        if (HasColor) Swatch.Color = color;
        Sign.Color = !HasColor ? color : PictureColors.ShouldTextBeBlack(color) ? Theme.Ink : Theme.OnColour;
    }

    public void Choose(bool chosen)
    {
        Frame.Color = chosen ? Theme.Chosen : Theme.Action;
        // A colour shows the pencil while it is in hand; what draws in none has a sign of its own.
        Sign.Enabled = chosen || !HasColor;
    }
}
