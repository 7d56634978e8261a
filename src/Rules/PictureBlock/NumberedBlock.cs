namespace Gridwise.Rules.PictureBlock;

/// <summary>A block of the solution: where its number stands, and which of the picture's colors it has.</summary>
public readonly record struct NumberedBlock(BlockArea Area, int NumberX, int NumberY, int Color);
