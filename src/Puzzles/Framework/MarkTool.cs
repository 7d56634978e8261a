namespace Gridwise.Puzzles.Framework;

/// <summary>A button below the board that selects a tool.</summary>
public sealed class MarkTool : Component
{
    /// <summary>The frame, whose colour shows whether the tool is selected.</summary>
    public required Panel Frame { get; init; }

    /// <summary>The icon, which can be painted in the player's ink.</summary>
    public required Shape Sign { get; init; }

    public void Choose(bool chosen) => Frame.Color = chosen ? Theme.Chosen : Theme.Action;
}
