namespace Gridwise.Scenes.Pieces;

/// <summary>A sheet on which the player writes several lines by hand.</summary>
public static class WritingPaper
{
    private const float Edge = 5, Side = 32, Above = 20, Size = 52, LineHeight = 64;

    public static InputField Build(Node parent, string name, float left, float top, float width, float height, int longest)
    {
        var paper = Lay.Area(parent, name, left, top, width, height, Theme.Paper, Theme.RadiusMedium);
        (paper.Border, paper.BorderWidth) = (Theme.Action, Edge);
        var words = Node.At("Words", paper.Node, 0, Above, width, height - 2 * Above);
        // A press anywhere on the sheet leads to its words.
        Node.At("Touch", words, 0, -Above, width, height).Add<HitArea>();
        return words.Add<InputField>(field =>
        {
            (field.Multiline, field.MaxLength, field.Padding) = (true, longest, Side);
            (field.Words.Face, field.Words.Size, field.Words.LineHeight, field.Words.Color) = (Face.PatrickHand, Size, LineHeight / Size, GameSaveManager.InkColor);
            (field.Prompt.Face, field.Prompt.Size, field.Prompt.LineHeight) = (Face.PatrickHand, Size, LineHeight / Size);
        });
    }
}
