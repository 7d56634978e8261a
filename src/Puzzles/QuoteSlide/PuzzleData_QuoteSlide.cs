using Gridwise.Puzzles.Slides;
using Gridwise.Rules.Slides;

namespace Gridwise.Puzzles.QuoteSlide;

/// <summary>A quotation, with the letters of each column above it.</summary>
public sealed class PuzzleData_QuoteSlide : SlidePuzzle
{
    private const byte Empty = 127;
    private const byte Locked = 0x80;

    /// <summary>The author of the quotation.</summary>
    public string Title { get; private set; } = "";

    /// <summary>Loads the puzzle from its content row and the player's save. False if the content is invalid.</summary>
    public bool Create(int w, int h, string? text, byte[]? save, int completed)
    {
        if (!QuoteSlideContent.TryRead(text, w, h, out var title, out var grid))
            return false;
        Title = title;
        return Create(grid, save, completed);
    }

    public override byte[] GetSave() =>
        [
            .. Enumerable
                .Range(0, Grid.Solution.Length)
                .Select(cell => GetPlayerData(cell) is >= 0 and var letter ? (byte)(letter | (IsFixed(cell) ? Locked : 0)) : Empty),
        ];

    protected override bool TryRestore(byte[] bytes) =>
        bytes.Length == Grid.Solution.Length
        && bytes.Index().All(stored => stored.Item == Empty || TryPut(stored.Index, stored.Item & ~Locked, (stored.Item & Locked) != 0));

    protected override bool IsGivenAway(int cell) =>
        Difficulty switch
        {
            PuzzleDifficulty.Easy => cell % width == 0 || Grid.Solution[cell - 1] == SlideGrid.Blank,
            PuzzleDifficulty.Medium => cell % width == width - 1 || Grid.Solution[cell + 1] == SlideGrid.Blank,
            _ => false,
        };
}
