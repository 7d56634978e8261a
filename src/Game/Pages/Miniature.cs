using static Gridwise.Pages.RenderPuzzlesToTextures;

namespace Gridwise.Pages;

/// <summary>Which kinds of puzzle can be shown small, at which sizes of tile, and how finely they need to be drawn.</summary>
public static class Miniature
{
    /// <summary>The resolution for a tile, or null where the board would not be worth looking at.</summary>
    public static TextureRes? ResolutionFor(PuzzleType type, Puzzle_Panel.GridSize size) => (type, size) switch
    {
        ( < PuzzleType.Codeword or > PuzzleType.WordGuess, _) => null,
        (PuzzleType.WordGuess, not Puzzle_Panel.GridSize.Width1Height1) => null,
        (_, Puzzle_Panel.GridSize.Width2Height2) => TextureRes.High,
        (PuzzleType.Sudoku or PuzzleType.KillerSudoku, _) => TextureRes.Medium,
        (_, Puzzle_Panel.GridSize.Width1Height1) => TextureRes.Low,
        (PuzzleType.Crossword or PuzzleType.Crossword_Challenger or PuzzleType.Crossword_Diamond or PuzzleType.OneClue or PuzzleType.Wordsearch, _) => TextureRes.Medium,
        (PuzzleType.Codeword or PuzzleType.Kakuro or PuzzleType.PictureCross or PuzzleType.PicturePath or PuzzleType.PictureBlock, _) => TextureRes.Low,
        (PuzzleType.Bridges or PuzzleType.ChargeUp, Puzzle_Panel.GridSize.Width1Height2) => TextureRes.Medium,
        _ => null,
    };
}
