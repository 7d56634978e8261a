using Gridwise.Puzzles.Slides;
using Gridwise.Rules.Slides;

namespace Gridwise.Puzzles.WordSlide;

public sealed class WordSlideKind : GameKind<PuzzleData_WordSlide>
{
    public override IReadOnlyList<PuzzleType> Types => [PuzzleType.WordSlide];

    public override IEnumerable<Sample<PuzzleData_WordSlide>> Samples =>
        [
            new(
                "Word slide",
                PuzzleType.WordSlide,
                () => Printed(PuzzleType.WordSlide, WordSlideContent.Side, PuzzleDifficulty.Medium).Begun(3),
                static game => ((WordSlideGame)game).Clicked_SideLetter(9)
            ),
            new(
                "Word slide with errors",
                PuzzleType.WordSlide,
                () => Printed(PuzzleType.WordSlide, WordSlideContent.Side, PuzzleDifficulty.Easy, 3).Mixed(),
                static game => game.HandlePopupButton_Continue(PopupController.WhichPopup.PuzzleErrors)
            ),
        ];

    protected override bool Read(PuzzleData_WordSlide model, PuzzleType type, ContentRow row, byte[]? save, int completion) =>
        model.Create(row.Int("Size"), row.Text("Grid"), save, completion);

    protected override GameScreen<PuzzleData_WordSlide> BuildScreen(Node games) => WordSlideScene.Build(games);

    protected override GameView<PuzzleData_WordSlide> BuildMiniature(Node games) => WordSlideScene.BuildMiniature(games);

    /// <summary>The grid, surrounded by the letters to slide. Lower-case letters are for rows.</summary>
    public override bool BuildHelp(Node board, IReadOnlyList<string[]> rows)
    {
        var model = new PuzzleData_WordSlide();
        if (!model.Create(WordSlideContent.Side, SlideDesk.ReadHelp(rows), null, 0))
            return false;
        SlideDesk.ShowHelp(board, new WordSlideBoard { Miniature = true }, model, rows.Skip(1).SkipLast(1).SelectMany(static row => row[1..^1]));
        return true;
    }
}
