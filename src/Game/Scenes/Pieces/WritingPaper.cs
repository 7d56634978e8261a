namespace Gridwise.Scenes.Pieces;

/// <summary>Builds a sheet of paper on which the player writes several lines.</summary>
public static class WritingPaper
{
    private const float Edge = 5;
    private const float Side = 32;
    private const float Above = 20;
    private const float Size = 52;
    private const float LineHeight = 64;

    /// <summary>Places the sheet on the wide one, where it has lines and a larger font.
    /// The caller has to invoke the returned action whenever the sheet changes.</summary>
    public static Action PlaceOnWide(ResponsiveLayout sheet, InputField field, float left, float top, float width, float height)
    {
        const float size = 64;
        const float line = 88;
        var paper = field.Node.Parent!;
        var rules = Node.Filling("Rules", paper);
        rules.ToBack();
        rules.Add<Shape>(rules => (rules.TakesHits, rules.Paint) = (false, static (painter, size) =>
            {
                for (var y = Above + line; y < size.Height - Above; y += line)
                    painter.Canvas.DrawLine(Edge, y, size.Width - Edge, y, painter.Stroke(Theme.Track, 3));
            }));
        sheet.Place(paper.Get<Panel>()!, left, top, width, height);
        sheet.Place(field, 0, Above, width, height - 2 * Above);
        sheet.Place(field.Node.Find("Touch")!.Get<HitArea>()!, 0, -Above, width, height);
        return () =>
        {
            rules.Active = WideSheet.IsShown;
            var (hand, step) = WideSheet.IsShown ? (size, line) : (Size, LineHeight);
            foreach (var text in new[] { field.Words, field.Prompt })
                (text.Size, text.LineHeight) = (hand, step / hand);
        };
    }

    public static InputField Build(Node parent, string name, float left, float top, float width, float height, int longest)
    {
        var paper = Lay.Area(parent, name, left, top, width, height, Theme.Paper, Theme.RadiusMedium);
        (paper.Border, paper.BorderWidth) = (Theme.Action, Edge);
        var words = Node.At("Words", paper.Node, 0, Above, width, height - 2 * Above);
        // Clicking anywhere on the paper sets the focus to the text.
        Node.At("Touch", words, 0, -Above, width, height).Add<HitArea>();
        return words.Add<InputField>(field =>
        {
            (field.Multiline, field.MaxLength, field.Padding) = (true, longest, Side);
            field.Words.Face = Face.PatrickHand;
            field.Words.Size = Size;
            field.Words.LineHeight = LineHeight / Size;
            field.Words.Color = GameSaveManager.InkColor;
            (field.Prompt.Face, field.Prompt.Size, field.Prompt.LineHeight) = (Face.PatrickHand, Size, LineHeight / Size);
        });
    }
}
