using Gridwise.Rules.PictureSweep;

namespace Gridwise.Puzzles.PictureSweep;

public sealed class PictureSweepKind : GameKind<PuzzleData_PictureSweep>
{
    public override IReadOnlyList<PuzzleType> Types => [PuzzleType.PictureSweep];

    public override IEnumerable<Sample<PuzzleData_PictureSweep>> Samples =>
        [
            new("Picture sweep", PuzzleType.PictureSweep, () => Begun(15), static game => ((PictureSweepGame)game).Clicked_CheckForErrors()),
            new("Picture sweep large", PuzzleType.PictureSweep, () => Begun(20), static game => ((PictureSweepGame)game).autoCompleteButton!.Clicked()),
            new("Picture sweep wrong", PuzzleType.PictureSweep, Wrong, static game =>
                ((PictureSweepGame)game).HandlePopupButton_Continue(PopupController.WhichPopup.PuzzleErrors)
            ),
            new("Picture sweep solved", PuzzleType.PictureSweep, Solved),
        ];

    protected override bool Read(PuzzleData_PictureSweep model, PuzzleType type, ContentRow row, byte[]? save, int completion) =>
        model.Create(row.Text("Title"), row.Int("Width"), row.Int("Height"), row.Bytes("Grid"), save, row.Bytes("Color"), completion);

    protected override GameScreen<PuzzleData_PictureSweep> BuildScreen(Node games) => PictureSweepScene.Build(games);

    protected override GameView<PuzzleData_PictureSweep> BuildMiniature(Node games) => PictureSweepScene.BuildMiniature(games);

    /// <summary>Cells are filled with # and crossed with x. These marks are confirmed, or with a plus, the player's own. A number can follow.</summary>
    public override bool BuildHelp(Node board, IReadOnlyList<string[]> rows)
    {
        board.Add<PictureSweepBoard>().Show([.. rows.SelectMany(static row => row).Select(Square)], rows[0].Length, rows.Count);
        return true;

        static PictureSweepPixel Square(string sign)
        {
            var square = new PictureSweepPixel();
            square.Link(int.TryParse(sign.AsSpan(sign.LastIndexOfAny(['#', 'x', '.']) + 1), out var number) ? number : 0, default);
            square.Restore(
                (sign[0] == '+', sign.Contains('#'), sign.Contains('x')) switch
                {
                    (true, true, _) => pixelstate.filled,
                    (false, true, _) => pixelstate.permfilled,
                    (true, _, true) => pixelstate.crossed,
                    (false, _, true) => pixelstate.permcrossed,
                    _ => pixelstate.blank,
                }
            );
            square.ShowNumber(true, false);
            return square;
        }
    }

    /// <summary>A started puzzle with the lower half marked.</summary>
    private PuzzleData_PictureSweep Begun(int side)
    {
        var model = Printed(PuzzleType.PictureSweep, side, PuzzleDifficulty.Medium);
        model.PerformDifficultyReveal();
        for (var cell = side * side / 2; cell < side * side; cell++)
            if (!model.IsPermanent(cell))
                model.StorePlayerPixel(cell, model.solution_IsCellFilled(cell) ? pixelstate.filled : pixelstate.crossed);
        return model;
    }

    private PuzzleData_PictureSweep Wrong()
    {
        var model = Begun(10);
        for (var cell = 50; cell < 100; cell += 7)
            if (!model.IsPermanent(cell))
                model.StorePlayerPixel(cell, model.solution_IsCellFilled(cell) ? pixelstate.crossed : pixelstate.filled);
        return model;
    }

    private PuzzleData_PictureSweep Solved()
    {
        var model = Begun(15);
        model.ForceCompleted();
        return model;
    }
}
