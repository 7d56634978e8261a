using Gridwise.Puzzles.Pictures;
using Gridwise.Rules.PictureBlock;

namespace Gridwise.Puzzles.PictureBlock;

public sealed class PictureBlockKind : GameKind<PuzzleData_PictureBlock>
{
    public override IReadOnlyList<PuzzleType> Types => [PuzzleType.PictureBlock];

    public override IEnumerable<Sample<PuzzleData_PictureBlock>> Samples =>
        [
            new("Picture block", PuzzleType.PictureBlock, () => Begun(15), static game => ((PictureBlockGame)game).Clicked_HelpMe()),
            new("Picture block large", PuzzleType.PictureBlock, () => Begun(20)),
            new("Picture block wrong", PuzzleType.PictureBlock, Wrong, static game =>
                ((PictureBlockGame)game).HandlePopupButton_Continue(PopupController.WhichPopup.PuzzleErrors)
            ),
            new("Picture block solved", PuzzleType.PictureBlock, Solved),
        ];

    protected override bool Read(PuzzleData_PictureBlock model, PuzzleType type, ContentRow row, byte[]? save, int completion) =>
        model.Create(row.Text("Title"), row.Int("Width"), row.Int("Height"), row.Bytes("Data"), save, completion);

    protected override GameScreen<PuzzleData_PictureBlock> BuildScreen(Node games) => PictureBlockScene.Build(games);

    protected override GameView<PuzzleData_PictureBlock> BuildMiniature(Node games) => PictureBlockScene.BuildMiniature(games);

    /// <summary>Cells with the same letter form a rectangle, which contains one number.
    /// With a plus, the player has drawn it; otherwise, it is confirmed.</summary>
    public override bool BuildHelp(Node board, IReadOnlyList<string[]> rows)
    {
        var paper = board.Add<PictureBlockBoard>();
        var cells = new GridNumber[rows.Count * rows[0].Length];
        for (var cell = 0; cell < cells.Length; cell++)
        {
            var sign = rows[cell / rows[0].Length][cell % rows[0].Length].TrimStart('+');
            cells[cell] = new GridNumber();
            cells[cell].Setup(int.TryParse(sign.AsSpan(char.IsDigit(sign[0]) ? 0 : 1), out var number) ? number : 0, PictureColors.OfLetter(sign[0]));
        }
        paper.Show(cells, rows[0].Length, rows.Count);
        foreach (
            var block in Enumerable
                .Range(0, cells.Length)
                .GroupBy(cell => rows[cell / rows[0].Length][cell % rows[0].Length].TrimEnd([.. "0123456789"]))
                .Where(static block => block.Key is not ("" or "."))
        )
        {
            var anchor = block.First(cell => cells[cell].Number > 0);
            var drawn = new PlayerBlock(cells[anchor], anchor % rows[0].Length, anchor / rows[0].Length);
            drawn.Resize(
                new(
                    block.Min(cell => cell % rows[0].Length),
                    block.Min(cell => cell / rows[0].Length),
                    block.Max(cell => cell % rows[0].Length),
                    block.Max(cell => cell / rows[0].Length)
                ),
                false
            );
            if (block.Key[0] != '+')
                drawn.Reveal(false);
            paper.Blocks.Add(drawn);
        }
        return true;
    }

    /// <summary>A puzzle with some of its blocks drawn.</summary>
    private PuzzleData_PictureBlock Begun(int side)
    {
        var model = Printed(PuzzleType.PictureBlock, side, PuzzleDifficulty.Medium, seed: 3);
        model.PerformDifficultyReveal();
        foreach (var block in model.Blocks)
            if (!block.Completed && block.NumberY < side / 2)
                model.StoreBlock(block.ID, block.Area);
        return model;
    }

    private PuzzleData_PictureBlock Wrong()
    {
        var model = Begun(10);
        foreach (var drawn in model.DrawnBlocks.Where(static (_, place) => place % 3 == 0))
            drawn.Area = BlockArea.Of(model.GetBlock(drawn.ParentBlockID)!.NumberX, model.GetBlock(drawn.ParentBlockID)!.NumberY);
        return model;
    }

    private PuzzleData_PictureBlock Solved()
    {
        var model = Begun(15);
        model.ForceCompleted();
        return model;
    }
}
