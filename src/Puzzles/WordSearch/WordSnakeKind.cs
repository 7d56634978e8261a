namespace Gridwise.Puzzles.WordSearch;

/// <summary>Word snake.</summary>
public sealed class WordSnakeKind : GameKind<PuzzleData_Wordsearch>
{
    public override IReadOnlyList<PuzzleType> Types => [PuzzleType.WordSearch_Snake];

    public override IEnumerable<Sample<PuzzleData_Wordsearch>> Samples =>
        [
            new("Word snake", PuzzleType.WordSearch_Snake, () => Begun(9, PuzzleDifficulty.Medium)),
            new("Word snake small", PuzzleType.WordSearch_Snake, () => Begun(6, PuzzleDifficulty.Easy)),
            new("Word snake large", PuzzleType.WordSearch_Snake, () => Begun(15, PuzzleDifficulty.Hard)),
        ];

    protected override bool Read(PuzzleData_Wordsearch model, PuzzleType type, ContentRow row, byte[]? save, int completion) =>
        model.Create(
            row.Text("Title"),
            row.Int("Width"),
            row.Int("Height"),
            row.Text("Grid"),
            row.Text("Words"),
            row.Bytes("Solution"),
            true,
            save,
            completion
        );

    protected override GameScreen<PuzzleData_Wordsearch> BuildScreen(Node games) => WordSnakeScene.Build(games);

    protected override GameView<PuzzleData_Wordsearch> BuildMiniature(Node games) => WordSnakeScene.BuildMiniature(games);

    /// <summary>A letter with a number belongs to a found word. The first digit is the number of the word, the second the position in it.</summary>
    public override bool BuildHelp(Node board, IReadOnlyList<string[]> rows)
    {
        string[] signs = [.. rows.SelectMany(static row => row)];
        var letters = WordsearchLetter.Read(signs.Select(static sign => sign[..1]));
        var snake = new WordSnakeBoard();
        board.Add(snake).Show(letters, rows[0].Length, rows.Count);
        var words = Enumerable
            .Range(0, signs.Length)
            .Where(cell => signs[cell].Length > 1)
            .GroupBy(cell => signs[cell][1])
            .OrderBy(static word => word.Key)
            .ToArray();
        var colors = WordSnakeBoard.ColorsFor(words.Length, 0);
        foreach (var (place, word) in words.Index())
        {
            int[] cells = [.. word.OrderBy(cell => signs[cell][2])];
            if (place > 0)
                snake.Lines[^1].Next = cells[0];
            snake.Lines.Add(new(new(new("", cells)), colors[place]));
            foreach (var cell in cells)
                letters[cell].SnakeFound();
        }
        return true;
    }

    /// <summary>A started puzzle, with two thirds of the words found.</summary>
    private PuzzleData_Wordsearch Begun(int side, PuzzleDifficulty difficulty)
    {
        var model = Printed(PuzzleType.WordSearch_Snake, side, difficulty, seed: 4);
        foreach (var (place, word) in model.Words.Index())
            if (place % 3 < 2)
                model.FoundWord(word);
        return model;
    }
}
