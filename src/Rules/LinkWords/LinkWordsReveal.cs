using Gridwise.Rules.Words;

namespace Gridwise.Rules.LinkWords;

/// <summary>Chooses the letters that are revealed at the easier difficulties: at medium, the first letter of each word; at easy,
/// also the last one and those where words cross.</summary>
public static class LinkWordsReveal
{
    /// <param name="through">The words that contain the cell.</param>
    public static bool IsGiven(PuzzleDifficulty difficulty, int cell, IReadOnlyCollection<WordRun> through) =>
        difficulty switch
        {
            PuzzleDifficulty.Medium => through.Count == 0 || through.Any(word => word.Start == cell),
            PuzzleDifficulty.Easy => through.Count != 1 || through.Any(word => word.Start == cell || word.Cells[^1] == cell),
            _ => false,
        };
}
