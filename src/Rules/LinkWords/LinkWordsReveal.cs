using Gridwise.Rules.Words;

namespace Gridwise.Rules.LinkWords;

/// <summary>Which letters an easier start gives away: on medium the first of each word, on easy also the last and where words cross.</summary>
public static class LinkWordsReveal
{
    /// <param name="through">The words through the cell.</param>
    public static bool IsGiven(PuzzleDifficulty difficulty, int cell, IReadOnlyCollection<WordRun> through) => difficulty switch
    {
        PuzzleDifficulty.Medium => through.Count == 0 || through.Any(word => word.Start == cell),
        PuzzleDifficulty.Easy => through.Count != 1 || through.Any(word => word.Start == cell || word.Cells[^1] == cell),
        _ => false,
    };
}
