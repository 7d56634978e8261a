using System.Buffers.Binary;
using Gridwise.Puzzles.Slides;
using Gridwise.Rules.Slides;
using Gridwise.Rules.Words;

namespace Gridwise.Puzzles.WordSlide;

/// <summary>Crossing words, whose letters are at the ends of the rows and columns.</summary>
public sealed class PuzzleData_WordSlide : SlidePuzzle
{
    private const ushort Locked = 0x8000;

    /// <summary>The words in the grid.</summary>
    public List<WordRun> Words { get; private set; } = [];

    /// <summary>Loads the puzzle from its content row and the player's save. False if the content is invalid.</summary>
    public bool Create(int size, string? text, byte[]? save, int completed)
    {
        if (!WordSlideContent.TryRead(text, size, out var grid))
            return false;
        Words = [.. WordRun.Find(grid.Width, grid.Height, grid.IsLetter)];
        return Create(grid, save, completed);
    }

    /// <summary>The save has two bytes per cell for its letter, which is lower-case if it came along its row.</summary>
    public override byte[] GetSave()
    {
        var bytes = new byte[2 * Grid.Solution.Length];
        for (var cell = 0; cell < Grid.Solution.Length; cell++)
        {
            if (GetPlayerData(cell) is >= 0 and var letter)
                BinaryPrimitives.WriteUInt16LittleEndian(bytes.AsSpan(2 * cell), (ushort)(Grid.Letters[letter].Letter | (IsFixed(cell) ? Locked : 0)));
        }
        return bytes;
    }

    protected override bool TryRestore(byte[] bytes)
    {
        if (bytes.Length != 2 * Grid.Solution.Length)
            return false;
        for (var cell = 0; cell < Grid.Solution.Length; cell++)
        {
            var stored = BinaryPrimitives.ReadUInt16LittleEndian(bytes.AsSpan(2 * cell));
            if (stored != 0 && !TryPut(cell, FindWaiting(cell, letter => letter.Letter == (stored & ~Locked)), (stored & Locked) != 0))
                return false;
        }
        return true;
    }

    /// <summary>Letters that were paid for count as moves.</summary>
    public override bool IsBlank() => base.IsBlank() && Cells.Count(IsFixed) <= FixedAtStart;

    protected override bool IsGivenAway(int cell) =>
        Difficulty switch
        {
            PuzzleDifficulty.Easy => Words.Any(word => word.Start == cell),
            PuzzleDifficulty.Medium => Words.Any(word => word.Cells[^1] == cell),
            _ => false,
        };
}
