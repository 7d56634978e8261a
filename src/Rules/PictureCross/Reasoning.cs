namespace Gridwise.Rules.PictureCross;

/// <summary>The rules that deduce cells from a line's clues.</summary>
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
