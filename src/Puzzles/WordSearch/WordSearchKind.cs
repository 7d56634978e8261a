namespace Gridwise.Puzzles.WordSearch;

/// <summary>Word search.</summary>
public sealed class WordSearchKind : GameKind<PuzzleData_Wordsearch>
{
    public override IReadOnlyList<PuzzleType> Types => [PuzzleType.Wordsearch];

    public override IEnumerable<Sample<PuzzleData_Wordsearch>> Samples =>
        [
            new("Word search", PuzzleType.Wordsearch, () => Begun(11, PuzzleDifficulty.Hard)),
            new("Word search small", PuzzleType.Wordsearch, () => Begun(8, PuzzleDifficulty.Medium)),
            new("Word search large", PuzzleType.Wordsearch, () => Begun(15, PuzzleDifficulty.Easy)),
        ];

    protected override bool Read(PuzzleData_Wordsearch model, PuzzleType type, ContentRow row, byte[]? save, int completion) =>
        model.Create(
            row.Text("Title"),
            row.Int("Width"),
            row.Int("Height"),
            row.Text("Grid"),
            row.Text("Words"),
            row.Bytes("Solution"),
            false,
            save,
            completion
        );

    protected override GameScreen<PuzzleData_Wordsearch> BuildScreen(Node games) => WordSearchScene.Build(games);

    protected override GameView<PuzzleData_Wordsearch> BuildMiniature(Node games) => WordSearchScene.BuildMiniature(games);

    /// <summary>Letters with a plus belong to found words. Neighbouring ones belong to the same word.</summary>
    public override bool BuildHelp(Node board, IReadOnlyList<string[]> rows)
    {
        var columns = rows[0].Length;
        var signs = rows.SelectMany(static row => row).ToArray();
        var letters = new WordSearchBoard();
        board.Add(letters).Show(WordsearchLetter.Read(signs), columns, rows.Count);
        for (var cell = 0; cell < signs.Length; cell++)
        {
            foreach (var step in (ReadOnlySpan<int>)[1, columns])
            {
                if (!IsOn(cell, step) || IsBefore(cell, step))
                    continue;
                var end = cell;
                while (IsOn(end, step))
                    end += step;
                letters.Found.Add(
                    new()
                    {
                        Start = cell,
                        End = end,
                        Found = true,
                    }
                );
            }
        }
        return true;

        // Whether a word continues after a cell, or comes from before it.
        bool IsOn(int cell, int step) =>
            cell + step < signs.Length && (step > 1 || cell % columns < columns - 1) && signs[cell][0] == '+' && signs[cell + step][0] == '+';
        bool IsBefore(int cell, int step) => cell >= step && (step > 1 || cell % columns > 0) && signs[cell - step][0] == '+';
    }

    /// <summary>A started puzzle, with the letters revealed by its difficulty, and every third word found.</summary>
    private PuzzleData_Wordsearch Begun(int side, PuzzleDifficulty difficulty)
    {
        var model = Printed(PuzzleType.Wordsearch, side, difficulty);
        foreach (var (place, word) in model.Words.Index())
            if (place % 3 == 1)
                model.FoundWord(word);
        return model;
    }
}
