namespace Gridwise.Games.Framework;

/// <summary>A button below the board that takes a tool into the hand.</summary>
public sealed class MarkTool : Component
{
    /// <summary>The frame that tells whether it is in the hand; set by the scene.</summary>
    public Panel Frame { get; set; } = null!;

    /// <summary>Its sign, which may be drawn in the player's ink; set by the scene.</summary>
    public Shape Sign { get; set; } = null!;

    public void Choose(bool chosen) => Frame.Color = chosen ? Theme.Chosen : Theme.Action;
}
