using Gridwise.Puzzles.Pictures;

namespace Gridwise.Puzzles.PicturePath;

public sealed class PicturePathKind : GameKind<PuzzleData_PicturePath>
{
    public override IReadOnlyList<PuzzleType> Types => [PuzzleType.PicturePath];

    public override IEnumerable<Sample<PuzzleData_PicturePath>> Samples =>
        [
            new("Picture path", PuzzleType.PicturePath, () => Begun(15), static game => ((PicturePathGame)game).Clicked_HelpMe()),
            new("Picture path large", PuzzleType.PicturePath, () => Begun(20)),
            new("Picture path solved", PuzzleType.PicturePath, Solved),
        ];

    protected override bool Read(PuzzleData_PicturePath model, PuzzleType type, ContentRow row, byte[]? save, int completion) =>
        model.Create(row.Text("Title"), row.Int("Width"), row.Int("Height"), row.Bytes("Puzzle"), save, completion);

    protected override GameScreen<PuzzleData_PicturePath> BuildScreen(Node games) => PicturePathScene.Build(games);

    protected override GameView<PuzzleData_PicturePath> BuildMiniature(Node games) => PicturePathScene.BuildMiniature(games);

    /// <summary>The letter before a number is its colour. Cells with a plus belong to a finished path of that colour.</summary>
    public override bool BuildHelp(Node board, IReadOnlyList<string[]> rows)
    {
        var columns = rows[0].Length;
        var signs = rows.SelectMany(static row => row).ToArray();
        var cells = Array.ConvertAll(signs, static sign =>
        {
            var cell = new PicturePath_Cell();
            cell.Setup(
                int.TryParse(sign.AsSpan(sign.LastIndexOfAny(['+', '.', .. "RBGY"]) + 1), out var number) ? number : 0,
                PictureColors.OfLetter(sign.TrimStart('+')[0])
            );
            return cell;
        });
        for (var cell = 0; cell < cells.Length; cell++)
        {
            if (signs[cell][0] != '+')
                continue;
            cells[cell]
                .FillIt(
                    cells[cell].PlayColor,
                    (
                        cell % columns > 0 && Goes(cell, cell - 1),
                        Goes(cell, cell - columns),
                        cell % columns < columns - 1 && Goes(cell, cell + 1),
                        Goes(cell, cell + columns)
                    )
                );
        }
        board.Add<PicturePathBoard>().Show(cells, columns, rows.Count);
        return true;

        bool Goes(int cell, int near) => near >= 0 && near < signs.Length && signs[near].StartsWith(signs[cell][..2], StringComparison.Ordinal);
    }

    /// <summary>A started puzzle, with finished paths in the upper half and unfinished ones below.</summary>
    private PuzzleData_PicturePath Begun(int side)
    {
        var model = Printed(PuzzleType.PicturePath, side, PuzzleDifficulty.Medium, seed: 5);
        model.PerformDifficultyReveal();
        for (var cell = 0; cell < side * side; cell++)
        {
            if (model.GetCellData(cell) is not { Number: > 3, Position: 1 } end)
                continue;
            if (cell < side * side / 3)
                model.StoreActivePath(model.PathOf(end.Path));
            else if (cell % 5 == 0)
                model.StoreIncompletePath(model.PathOf(end.Path)[..3]);
        }
        return model;
    }

    private PuzzleData_PicturePath Solved()
    {
        var model = Begun(15);
        model.ForceCompleted();
        return model;
    }
}
