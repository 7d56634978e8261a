/*
 * Ties Futoshiki to the shared game framework: it names the puzzle type, loads a puzzle from a
 * content row and leaves screen and miniature to FutoshikiScene.
 */
using Gridwise.Games.Digits;

namespace Gridwise.Games.Futoshiki;

/// <summary>Futoshiki.</summary>
public sealed class FutoshikiKind : GameKind<PuzzleData_Futoshiki>
{
    public override IReadOnlyList<PuzzleType> Types => [PuzzleType.Futoshiki];

    /// <summary>
    /// The casts hold because FutoshikiScene builds its views with a FutoshikiGame. Each clicked
    /// cell must exist on its board: 24 is the middle of the 49 cells of a side of 7.
    /// </summary>
    public override IEnumerable<Sample<PuzzleData_Futoshiki>> Samples =>
    [
        new("Futoshiki", PuzzleType.Futoshiki, () => Begun(6), static game => ((FutoshikiGame)game).Clicked_Cell(11)),
        new("Small Futoshiki", PuzzleType.Futoshiki, () => Begun(4), static game => ((FutoshikiGame)game).Clicked_Cell(5)),
        new("Large Futoshiki", PuzzleType.Futoshiki, () => Begun(7), static game => ((FutoshikiGame)game).Clicked_Cell(24)),
    ];

    /// <summary>
    /// The row needs "Size" and "Grid"; the result is whatever Create reports.
    /// </summary>
    protected override bool Read(PuzzleData_Futoshiki model, PuzzleType type, ContentRow row, byte[]? save, int completion) =>
        model.Create(row.Int("Size"), row.Bytes("Grid"), save, completion);

    protected override GameScreen<PuzzleData_Futoshiki> BuildScreen(Node games) => FutoshikiScene.Build(games);

    protected override GameView<PuzzleData_Futoshiki> BuildMiniature(Node games) => FutoshikiScene.BuildMiniature(games);

    private PuzzleData_Futoshiki Begun(int side) => Printed(PuzzleType.Futoshiki, side, PuzzleDifficulty.Medium).Begun(2);
}
