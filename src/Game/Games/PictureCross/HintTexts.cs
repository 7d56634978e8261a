/*
 * Turns the kind of reasoning behind a line's next step into a fixed sentence for the player, by a
 * single switch without any state.
 */
using Gridwise.Rules.PictureCross;

namespace Gridwise.Games.PictureCross;

/// <summary>Says in one sentence why a line's next step holds.</summary>
public static class HintTexts
{
    /// <summary>
    /// Each sentence names the reason and not the squares, so it fits rows and columns alike. A
    /// value without an arm of its own gets the general last sentence; without that arm the switch
    /// would throw, so a new kind of reasoning works before it has its own text.
    /// </summary>
    public static string Of(Reasoning reasoning) => reasoning switch
    {
        Reasoning.LineComplete => "All runs are drawn. What is left is empty.",
        Reasoning.LineEmpty => "There is no run here. All squares are empty.",
        Reasoning.LineFull => "The run fills the line from end to end.",
        Reasoning.RunComplete => "A run is finished. The squares beside it are empty.",
        Reasoning.BetweenRuns => "Between two runs lie squares that neither can reach.",
        Reasoning.Overlap => "Wherever a run lies, it covers some squares every time.",
        Reasoning.RunFromEdge => "A run that is stopped on one side grows to the other.",
        Reasoning.SameRun => "Two pieces belong to one run. Join them.",
        Reasoning.GapTooSmall => "A gap is too small for the run that would lie there.",
        Reasoning.OutOfReach => "Some squares lie beyond the reach of every run.",
        Reasoning.LittleRoom => "A run has so little room that it covers more of it.",
        Reasoning.ColorsCross => "Some squares can't have any color of both their lines.",
        _ => "There is a step to be found on this line.",
    };
}
