namespace Gridwise.Rules.PictureBlock;

/// <summary>A block of the solution: its area, the position of its number, and the index of its colour.</summary>
public readonly record struct NumberedBlock(BlockArea Area, int NumberX, int NumberY, int Color);
