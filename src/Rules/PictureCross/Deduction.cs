namespace Gridwise.Rules.PictureCross;

/// <summary>The result of a deduction in a line: its score, how hard it is to see (1 to 3), and the rule that was used.
/// All are 0 if nothing was found.</summary>
public readonly record struct Deduction(float Score, int Grade, Reasoning Reasoning);
