using Gridwise.Rules.PictureCross;

namespace Gridwise.Games.PictureCross;

/// <summary>A button below the board that chooses what a stroke draws: a colour, or crosses.</summary>
public sealed class PlotTool : Component
{
    public Panel Frame { get; set; } = null!;
    public Panel Swatch { get; set; } = null!;
    public Icon Sign { get; set; } = null!;

    /// <summary>The palette index it draws with; 1 draws crosses.</summary>
    public int ColorIndex { get; init; }

    private bool Crosses => ColorIndex < PictureCrossCell.FirstColor;

    /// <summary>Shows the colour that it draws in.</summary>
    public void Paint(Color color)
    {
        if (!Crosses) Swatch.Color = color;
        Sign.Color = Crosses ? color : PCValue.ShouldTextBeBlack(color) ? Theme.Ink : Theme.OnColour;
    }

    public void Choose(bool chosen)
    {
        Frame.Color = chosen ? Theme.Chosen : Theme.Action;
        // A colour shows the pencil while it is in hand; the cross is always its own sign.
        Sign.Enabled = chosen || Crosses;
    }
}
