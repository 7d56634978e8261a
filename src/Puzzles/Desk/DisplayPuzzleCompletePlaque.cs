namespace Gridwise.Puzzles.Desk;

/// <summary>The notice that a puzzle is solved.</summary>
public sealed class DisplayPuzzleCompletePlaque : Toast { }
