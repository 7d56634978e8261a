namespace Gridwise.Puzzles.PictureCross;

/// <summary>The game of picture cross, with one or several colours.</summary>
public sealed class PictureCrossKind : GameKind<PuzzleData_PictureCross>
{
    public override IReadOnlyList<PuzzleType> Types => [PuzzleType.PictureCross];

    public override IEnumerable<Sample<PuzzleData_PictureCross>> Samples =>
        [
            new("Picture cross", PuzzleType.PictureCross, PictureCrossSamples.Colored),
            new("Picture cross hint", PuzzleType.PictureCross, PictureCrossSamples.Colored, static game => ((PictureCrossGame)game).Clicked_HelpMe()),
            new("Picture cross crosshair", PuzzleType.PictureCross, PictureCrossSamples.InInk, static game =>
                ((PictureCrossGame)game).Clicked_TogglePlotting()
            ),
            new("Picture cross in ink", PuzzleType.PictureCross, PictureCrossSamples.InInk),
            new("Picture cross solved", PuzzleType.PictureCross, PictureCrossSamples.Solved),
        ];

    protected override bool Read(PuzzleData_PictureCross model, PuzzleType type, ContentRow row, byte[]? save, int completion) =>
        model.Create(
            row.Text("Title"),
            row.Int("Width"),
            row.Int("Height"),
            row.Bytes("Pixels"),
            row.Int("ColorPuzzle") != 0,
            save,
            row.Bytes("Color"),
            completion
        );

    protected override GameScreen<PuzzleData_PictureCross> BuildScreen(Node games) => PictureCrossScene.Build(games);

    protected override GameView<PuzzleData_PictureCross> BuildMiniature(Node games) => PictureCrossScene.BuildMiniature(games);
}
