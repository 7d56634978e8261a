namespace Gridwise.Rules.PictureCross;

/// <summary>What a line's next step was worth, how hard it is to see (1 to 3), and why it holds. All are 0 when there is none.</summary>
public readonly record struct Deduction(float Score, int Grade, Reasoning Reasoning);
