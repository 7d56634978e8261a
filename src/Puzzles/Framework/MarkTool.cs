namespace Gridwise.Puzzles.Framework;

/// <summary>A button below the board that takes a tool into the hand.</summary>
public sealed class MarkTool : Component
{
    /// <summary>The frame that tells whether it is in the hand.</summary>
    public required Panel Frame { get; init; }

    /// <summary>Its sign, which may be drawn in the player's ink.</summary>
    public required Shape Sign { get; init; }

    public void Choose(bool chosen) => Frame.Color = chosen ? Theme.Chosen : Theme.Action;
}
