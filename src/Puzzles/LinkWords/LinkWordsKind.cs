using Gridwise.Rules.LinkWords;

namespace Gridwise.Puzzles.LinkWords;

public sealed class LinkWordsKind : GameKind<PuzzleData_LinkWords>
{
    public override IReadOnlyList<PuzzleType> Types => [PuzzleType.LinkWords];

    public override IEnumerable<Sample<PuzzleData_LinkWords>> Samples =>
        [
            new("Link words", PuzzleType.LinkWords, () => Begun(3), static game => ((LinkWordsGame)game).ChooseNext()),
            new("Link words with errors", PuzzleType.LinkWords, Mixed, static game => game.HandlePopupButton_Continue(PopupController.WhichPopup.PuzzleErrors)),
        ];

    protected override bool Read(PuzzleData_LinkWords model, PuzzleType type, ContentRow row, byte[]? save, int completion) =>
        model.Create(row.Text("Title"), row.Int("Width"), row.Int("Height"), row.Text("Grid"), save, completion);

    protected override GameScreen<PuzzleData_LinkWords> BuildScreen(Node games) => LinkWordsScene.Build(games);

    protected override GameView<PuzzleData_LinkWords> BuildMiniature(Node games) => LinkWordsScene.BuildMiniature(games);

    /// <summary>Lower-case letters are given, and capitals have to be found. Those with a plus have been found.</summary>
    public override bool BuildHelp(Node board, IReadOnlyList<string[]> rows)
    {
        var model = new PuzzleData_LinkWords();
        var cells = string.Concat(rows.SelectMany(static row => row).Select(static sign => sign == "#" ? LinkWordsContent.NoSquare : sign[^1]));
        if (
            !model.Create(
                "",
                rows[0].Length,
                rows.Count,
                LinkWordsContent.Write(cells, rows[0].Length, string.Concat(cells.Where(char.IsAsciiLetterUpper)), []),
                null,
                0
            )
        )
            return false;
        foreach (var (cell, sign) in rows.SelectMany(static row => row).Index())
            if (sign[0] == '+')
                model.SetPlayer(cell, sign[^1]);
        var grid = board.Add(new LinkWordsBoard { Miniature = true });
        grid.Lay(model);
        grid.ShowLetters(model, false);
        return true;
    }

    /// <summary>A started puzzle with every n-th word found.</summary>
    private PuzzleData_LinkWords Begun(int every)
    {
        var model = Printed(PuzzleType.LinkWords, 9);
        foreach (var (place, word) in model.Words.Index())
        {
            foreach (var cell in word.Cells)
                if (place % every == 0 && model.IsBlank(cell))
                    model.SetPlayer(cell, model.GetSolution(cell));
        }
        return model;
    }

    /// <summary>A full board on which two letters are swapped.</summary>
    private PuzzleData_LinkWords Mixed()
    {
        var model = Begun(1);
        var cells = Enumerable.Range(0, model.Width * model.Height).Where(cell => model.IsSquare(cell) && !model.IsLocked(cell)).ToArray();
        var (first, last) = (model.GetCell(cells[0]), model.GetCell(cells[^1]));
        model.SetPlayer(cells[0], last);
        model.SetPlayer(cells[^1], first);
        return model;
    }
}
