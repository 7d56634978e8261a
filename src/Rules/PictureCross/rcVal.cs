namespace Gridwise.Rules.PictureCross;

/// <summary>A clue: the length of a run, and the palette index of its colour, or ink. An empty line has the single clue 0.</summary>
public readonly record struct rcVal(int value, int color);
