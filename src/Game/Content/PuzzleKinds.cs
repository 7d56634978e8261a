using Gridwise.Games.NoughtsCrosses;
using Gridwise.Games.PictureCross;
using Gridwise.Games.Sudoku;

namespace Gridwise.Content;

/// <summary>The kinds of puzzle that can be played. A new game adds its line.</summary>
public static class PuzzleKinds
{
    private static readonly Dictionary<PuzzleType, PuzzleKind> ByType = new PuzzleKind[]
    {
        PuzzleKind.Of<PuzzleData_Sudoku>(PuzzleType.Sudoku, static (model, row, save, completion) =>
            model.Create(row.Bytes("Grid"), row.Int("Size"), save, completion)),
        PuzzleKind.Of<PuzzleData_Sudoku>(PuzzleType.KillerSudoku, static (model, row, save, completion) =>
            model.CreateKiller(row.Bytes("Solution"), row.Int("Size"), row.Bytes("Easy"), row.Bytes("Medium"), row.Bytes("Hard"), save, completion)),
        PuzzleKind.Of<PuzzleData_NoughtX>(PuzzleType.NoughtsCrosses, static (model, row, save, completion) =>
            model.Create(row.Int("Size"), row.Bytes("Grid"), save, completion)),
        PuzzleKind.Of<PuzzleData_PictureCross>(PuzzleType.PictureCross, static (model, row, save, completion) =>
            model.Create(row.Text("Title"), row.Int("Width"), row.Int("Height"), row.Bytes("Pixels"), row.Int("ColorPuzzle") != 0, save, row.Bytes("Color"), completion)),
    }.ToDictionary(kind => kind.Type);

    public static IEnumerable<PuzzleType> Playable => ByType.Keys;

    public static PuzzleKind? Find(PuzzleType type) => ByType.GetValueOrDefault(Cache(type));

    /// <summary>The type whose cache holds a type's models: the three crosswords share one.</summary>
    public static PuzzleType Cache(PuzzleType type) =>
        type is PuzzleType.Crossword_Challenger or PuzzleType.Crossword_Diamond ? PuzzleType.Crossword : type;
}
