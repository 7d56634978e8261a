using Gridwise.Games.Armada;
using Gridwise.Games.Bridges;
using Gridwise.Games.ChargeUp;
using Gridwise.Games.Circuit;
using Gridwise.Games.Codeword;
using Gridwise.Games.CrossOut;
using Gridwise.Games.CrossSum;
using Gridwise.Games.Crossword;
using Gridwise.Games.Futoshiki;
using Gridwise.Games.Kakuro;
using Gridwise.Games.LinkWords;
using Gridwise.Games.NoughtsCrosses;
using Gridwise.Games.OneClue;
using Gridwise.Games.PictureBlock;
using Gridwise.Games.PictureCross;
using Gridwise.Games.PicturePath;
using Gridwise.Games.PictureSweep;
using Gridwise.Games.QuoteSlide;
using Gridwise.Games.Sudoku;
using Gridwise.Games.WordGuess;
using Gridwise.Games.WordSearch;
using Gridwise.Games.WordSlide;

namespace Gridwise.Content;

/// <summary>The kinds of puzzle that can be played. A new game adds its line.</summary>
public static class PuzzleKinds
{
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

    private static readonly Dictionary<PuzzleType, GameKind> ByType = All.SelectMany(kind => kind.Types.Select(type => (type, kind))).ToDictionary(entry => entry.type, entry => entry.kind);

    public static IEnumerable<PuzzleType> Playable => ByType.Keys;

    public static GameKind? Find(PuzzleType type) => ByType.GetValueOrDefault(type);

    /// <summary>The kind that a puzzle is measured and explained as: colored pictures are one of their own.</summary>
    public static PuzzleType MeasuredAs(PuzzleType type, int subType) => type == PuzzleType.PictureCross && subType >= 3 ? PuzzleType.PictureCrossColor : type;
}
