using Gridwise.Puzzles.Letters;

namespace Gridwise.Puzzles.Crossword;

/// <summary>The crosswords in all sizes, including the diamond-shaped one.</summary>
public sealed class CrosswordKind : GameKind<PuzzleData_Crossword>
{
    public override IReadOnlyList<PuzzleType> Types => [PuzzleType.Crossword, PuzzleType.Crossword_Challenger, PuzzleType.Crossword_Diamond];

    public override IEnumerable<Sample<PuzzleData_Crossword>> Samples =>
        [
            new("Crossword", PuzzleType.Crossword, () => Printed(PuzzleType.Crossword, 11), Begin(0)),
            new("Challenger", PuzzleType.Crossword_Challenger, () => Begun(PuzzleType.Crossword_Challenger, 13, PuzzleDifficulty.Medium), Begin(3 * 13 + 1)),
            new("Diamond", PuzzleType.Crossword_Diamond, () => Begun(PuzzleType.Crossword_Diamond, 9, PuzzleDifficulty.Easy), Begin(7 * 9 + 3)),
        ];

    public override bool BuildHelp(Node board, IReadOnlyList<string[]> rows)
    {
        CrosswordBoard.BuildHelp(board, rows);
        return true;
    }

    protected override bool Read(PuzzleData_Crossword model, PuzzleType type, ContentRow row, byte[]? save, int completion) =>
        model.Create(row.Int("Width"), row.Int("Height"), row.Bytes("Grid"), row.Bytes("Solution"), row.Text("Across"), row.Text("Down"), save, completion);

    protected override GameScreen<PuzzleData_Crossword> BuildScreen(Node games) => CrosswordScene.Build(games);

    protected override GameView<PuzzleData_Crossword> BuildMiniature(Node games) => CrosswordScene.BuildMiniature(games);

    /// <summary>A started puzzle, with the letters revealed by its difficulty, and every third word found.</summary>
    private PuzzleData_Crossword Begun(PuzzleType type, int side, PuzzleDifficulty difficulty)
    {
        var model = Printed(type, side, difficulty);
        model.Restart();
        model.PerformDifficultyReveal();
        foreach (var (place, word) in model.Words.Index())
            if (place % 3 == 0)
                model.SetFound(word);
        return model;
    }

    /// <summary>Selects a word and enters some letters.</summary>
    private static Action<GameView<PuzzleData_Crossword>> Begin(int cell) =>
        view =>
        {
            var game = (CrosswordGame)view;
            game.Clicked_GridLetter(cell);
            for (var key = 0; key < 3; key++)
                game.Keys[key].Button.Press();
        };
}
