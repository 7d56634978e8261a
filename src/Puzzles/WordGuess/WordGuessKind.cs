namespace Gridwise.Puzzles.WordGuess;

/// <summary>The word-guessing game.</summary>
public sealed class WordGuessKind : GameKind<PuzzleData_WordGuess>
{
    public override IReadOnlyList<PuzzleType> Types => [PuzzleType.WordGuess];

    public override IEnumerable<Sample<PuzzleData_WordGuess>> Samples =>
        [
            new(
                "Word guess",
                PuzzleType.WordGuess,
                () => Model("PLANET", PuzzleDifficulty.Hard, "CASTLE", "TALENT", "PLENTY"),
                static game => Type(game, "PLA")
            ),
            new("Word guess, easy", PuzzleType.WordGuess, () => Model("GARDEN", PuzzleDifficulty.Easy)),
            new(
                "Word guess, solved",
                PuzzleType.WordGuess,
                () => Model("ORANGE", PuzzleDifficulty.Medium, "STREAM", "BRANCH"),
                static game =>
                {
                    Type(game, "ORANGE");
                    ((WordGuessGame)game).Clicked_Submit();
                }
            ),
        ];

    /// <summary>The last row contains the solution.</summary>
    public override bool BuildHelp(Node board, IReadOnlyList<string[]> rows)
    {
        var guesses = rows.Select(static row => string.Concat(row)).ToArray();
        var place = Node.At("Lines", board, 0, 0, WordGuessBoard.Width, 100);
        place.Rect.Attach(new(0.5f, 1), new(0.5f, 1), default, place.Rect.Size);
        place.Rect.Scale = new(board.Rect.Width / WordGuessBoard.Width);
        place
            .Add<WordGuessBoard>()
            .Show([
                .. guesses.Select(guess =>
                {
                    var line = new WordGuessLine();
                    line.BuildLine(guess.Length, guess, 1);
                    line.colorLine(guess, guesses[^1], false);
                    return line;
                }),
            ]);
        return true;
    }

    protected override bool Read(PuzzleData_WordGuess model, PuzzleType type, ContentRow row, byte[]? save, int completion) =>
        model.Create(row.Text("Word"), row.Int("Length"), save, completion);

    protected override GameScreen<PuzzleData_WordGuess> BuildScreen(Node games) => WordGuessScene.Build(games);

    protected override GameView<PuzzleData_WordGuess> BuildMiniature(Node games) => WordGuessScene.BuildMiniature(games);

    private static PuzzleData_WordGuess Model(string word, PuzzleDifficulty difficulty, params ReadOnlySpan<string> guesses)
    {
        var model = new PuzzleData_WordGuess();
        model.Create(word, word.Length, null, -(int)difficulty);
        foreach (var guess in guesses)
        {
            for (var place = 0; place < guess.Length; place++)
                model.EnterLetter(place, guess[place], false);
            model.Submit();
        }
        return model;
    }

    private static void Type(GameView<PuzzleData_WordGuess> game, string letters)
    {
        foreach (var letter in letters)
            ((WordGuessGame)game).Clicked_EnterLetter(letter);
    }
}
