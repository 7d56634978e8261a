using Gridwise.Puzzles.Letters;

namespace Gridwise.Puzzles.OneClue;

/// <summary>The crossword whose only clue is a picture.</summary>
public sealed class OneClueKind : GameKind<PuzzleData_OneClue>
{
    public override IReadOnlyList<PuzzleType> Types => [PuzzleType.OneClue];

    public override IEnumerable<Sample<PuzzleData_OneClue>> Samples =>
        [
            new("One clue", PuzzleType.OneClue, () => Begun(PuzzleDifficulty.Hard), Write),
            new("One clue, medium", PuzzleType.OneClue, () => Begun(PuzzleDifficulty.Medium, 5)),
        ];

    public override bool BuildHelp(Node board, IReadOnlyList<string[]> rows)
    {
        CrosswordBoard.BuildHelp(board, rows, hasBlocks: false);
        return true;
    }

    protected override bool Read(PuzzleData_OneClue model, PuzzleType type, ContentRow row, byte[]? save, int completion) =>
        model.Create(row.Bytes("Image"), row.Bytes("Grid"), save, completion);

    protected override GameScreen<PuzzleData_OneClue> BuildScreen(Node games) => OneClueScene.Build(games);

    protected override GameView<PuzzleData_OneClue> BuildMiniature(Node games) => OneClueScene.BuildMiniature(games);

    /// <summary>A started puzzle, with the letters revealed by its difficulty, and every third answer found.</summary>
    private PuzzleData_OneClue Begun(PuzzleDifficulty difficulty, int seed = 1)
    {
        var model = Printed(PuzzleType.OneClue, 11, difficulty, seed);
        model.Restart();
        model.PerformDifficultyReveal();
        foreach (var (place, word) in model.Words.Index())
            if (place % 3 == 0)
                model.SetFound(word);
        return model;
    }

    /// <summary>Selects an answer and enters two letters.</summary>
    private static void Write(GameView<PuzzleData_OneClue> view)
    {
        var game = (OneClueGame)view;
        game.ChooseNext();
        for (var key = 0; key < 2; key++)
            game.Keys[key].Button.Press();
    }
}
