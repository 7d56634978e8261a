/*
 * Connects the puzzle type to the rest of the program: it loads a model from a content row, has
 * ArmadaScene build the screen and the miniature, and supplies samples and help boards. Samples
 * change a loaded model through SetPlayerCell or act on the running game, while help boards skip
 * the model and fill ArmadaCells directly from signs.
 */
using Gridwise.Rules.Armada;

namespace Gridwise.Puzzles.Armada;

public sealed class ArmadaKind : GameKind<PuzzleData_Armada>
{
    public override IReadOnlyList<PuzzleType> Types => [PuzzleType.Armada];

    public override IEnumerable<Sample<PuzzleData_Armada>> Samples =>
        [
            new("Armada", PuzzleType.Armada, () => UnderWay(Printed(PuzzleType.Armada, 10, PuzzleDifficulty.Medium), 14)),
            new(
                "Armada with errors",
                PuzzleType.Armada,
                () => Mistaken(Printed(PuzzleType.Armada, 8)),
                static game => game.HandlePopupButton_Continue(PopupController.WhichPopup.PuzzleErrors)
            ),
            new("Armada solved", PuzzleType.Armada, () => Printed(PuzzleType.Armada, 10), static game => game._Solve(false)),
        ];

    /// <summary>The signs are O for a boat of length 1, L, R, T and B for the ends of a boat, M for its middle, and ~ for water.</summary>
    public override bool BuildHelp(Node board, IReadOnlyList<string[]> rows)
    {
        // The signs are joined row by row, so each row needs as many as the first one, which sets
        // the width. A sign must not be an empty string, because its first character is read for
        // the highlight.
        var signs = rows.SelectMany(static row => row).ToArray();
        var cells = signs.Select(static sign => new ArmadaCell { Highlighted = sign[0] == '+' }).ToArray();
        for (var cell = 0; cell < cells.Length; cell++)
        {
            // A leading plus just highlights: "+~" is highlighted water, and a sign not listed
            // here gives an open cell.
            var state = signs[cell].TrimStart('+') switch
            {
                "O" => aCellState.Buoy_Single,
                "L" => aCellState.Boat_Left,
                "M" => aCellState.Boat_MiddleH,
                "R" => aCellState.Boat_Right,
                "T" => aCellState.Boat_Top,
                "B" => aCellState.Boat_Bottom,
                "~" => aCellState.Water,
                _ => aCellState.Blank,
            };
            // Cells without highlight count as locked, so their boats appear in the printed grey
            // and highlighted ones in the player's ink colour.
            cells[cell].Refresh(state, !cells[cell].Highlighted, false);
        }
        board.Add<ArmadaBoard>().Show(cells, rows[0].Length, rows.Count);
        return true;
    }

    /// <summary>
    /// Create parses the data before it assigns anything, so a false result leaves the model as it
    /// was.
    /// </summary>
    protected override bool Read(PuzzleData_Armada model, PuzzleType type, ContentRow row, byte[]? save, int completion) =>
        model.Create(row.Int("Width"), row.Int("Height"), row.Bytes("Data"), save, completion);

    protected override GameScreen<PuzzleData_Armada> BuildScreen(Node games) => ArmadaScene.Build(games);

    protected override GameView<PuzzleData_Armada> BuildMiniature(Node games) => ArmadaScene.BuildMiniature(games);

    /// <summary>Plays this many steps, chosen by the game's helper.</summary>
    private static PuzzleData_Armada UnderWay(PuzzleData_Armada model, int steps)
    {
        // The hint is searched anew each time, as it depends on the marks made so far. One step
        // may mark several cells, and the loop ends early when no hint is left.
        for (; steps > 0 && ArmadaHint.Find(model.Chart) is { } hint; steps--)
            foreach (var cell in hint.Cells)
                model.SetPlayerCell(cell, hint.Boat);
        return model;
    }

    /// <summary>Marks all cells of two rows wrongly.</summary>
    private static PuzzleData_Armada Mistaken(PuzzleData_Armada model)
    {
        for (var cell = 0; cell < 2 * model.Width; cell++)
            model.SetPlayerCell(cell, !model.Sea.IsBoat(cell));
        return model;
    }
}
