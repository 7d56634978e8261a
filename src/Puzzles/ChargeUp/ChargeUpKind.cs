/*
 * Connects the car park puzzle to the rest of the program: it loads models from content rows,
 * builds the screen and the miniature, and supplies samples and help boards. The samples start
 * from a printed puzzle and bring it into a state through the model's own methods. BuildHelp
 * instead makes a small puzzle from words and paints it with a CampsiteBoard, without a game
 * behind it.
 */
using Gridwise.Rules.ChargeUp;

namespace Gridwise.Puzzles.ChargeUp;

/// <summary>The game of cars and chargers.</summary>
public sealed class ChargeUpKind : GameKind<PuzzleData_ChargeUp>
{
    public override IReadOnlyList<PuzzleType> Types => [PuzzleType.ChargeUp];

    public override IEnumerable<Sample<PuzzleData_ChargeUp>> Samples =>
        [
            new("Charge up", PuzzleType.ChargeUp, () => UnderWay(Printed(PuzzleType.ChargeUp, 11, PuzzleDifficulty.Medium), 18)),
            new(
                "Charge up with errors",
                PuzzleType.ChargeUp,
                () => Mistaken(Printed(PuzzleType.ChargeUp, 14, PuzzleDifficulty.Easy)),
                static game => game.HandlePopupButton_Continue(PopupController.WhichPopup.PuzzleErrors)
            ),
            new("Charge up solved", PuzzleType.ChargeUp, () => Printed(PuzzleType.ChargeUp, 8), static game => game._Solve(false)),
        ];

    public override bool BuildHelp(Node board, IReadOnlyList<string[]> rows)
    {
        // Signs are "car", "charger" or floor, with a leading "+" for a highlight. The rows must
        // have equal lengths and no empty sign, as cells are found by index and the first
        // character is read.
        var signs = rows.SelectMany(static row => row).ToArray();
        // A bare "." is floor in this solution but is shown blank below. A blank cell in the model
        // would keep a charger beside it from looking for its car.
        var types = signs
            .Select(static sign =>
                sign.TrimStart('+') switch
                {
                    "car" => CellType.Car,
                    "charger" => CellType.Charger,
                    _ => CellType.Floor,
                }
            )
            .ToArray();
        var (columns, solved) = (rows[0].Length, new PuzzleData_ChargeUp());
        solved.Create(columns, rows.Count, ChargeUpContent.Write(types), null, (int)PuzzleDifficulty.Hard);
        var cells = signs.Select(static sign => new CampsiteCell { Highlighted = sign[0] == '+' }).ToArray();
        for (var cell = 0; cell < cells.Length; cell++)
        {
            var (x, y) = (cell % columns, cell / columns);
            cells[cell].Link(x, y);
            cells[cell].Refresh(signs[cell] == "." ? CellType.Blank : types[cell], solved.GetConnectedDirection(x, y), false);
        }
        board.Add<CampsiteBoard>().Show(cells, columns, rows.Count);
        return true;
    }

    /// <summary>
    /// False if the size is out of range or the data is missing or too short.
    /// </summary>
    protected override bool Read(PuzzleData_ChargeUp model, PuzzleType type, ContentRow row, byte[]? save, int completion) =>
        model.Create(row.Int("Width"), row.Int("Height"), row.Bytes("Data"), save, completion);

    protected override GameScreen<PuzzleData_ChargeUp> BuildScreen(Node games) => ChargeUpScene.Build(games);

    protected override GameView<PuzzleData_ChargeUp> BuildMiniature(Node games) => ChargeUpScene.BuildMiniature(games);

    /// <summary>Plays this many steps, chosen by the game's helper.</summary>
    private static PuzzleData_ChargeUp UnderWay(PuzzleData_ChargeUp model, int steps)
    {
        // Ends early when the helper finds no further step. Bytes other than floor and car are
        // skipped.
        for (; steps > 0 && model.SuggestMove() is { } hint; steps--)
        for (var cell = 0; cell < hint.Length; cell++)
            if (hint[cell] is (byte)CellType.Floor or (byte)CellType.Car)
                model.SetPlayerCell(cell % model.Width, cell / model.Width, (CellType)hint[cell]);
        return model;
    }

    /// <summary>Fills two whole rows with cars.</summary>
    private static PuzzleData_ChargeUp Mistaken(PuzzleData_ChargeUp model)
    {
        // Fills the rows with index 4 and 5: at a width of 10, cell 9 goes to row 4 and cell 10 to
        // row 5. Cells below a smaller board count as locked and are ignored.
        for (var cell = 0; cell < 2 * model.Width; cell++)
            model.SetPlayerCell(cell % model.Width, 4 + cell / model.Width, CellType.Car);
        return model;
    }
}
