namespace Gridwise.Puzzles.Desk;

/// <summary>Creates a large button for a tool, with an icon and a label. The colour of its frame shows whether the tool is selected.</summary>
public static class ToolKey
{
    public const float HelpersTop = 1894;
    public const float RowWidth = ToolRow.Width;

    private const float Height = ToolRow.Height;
    private const float Border = 12;
    private const float SignSide = 96;
    private const float Gap = 28;
    private const float WordSize = 44;

    /// <param name="paintSign">Paints the icon, centred in a square of 96 units.</param>
    /// <param name="key">The character that also presses the button.</param>
    public static MarkTool Build(ToolRow row, string words, Action<Painter> paintSign, char key, Action pressed)
    {
        var frame = Lay.Area(row.Node, words, 0, 0, 0, Height, Theme.Action, Theme.RadiusMedium);
        frame.Edge = 8;
        frame.EdgeColor = Theme.ButtonEdge;
        Node.Filling("Ground", frame.Node)
            .Add<Panel>(static ground => (ground.Color, ground.Radius, ground.TakesHits) = (Theme.Paper, 14, false))
            .Rect.Fill(Border, Border, Border, Border);
        var middle = new Node("Middle", frame.Node);
        var text = Lay.Words(middle, words, SignSide + Gap, 0, 0, Height, WordSize, Theme.Ink);
        text.Rect.Place(SignSide + Gap, 0, text.PreferredWidth, Height);
        middle.Rect.Attach(new(0.5f), new(0.5f), default, new(SignSide + Gap + text.PreferredWidth, Height));
        var sign = Node.At("Sign", middle, 0, (Height - SignSide) / 2, SignSide, SignSide)
            .Add<Shape>(shape =>
            {
                shape.TakesHits = false;
                shape.Paint = (painter, size) =>
                {
                    painter.Canvas.Save();
                    painter.Canvas.Translate(size.Width / 2, size.Height / 2);
                    paintSign(painter);
                    painter.Canvas.Restore();
                };
            });
        frame
            .Node.Add<Button>(button =>
            {
                button.Target = frame;
                button.TakesFocus = false;
            })
            .Clicked += pressed;
        frame.Node.Add<Shortcut>(shortcut => shortcut.Character = key);
        return frame.Node.Add(new MarkTool { Frame = frame, Sign = sign });
    }
}
