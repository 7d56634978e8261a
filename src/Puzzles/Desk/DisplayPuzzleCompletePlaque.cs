namespace Gridwise.Puzzles.Desk;

/// <summary>The plaque that says a puzzle is solved.</summary>
public sealed class DisplayPuzzleCompletePlaque : PassingNotice
{
}
