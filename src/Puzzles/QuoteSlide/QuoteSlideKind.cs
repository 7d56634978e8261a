using Gridwise.Puzzles.Slides;
using Gridwise.Rules.Slides;

namespace Gridwise.Puzzles.QuoteSlide;

public sealed class QuoteSlideKind : GameKind<PuzzleData_QuoteSlide>
{
    public override IReadOnlyList<PuzzleType> Types => [PuzzleType.QuoteSlide];

    public override IEnumerable<Sample<PuzzleData_QuoteSlide>> Samples =>
        [
            new(
                "Quote slide",
                PuzzleType.QuoteSlide,
                () => Printed(PuzzleType.QuoteSlide, QuoteSlideContent.Columns, PuzzleDifficulty.Medium).Begun(3),
                static game => ((QuoteSlideGame)game).Clicked_Cell(16)
            ),
            new(
                "Quote slide with errors",
                PuzzleType.QuoteSlide,
                () => Printed(PuzzleType.QuoteSlide, QuoteSlideContent.Columns, PuzzleDifficulty.Easy, 3).Mixed(),
                static game => game.HandlePopupButton_Continue(PopupController.WhichPopup.PuzzleErrors)
            ),
        ];

    protected override bool Read(PuzzleData_QuoteSlide model, PuzzleType type, ContentRow row, byte[]? save, int completion) =>
        model.Create(row.Int("Width"), row.Int("Height"), row.Text("Grid"), save, completion);

    protected override GameScreen<PuzzleData_QuoteSlide> BuildScreen(Node games) => QuoteSlideScene.Build(games);

    protected override GameView<PuzzleData_QuoteSlide> BuildMiniature(Node games) => QuoteSlideScene.BuildMiniature(games);

    /// <summary>First the letters above the grid, starting with the lowest row, then the quotation.</summary>
    public override bool BuildHelp(Node board, IReadOnlyList<string[]> rows)
    {
        var model = new PuzzleData_QuoteSlide();
        if (!model.Create(rows[0].Length, rows.Count / 2, '\n' + SlideDesk.ReadHelp(rows), null, 0))
            return false;
        SlideDesk.ShowHelp(board, new QuoteSlideBoard { Miniature = true }, model, rows.Skip(rows.Count / 2).SelectMany(static row => row));
        return true;
    }
}
