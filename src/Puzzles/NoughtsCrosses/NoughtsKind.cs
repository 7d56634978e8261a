namespace Gridwise.Puzzles.NoughtsCrosses;

public sealed class NoughtsKind : GameKind<PuzzleData_NoughtX>
{
    public override IReadOnlyList<PuzzleType> Types => [PuzzleType.NoughtsCrosses];

    public override IEnumerable<Sample<PuzzleData_NoughtX>> Samples =>
        [new("Noughts and crosses", PuzzleType.NoughtsCrosses, NoughtsSamples.NoughtsCrosses, static game => ((NoughtXGame)game).Begin_Touch_Cell(21))];

    protected override bool Read(PuzzleData_NoughtX model, PuzzleType type, ContentRow row, byte[]? save, int completion) =>
        model.Create(row.Int("Size"), row.Bytes("Grid"), save, completion);

    protected override GameScreen<PuzzleData_NoughtX> BuildScreen(Node games) => NoughtsScene.Build(games);

    protected override GameView<PuzzleData_NoughtX> BuildMiniature(Node games) => NoughtsScene.BuildMiniature(games);
}
