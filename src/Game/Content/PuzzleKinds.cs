/*
 * Lists one object per game and builds an index over them by puzzle type, so that other code can
 * get from a type to the game that handles it. Both are built once, when the class is first used,
 * and callers share the same objects. PuzzleDataManager asks Find before it imports a puzzle.
 */
using Gridwise.Puzzles.Armada;
using Gridwise.Puzzles.Bridges;
using Gridwise.Puzzles.ChargeUp;
using Gridwise.Puzzles.Circuit;
using Gridwise.Puzzles.Codeword;
using Gridwise.Puzzles.CrossOut;
using Gridwise.Puzzles.CrossSum;
using Gridwise.Puzzles.Crossword;
using Gridwise.Puzzles.Futoshiki;
using Gridwise.Puzzles.Kakuro;
using Gridwise.Puzzles.LinkWords;
using Gridwise.Puzzles.NoughtsCrosses;
using Gridwise.Puzzles.OneClue;
using Gridwise.Puzzles.PictureBlock;
using Gridwise.Puzzles.PictureCross;
using Gridwise.Puzzles.PicturePath;
using Gridwise.Puzzles.PictureSweep;
using Gridwise.Puzzles.QuoteSlide;
using Gridwise.Puzzles.Sudoku;
using Gridwise.Puzzles.WordGuess;
using Gridwise.Puzzles.WordSearch;
using Gridwise.Puzzles.WordSlide;

namespace Gridwise.Content;

/// <summary>The kinds of puzzle that can be played. To add a game, add it to this list.</summary>
public static class PuzzleKinds
{
    /// <summary>
    /// The types of a game added here also need entries in PuzzleDataManager.Kinds: Import returns
    /// false when either the game or its content table is missing.
    /// </summary>
    public static IReadOnlyList<GameKind> All { get; } =
    [
        new SudokuKind(),
        new FutoshikiKind(),
        new CrossSumKind(),
        new KakuroKind(),
        new NoughtsKind(),
        new PictureCrossKind(),
        new PictureSweepKind(),
        new WordGuessKind(),
        new PictureBlockKind(),
        new PicturePathKind(),
        new CrosswordKind(),
        new CodewordKind(),
        new CrossOutKind(),
        new QuoteSlideKind(),
        new WordSlideKind(),
        new WordSearchKind(),
        new LinkWordsKind(),
        new WordSnakeKind(),
        new OneClueKind(),
        new BridgesKind(),
        new ArmadaKind(),
        new ChargeUpKind(),
        new CircuitKind(),
    ];

    /// <summary>
    /// This has to stand below All, since static initializers run from top to bottom and this one
    /// reads it. A game is entered once for each of its types. A type claimed twice makes
    /// ToDictionary throw, and then the class can't be used at all.
    /// </summary>
    private static readonly Dictionary<PuzzleType, GameKind> ByType = All.SelectMany(kind => kind.Types.Select(type => (type, kind)))
        .ToDictionary(entry => entry.type, entry => entry.kind);

    public static IEnumerable<PuzzleType> Playable => ByType.Keys;

    /// <summary>
    /// Null for a type that no game in the list claims.
    /// </summary>
    public static GameKind? Find(PuzzleType type) => ByType.GetValueOrDefault(type);

    /// <summary>The kind under which a puzzle counts in analytics and help. Coloured pictures count separately.</summary>
    public static PuzzleType MeasuredAs(PuzzleType type, int subType) => type == PuzzleType.PictureCross && subType >= 3 ? PuzzleType.PictureCrossColor : type;
}
