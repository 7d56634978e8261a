using static Gridwise.Puzzles.CrossOut.PuzzleData_CrossOut.Cell;

namespace Gridwise.Puzzles.CrossOut;

public sealed class CrossOutKind : GameKind<PuzzleData_CrossOut>
{
    public override IReadOnlyList<PuzzleType> Types => [PuzzleType.CrossOut];

    public override IEnumerable<Sample<PuzzleData_CrossOut>> Samples => [new("Cross out", PuzzleType.CrossOut, Begun)];

    /// <summary>A capital letter is selected.</summary>
    public override bool BuildHelp(Node board, IReadOnlyList<string[]> rows)
    {
        var grid = board.Add(new CrossOutBoard { Miniature = true });
        grid.ShowGrid(
            [
                .. rows.SelectMany(static row => row)
                    .Select(static sign =>
                    {
                        var letters = sign.TrimStart('+');
                        if (letters.Length < 2)
                            return new CrossOutUICell(null);
                        var cell = new CrossOutUICell(
                            new(letters)
                            {
                                UserSelection =
                                    char.IsUpper(letters[0]) ? uState.A_Selected
                                    : char.IsUpper(letters[1]) ? uState.B_Selected
                                    : uState.Not_Selected,
                            }
                        );
                        cell.UpdateVisuals(false, false);
                        return cell;
                    }),
            ],
            rows[0].Length,
            rows.Count
        );
        return true;
    }

    protected override bool Read(PuzzleData_CrossOut model, PuzzleType type, ContentRow row, byte[]? save, int completion) =>
        model.Create(row.Int("Width"), row.Int("Height"), row.Bytes("Data"), save, completion);

    protected override GameScreen<PuzzleData_CrossOut> BuildScreen(Node games) => CrossOutScene.Build(games);

    protected override GameView<PuzzleData_CrossOut> BuildMiniature(Node games) => CrossOutScene.BuildMiniature(games);

    /// <summary>A started puzzle, with the letters revealed by its difficulty, and the upper rows solved.</summary>
    private PuzzleData_CrossOut Begun()
    {
        var model = Printed(PuzzleType.CrossOut, 7, PuzzleDifficulty.Medium);
        model.Restart();
        model.PerformDifficultyReveal();
        for (var cell = 0; cell < 3 * model.Width; cell++)
            if (model.Grid[cell] is { Locked: false } letters)
                model.Keep(cell, letters.solutionIsA ? uState.A_Selected : uState.B_Selected);
        return model;
    }
}
