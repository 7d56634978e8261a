using Gridwise.Puzzles.Letters;

namespace Gridwise.Puzzles.Codeword;

public sealed class CodewordKind : GameKind<PuzzleData_Codeword>
{
    public override IReadOnlyList<PuzzleType> Types => [PuzzleType.Codeword];

    public override IEnumerable<Sample<PuzzleData_Codeword>> Samples =>
        [new("Codeword", PuzzleType.Codeword, Begun, static game => ((CodewordGame)game).Clicked_Letter('E'))];

    public override bool BuildHelp(Node board, IReadOnlyList<string[]> rows)
    {
        CrosswordBoard.BuildHelp(board, rows);
        return true;
    }

    protected override bool Read(PuzzleData_Codeword model, PuzzleType type, ContentRow row, byte[]? save, int completion) =>
        model.Create(row.Int("Width"), row.Int("Height"), row.Bytes("Grid"), row.Bytes("Solution"), save, completion);

    protected override GameScreen<PuzzleData_Codeword> BuildScreen(Node games) => CodewordScene.Build(games);

    protected override GameView<PuzzleData_Codeword> BuildMiniature(Node games) => CodewordScene.BuildMiniature(games);

    /// <summary>A started puzzle, with the letters revealed by its difficulty, and some more found.</summary>
    private PuzzleData_Codeword Begun()
    {
        var model = Printed(PuzzleType.Codeword, 13, PuzzleDifficulty.Medium);
        model.Restart();
        model.PerformDifficultyReveal();
        for (var index = 0; index < model.AmountLetters; index++)
            if (!model.IsSettled(index) && "EAION".Contains(model.GetActualLetter(index)))
                model.SetPlayer(index, model.GetActualLetter(index));
        return model;
    }
}
