namespace Gridwise.Rules.PictureCross;

/// <summary>The thoughts that lead from a line's clues to its cells.</summary>
public enum Reasoning
{
    None,
    LineComplete,
    LineEmpty,
    LineFull,
    RunComplete,
    BetweenRuns,
    Overlap,
    RunFromEdge,
    SameRun,
    GapTooSmall,
    OutOfReach,
    LittleRoom,
    ColorsCross,
}
