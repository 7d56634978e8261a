namespace Gridwise.Puzzles.Pictures;

/// <summary>A button below the board that selects what is drawn: a colour, or crosses.</summary>
public sealed class PlotTool : Component
{
    public const float Height = 154;

    /// <summary>The indices of the eraser and of the tool for crosses. The colours follow.</summary>
    public const int Blank = 0;
    public const int Cross = 1;

    public required Panel Frame { get; init; }

    public required Panel Swatch { get; init; }

    public required Icon Sign { get; init; }

    public required int ColorIndex { get; init; }

    private bool HasColor => ColorIndex > Cross;

    /// <param name="row">The layout group that sets the button's width.</param>
    /// <param name="sign">The icon for a tool without a colour.</param>
    public static PlotTool Build(Node row, int color, Action pressed, string? sign = null)
    {
        const float border = 12;
        const float signSide = 72;
        var crosses = color == Cross;
        var frame = Lay.Area(row, sign ?? (crosses ? "Cross" : $"Colour {color - 1}"), 0, 0, 200, Height, Theme.Action, Theme.RadiusMedium);
        frame.Edge = 8;
        frame.EdgeColor = Theme.ButtonEdge;
        var swatch = Node.Filling("Swatch", frame.Node)
            .Add<Panel>(panel =>
            {
                panel.Color = Theme.Paper;
                panel.Radius = 14;
                panel.Border = Theme.Paper;
                panel.BorderWidth = 5;
                panel.TakesHits = false;
            });
        swatch.Rect.Fill(border, border, border, border);
        var glyph = Lay.Glyph(frame.Node, sign ?? (crosses ? "close" : "pencil"), 0, 0, signSide, Theme.Ink);
        glyph.Rect.Attach(new(0.5f), new(0.5f), default, new(signSide));
        frame.Node.Add<Button>(button => button.Target = frame).Clicked += pressed;
        // The keys 1 to 9 are for the colours, and 0 and X for crosses.
        if (color is >= Cross and <= 10)
            frame.Node.Add<Shortcut>(key => key.Character = (char)('0' + color - 1));
        if (crosses)
            frame.Node.Add<Shortcut>(key => key.Character = 'x');
        return frame.Node.Add(
            new PlotTool
            {
                ColorIndex = color,
                Frame = frame,
                Swatch = swatch,
                Sign = glyph,
            }
        );
    }

    /// <summary>Sets the tool's colour.</summary>
    public void Paint(Color color)
    {
        if (HasColor)
            Swatch.Color = color;
        Sign.Color =
            !HasColor ? color
            : PictureColors.ShouldTextBeBlack(color) ? Theme.Ink
            : Theme.OnColour;
    }

    public void Choose(bool chosen)
    {
        Frame.Color = chosen ? Theme.Chosen : Theme.Action;
        // The button of a colour shows the pencil while it is selected. Tools without a colour always show their icon.
        Sign.Enabled = chosen || !HasColor;
    }
}
