/*
 * Turns word puzzles into riddles by describing a board as a solution string, flags for the
 * positions already known, and words as lists of positions in that string. A predicate tells, by
 * word index, which candidates the clues still permit. Positions are grid cells, letters of a
 * single word or code numbers, depending on the puzzle, so all parts of one riddle must share the
 * same indexing. Word searches don't fit this form and become a fixed amount of labor.
 */
using Gridwise.Effort.Readers;
using Gridwise.Puzzles.Codeword;
using Gridwise.Puzzles.CrossOut;
using Gridwise.Puzzles.Letters;
using Gridwise.Puzzles.LinkWords;
using Gridwise.Puzzles.WordGuess;
using Gridwise.Puzzles.WordSearch;
using Gridwise.Rules.WordGuess;
using Gridwise.Rules.Words;

namespace Gridwise.Effort.Boards;

/// <summary>Converts puzzles that are solved with words.</summary>
internal static class WordRiddles
{
    /// <summary>Converts a puzzle whose words are each formed from a row of letters.</summary>
    public static Riddle Of(WordPuzzle model)
    {
        int[] cells = [.. Enumerable.Range(0, model.Width * model.Height)];
        // Keeps the order of the puzzle's words, because the predicate below finds the row by the
        // index of its word.
        string[] rows = [.. model.Words.Select(word => model.HasOnlyOwnLetters(word) ? model.SolutionOf(word) : model.RowFor(word))];
        return new Wording(
            string.Concat(cells.Select(cell => model.IsBlank(cell) ? ' ' : model.GetSolutionLetter(cell))),
            [.. cells.Select(model.letterFound)],
            [.. model.Words.Select(static word => word.Cells.ToArray())],
            (word, candidate) => IsFrom(candidate, rows[word])
        );
    }

    /// <summary>Each number stands for a different letter.</summary>
    public static Riddle Of(PuzzleData_Codeword model)
    {
        int[] numbers = [.. Enumerable.Range(0, model.AmountLetters)];
        var solution = string.Concat(numbers.Select(model.GetActualLetter));
        // Only numbers above 0 count as letters. They start at 1, so a cell with number 5 points
        // to solution[4], and cells with equal numbers share one position.
        var words = WordRun
            .Find(model.Width, model.Height, cell => model.GetCellNumber(cell) > 0)
            .Select(word => word.Cells.Select(cell => model.GetCellNumber(cell) - 1).ToArray());
        // Drops only the letters of solved numbers. A letter that no number uses stays in.
        var open = Enumerable
            .Range('A', 26)
            .Select(static letter => (char)letter)
            .Where(letter => !numbers.Any(number => model.IsSolved(number) && solution[number] == letter));
        return new Wording(solution, [.. numbers.Select(model.IsSolved)], [.. words], static (_, _) => true, string.Concat(open));
    }

    /// <summary>Each cell has two letters, of which one is correct.</summary>
    public static Riddle Of(PuzzleData_CrossOut model)
    {
        // Cells without letters are kept out of words, which the predicate relies on when it reads
        // the grid without a null check.
        var words = WordRun.Find(model.Width, model.Height, cell => model.Grid[cell] is not null).Select(static word => word.Cells.ToArray()).ToArray();
        return new Wording(
            string.Concat(model.Grid.Select(static cell => cell?.Solution ?? ' ')),
            [.. model.Grid.Select(static cell => cell?.IsCorrect == true)],
            words,
            (word, candidate) =>
                words[word].Zip(candidate).All(square => model.Grid[square.First]!.cA == square.Second || model.Grid[square.First]!.cB == square.Second)
        );
    }

    /// <summary>
    /// Any word is allowed anywhere; the limit is the letters left over, one per open cell with
    /// repeats, such as "ETE" for three cells.
    /// </summary>
    public static Riddle Of(PuzzleData_LinkWords model)
    {
        int[] cells = [.. Enumerable.Range(0, model.Width * model.Height)];
        int[] open = [.. cells.Where(cell => model.IsSquare(cell) && model.IsBlank(cell))];
        return new Wording(
            string.Concat(cells.Select(model.GetSolution)),
            [.. cells.Select(cell => !open.Contains(cell))],
            [.. model.Words.Select(static word => word.Cells.ToArray())],
            static (_, _) => true,
            string.Concat(open.Select(model.GetSolution))
        );
    }

    public static Riddle Of(PuzzleData_WordGuess model) =>
        new Wording(
            model.Solution,
            [.. model.CurrentWord.Select(char.IsAsciiLetter)],
            [
                [.. Enumerable.Range(0, model.PuzzleLength)],
            ],
            (_, candidate) => candidate.All(letter => model.GetLetterStatus(letter) != GuessMark.Absent)
        );

    /// <summary>One player looks at all cells where a word may begin; the other reads all cells in order until the word begins.</summary>
    public static Riddle Of(PuzzleData_Wordsearch model)
    {
        int[] seen = [.. Enumerable.Range(0, model.Width * model.Height).Where(cell => !model.HiddenUnusedLetters || model.GridLetterUsed(cell))];
        int[] marked = [.. seen.Where(model.IsStartMarked)];
        var open = model.Words.Where(static word => !word.Found).ToArray();
        // Adds the possible beginnings of each unfound word, then the cells read up to and
        // including its start. If cells 4, 9 and 12 all qualify and the word starts at 9, that is
        // 3 and 2.
        return new Labor(open.Sum(word => Beginnings(word).Count()), open.Sum(word => 1 + Array.IndexOf([.. Beginnings(word, anywhere: true)], word.Start)));

        // Marked cells replace the others only if this word's own start is marked. The first
        // letter doesn't narrow the choice for unrevealed words in snake puzzles.
        IEnumerable<int> Beginnings(PuzzleData_Wordsearch.Solution word, bool anywhere = false) =>
            (marked.Contains(word.Start) ? marked : seen).Where(cell => anywhere || model.Snake && !word.Revealed || model.GridLetter(cell) == word.Word[0]);
    }

    /// <summary>
    /// Each letter uses up one from the row, so "TEE" fails for "TEA": the only E is already gone.
    /// Letters may be left over.
    /// </summary>
    private static bool IsFrom(string word, string row)
    {
        var left = row.ToList();
        return word.All(left.Remove);
    }
}
