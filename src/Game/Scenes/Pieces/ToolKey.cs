namespace Gridwise.Scenes.Pieces;

/// <summary>A large key in the row of tools between a board and its helpers: a sign and a word on white, in a frame that tells which tool is in the hand.</summary>
public static class ToolKey
{
    public const float Top = 1716, HelpersTop = 1894, RowWidth = 1462;

    private const float Height = 154, Border = 12, SignSide = 96, Gap = 28, WordSize = 44;

    /// <param name="place">Counted from the left.</param>
    /// <param name="paintSign">Paints its sign, about the middle of a square of 96.</param>
    /// <param name="key">The character that presses it too.</param>
    public static MarkTool Build(Node desk, int place, int count, string words, Action<Painter> paintSign, char key, Action pressed)
    {
        var width = (RowWidth - (count - 1) * Theme.Gap) / count;
        var frame = Lay.Area(desk, words, (World.Width - RowWidth) / 2 + place * (width + Theme.Gap), Top, width, Height, Theme.Action, Theme.RadiusMedium);
        frame.Edge = 8;
        frame.EdgeColor = Theme.ButtonEdge;
        Lay.Area(frame.Node, "Ground", Border, Border, width - 2 * Border, Height - 2 * Border, Theme.Paper, 14).TakesHits = false;
        var text = Lay.Words(frame.Node, words, 0, 0, width, Height, WordSize, Theme.Ink);
        var left = (width - SignSide - Gap - text.PreferredWidth) / 2;
        text.Rect.Place(left + SignSide + Gap, 0, text.PreferredWidth, Height);
        var sign = Node.At("Sign", frame.Node, left, (Height - SignSide) / 2, SignSide, SignSide).Add<Shape>(shape =>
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
        frame.Node.Add<Button>(button =>
        {
            button.Target = frame;
            button.TakesFocus = false;
        }).Clicked += pressed;
        frame.Node.Add<Shortcut>(shortcut => shortcut.Character = key);
        return frame.Node.Add<MarkTool>(tool => (tool.Frame, tool.Sign) = (frame, sign));
    }
}
